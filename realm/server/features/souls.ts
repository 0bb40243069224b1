import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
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
import { pay } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';

declare module '../base/records' {
  interface Role {
    growth: {
      /** Levels of the war souls, by their ids. */
      souls: Record<number, number>;
      /** Levels of the artifacts, by their ids. */
      artifacts: Record<number, number>;
      /** Experience of each artifact towards its next level. */
      experience: Record<number, number>;
      /** Ids of the learned soul skills. */
      skills: number[];
      /** Id of the war soul that is shown on the map; 0 for none. */
      skin: number;
    };
  }
}

const DONE = 0;
const REFUSED = 1;
/** The client knows the first artifact also by this id, and the next ones by the following ids. */
const FIRST_ARTIFACT = 21_001;

/** War souls with their skills, and artifacts. The player raises them with items and gold. */
export const souls: Feature = {
  fields: () => ({ growth: { souls: {}, artifacts: {}, experience: {}, skills: [], skin: 0 } }),
  bonus: ({ growth, level }, column) =>
    soulReach(growth, level, column) +
    bonusFromRows('SoulLevel', rowsOfLevels(growth.souls), column) +
    bonusFromRows('Artifact', rowsOfLevels(growth.artifacts), column) +
    bonusFromRows('SoulSkill', growth.skills, column),
  // Without a shown soul the client shows the ghost of a card that the player wears.
  looks: ({ growth }) => (growth.skin > 0 ? { cardid: growth.skin } : {}),

  start(game) {
    game.on(Commands.C2626, (client) => {
      if (client.role) tellSouls(client, client.role);
    });
    game.answer(Commands.C2625, (client, role, payload) =>
      raiseSoul(game, client, role, payload.readInt32()),
    );
    game.answer(Commands.C2627, learnSoulSkill);
    game.answer(Commands.C2631, (client, role, payload) => showSoul(game, client, role, payload.readInt32()));
    game.on(Commands.C2623, (client) => {
      if (client.role) tellArtifacts(client, client.role);
    });
    game.on(Commands.C2196, (client) => {
      if (client.role) tellArtifactLevels(client, client.role);
    });
    game.answer(Commands.C2624, raiseArtifact);
    // Magic weapons can't be raised on this server.
    game.answer(Commands.C2576, (client, role) => {
      client.send(Commands.C2576, (bytes) => bytes.writeUint32(0).writeUint32(role.medal?.bosses ?? 0));
      return undefined;
    });
  },
};

/** The tables have a row for each level of a soul or artifact. Its id is 100 times the soul's id, plus the level. */
const rowsOfLevels = (levels: Record<number, number>): number[] =>
  Object.entries(levels).map(([id, level]) => Number(id) * 100 + level);

// Raising war souls, and showing one on the map

export function tellSouls(client: Client, { growth: { souls, skills, skin } }: Role): void {
  client.send(Commands.C2626, (bytes) => {
    bytes.writeInt32(warSouls.length);
    for (const { id } of warSouls) bytes.writeInt32(id).writeInt32(souls[id] ?? 0);
    bytes.writeInt32(skills.length);
    for (const skill of skills) bytes.writeInt32(skill).writeInt32(1);
    bytes.writeInt32(skin);
  });
  // The client has just replaced the ghost of a card by the shown soul, even if that is none. This brings the ghost back.
  client.tellRole(['cardid']);
}

/** Raises a soul to its next level. `row` is the id of that level's row in the table. */
function raiseSoul(game: Game, client: Client, role: Role, row: number): number {
  const id = Math.floor(row / 100);
  const level = row % 100;
  const { souls } = role.growth;
  const isNextLevel = warSouls.some((soul) => soul.id === id) && level === (souls[id] ?? 0) + 1;
  if (!isNextLevel || level > SOUL_TOP) return REFUSED;
  const { item, gold } = soulCost(id, level);
  if (!pay(client, [item, [GOLD, gold]])) return REFUSED;
  souls[id] = level;
  client.tellWholeRole();
  game.world.tellLooks(client);
  game.world.events.emit('deed', client, 'wake');
  return DONE;
}

/** Learns a skill of a war soul that the player has. */
function learnSoulSkill(client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readInt32();
  const skill = soulSkills.find((one) => one.id === id);
  const { souls: levels, skills } = role.growth;
  // Skills without a day can't be learned yet.
  if (!skill || skill.openDay === 0 || skills.includes(id)) return REFUSED;
  if (!levels[skill.soul] || !pay(client, [skill.cost])) return REFUSED;
  skills.push(id);
  client.tellWholeRole();
  tellSouls(client, role);
  return DONE;
}

/** Shows one of the player's war souls on the map. With 0 no soul is shown. */
function showSoul(game: Game, client: Client, role: Role, id: number): number {
  if (id !== 0 && !role.growth.souls[id]) return REFUSED;
  role.growth.skin = id;
  client.tellRole(['cardid']);
  game.world.tellLooks(client);
  return DONE;
}

// Raising artifacts

function tellArtifacts(client: Client, role: Role): void {
  const { growth } = role;
  client.sendJson(Commands.C2623, {
    god: artifacts.map(({ id }) => [id, growth.artifacts[id] ?? 0, growth.experience[id] ?? 0]),
  });
  tellArtifactLevels(client, role);
}

/** For investments and for maps with limits, the client takes the levels from this message. */
function tellArtifactLevels(client: Client, { growth }: Role): void {
  client.send(Commands.C2196, (bytes) => {
    bytes.writeInt32(artifacts.length);
    for (const { id } of artifacts) {
      bytes.writeInt32(FIRST_ARTIFACT + id - 1).writeInt32(growth.artifacts[id] ?? 0);
      bytes.writeInt32(1).writeInt32(0);
    }
  });
}

/** Adds experience to an artifact. Its level rises when it has enough. */
function raiseArtifact(client: Client, role: Role, payload: GameByteArray): number {
  const { artifacts: levels, experience } = role.growth;
  const id = payload.readUint32();
  const nextLevel = (levels[id] ?? 0) + 1;
  if (!artifacts.some((one) => one.id === id) || nextLevel > ARTIFACT_TOP) return REFUSED;
  const { items, gold } = artifactCost(id, nextLevel);
  if (!pay(client, [...items, [GOLD, gold]])) return REFUSED;
  experience[id] = (experience[id] ?? 0) + ARTIFACT_GAIN;
  if (experience[id] >= artifactExp(nextLevel)) {
    levels[id] = nextLevel;
    experience[id] = 0;
  }
  client.tellWholeRole();
  return DONE;
}
