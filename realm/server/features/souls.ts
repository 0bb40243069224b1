import { Commands } from '../../../src/net/Commands';
import {
  ARTIFACT_GAIN,
  ARTIFACT_TOP,
  artifactCost,
  artifactExp,
  artifacts,
  SOUL_TOP,
  soulCost,
  soulReach,
  soulSkills,
  warSouls,
} from '../../content/features/souls';
import { GOLD } from '../../content/tables/money';
import type { Amount } from '../../content/tables/rows';
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** Levels of war souls and artifacts, the skills that are lit, and the soul that shows. */
    growth: {
      souls: Record<number, number>;
      artifacts: Record<number, number>;
      /** Experience of artifacts towards their next level. */
      experience: Record<number, number>;
      skills: number[];
      skin: number;
    };
  }
}

const REFUSED = 1;
const UNSEEN = 100;
/** The piece of equipment by which the client knows the first artifact. */
const FIRST_ARTIFACT = 21_001;

const keysOf = (levels: Record<number, number>) =>
  Object.entries(levels).map(([id, level]) => Number(id) * UNSEEN + level);

/** Takes things and gold, or nothing at all. */
function payAll(client: Client, things: readonly Amount[], gold: number): boolean {
  if (!pay(client, [...things, [GOLD, gold]])) return false;
  client.tellWholeRole();
  return true;
}

export function tellSouls(client: Client, { growth: { souls, skills, skin } }: Role): void {
  client.send(Commands.C2626, (bytes) => {
    bytes.writeInt32(warSouls.length);
    for (const { id } of warSouls) bytes.writeInt32(id).writeInt32(souls[id] ?? 0);
    bytes.writeInt32(skills.length);
    for (const skill of skills) bytes.writeInt32(skill).writeInt32(1);
    bytes.writeInt32(skin);
  });
  // The player takes the soul that shows for all that goes round him.
  client.tellRole(['cardid']);
}

function tellArtifacts(client: Client, { growth }: Role): void {
  client.sendJson(Commands.C2623, {
    god: artifacts.map(({ id }) => [id, growth.artifacts[id] ?? 0, growth.experience[id] ?? 0]),
  });
  // Investments and the limits of maps take the levels from here, as stars of the first stage.
  client.send(Commands.C2196, (bytes) => {
    bytes.writeInt32(artifacts.length);
    for (const { id } of artifacts)
      bytes
        .writeInt32(FIRST_ARTIFACT + id - 1)
        .writeInt32(growth.artifacts[id] ?? 0)
        .writeInt32(1)
        .writeInt32(0);
  });
}

function raiseSoul(game: Game, client: Client, role: Role, row: number): number {
  const [soul, level] = [Math.floor(row / UNSEEN), row % UNSEEN];
  const { souls } = role.growth;
  const isNext = warSouls.some(({ id }) => id === soul) && level === (souls[soul] ?? 0) + 1;
  const { item, gold } = soulCost(soul, level);
  if (!isNext || level > SOUL_TOP || !payAll(client, [item], gold)) return REFUSED;
  souls[soul] = level;
  client.tellWholeRole();
  game.world.tellLooks(client);
  game.world.events.emit('deed', client, 'wake');
  return 0;
}

/** War souls with their skills, and artifacts. */
export const souls: Feature = {
  fields: () => ({ growth: { souls: {}, artifacts: {}, experience: {}, skills: [], skin: 0 } }),
  bonus: ({ growth, level }, column) =>
    soulReach(growth, level, column) +
    bonusFromRows('SoulLevel', keysOf(growth.souls), column) +
    bonusFromRows('Artifact', keysOf(growth.artifacts), column) +
    bonusFromRows('SoulSkill', growth.skills, column),
  // Without one the ghost of a worn card stays.
  looks: ({ growth }) => (growth.skin > 0 ? { cardid: growth.skin } : {}),

  start(game) {
    game.answer(Commands.C2626, (client, role) => {
      tellSouls(client, role);
      return undefined;
    });
    game.answer(Commands.C2625, (client, role, payload) =>
      raiseSoul(game, client, role, payload.readInt32()),
    );
    game.answer(Commands.C2627, (client, role, payload) => {
      const id = payload.readInt32();
      const skill = soulSkills.find((one) => one.id === id);
      const { souls: levels, skills } = role.growth;
      const isFair =
        skill !== undefined && skill.openDay > 0 && !skills.includes(id) && levels[skill.soul] > 0;
      if (!isFair || !pay(client, [skill.cost])) return REFUSED;
      skills.push(id);
      client.tellWholeRole();
      tellSouls(client, role);
      return 0;
    });
    game.answer(Commands.C2631, (client, role, payload) => {
      const soul = payload.readInt32();
      if (soul !== 0 && !(role.growth.souls[soul] > 0)) return REFUSED;
      role.growth.skin = soul;
      client.tellRole(['cardid']);
      game.world.tellLooks(client);
      return 0;
    });

    game.answer(Commands.C2623, (client, role) => {
      tellArtifacts(client, role);
      return undefined;
    });
    game.answer(Commands.C2624, (client, role, payload) => {
      const id = payload.readUint32();
      const level = (role.growth.artifacts[id] ?? 0) + 1;
      const { items, gold } = artifactCost(id, level);
      const isFair = artifacts.some((one) => one.id === id) && level <= ARTIFACT_TOP;
      if (!isFair || !payAll(client, items, gold)) return REFUSED;
      const gained = (role.growth.experience[id] ?? 0) + ARTIFACT_GAIN;
      const isFull = gained >= artifactExp(level);
      role.growth.experience[id] = isFull ? 0 : gained;
      if (isFull) role.growth.artifacts[id] = level;
      client.tellWholeRole();
      return 0;
    });
    // Magic weapons have no window: nobody raises them here.
    game.answer(Commands.C2576, (client, role) => {
      client.send(Commands.C2576, (bytes) => bytes.writeUint32(0).writeUint32(role.medal?.bosses ?? 0));
      return undefined;
    });
  },
};
