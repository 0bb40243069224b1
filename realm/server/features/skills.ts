import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { pairOf, pairSkillOf } from '../../content/tables/pairSkills';
import {
  awakenedFormOf,
  booksOf,
  passiveGain,
  type Skill,
  skillOf,
  skills as skillRows,
} from '../../content/tables/skills';
import { pay } from '../base/bag';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import type { Feature, Game, GameMaster } from '../world/Game';

declare module '../base/records' {
  interface Role {
    /** The learned skills. The id of a skill's next level is higher by one. */
    skills: number[];
    /** What is on each quick key: `action` is a skill or an item, and `type` tells which. */
    keys: { button: number; action: number; type: number }[];
  }
}

/** Number of levels that each skill has. */
const LEVELS = 3;
/** The quick keys that form the skill bar. */
const SKILL_BAR = [0, 1, 2, 3, 4];
/** Types of quick keys; 0 clears a key. */
const ITEM = 1;
const SKILL = 2;

/** Why the client's list contains a skill: the player has learned it, or it is the awakened form of a learned one. */
const Source = { learned: 0, awakened: 2 } as const;

/** Skills, which players learn with books, and the quick keys. */
export const skills: Feature = {
  fields: firstSkills,
  bonus: (role, column) => passiveGain(role.skills, column),

  start(game) {
    game.on(Commands.C1412, sendSkillsAndKeys);
    game.on(Commands.C1411, (client, payload) =>
      setKey(client, payload.readUint8(), payload.readUint32(), payload.readUint8()),
    );
    game.on(Commands.C1415, (client, payload) => answerLearning(game, client, payload));
    game.gmCommand('skills', 'teaches all skills of the job and the companions', teachAll);
  },
};

/** The id of a skill's first level. */
const firstLevelOf = (id: number): number => id - ((id - 1) % 10);
const levelOf = (id: number): number => id - firstLevelOf(id) + 1;
const isPassive = (id: number): boolean => skillOf(id)?.subType === 0;

/** The number of the player's two professions, or that of his only one with a 0 behind it. */
const professionsOf = ({ job, merging }: Role): number => pairOf(job, merging?.second ?? 0);
/** The id of the skill that the player gets for two professions; none if he has only one. */
const skillForBoth = (role: Role): number[] =>
  role.merging?.second ? [pairSkillOf(professionsOf(role))] : [];

/** The first skills and the quick keys of a player who begins with a profession. */
export function firstSkills(role: Role): Pick<Role, 'skills' | 'keys'> {
  const plainAttack = role.job * 100 + 1;
  return {
    skills: [plainAttack, ...skillForBoth(role)],
    keys: [
      { button: 0, action: plainAttack, type: SKILL },
      { button: 8, action: 1_010_056, type: ITEM },
      { button: 9, action: 10_038, type: ITEM },
      { button: 10, action: 1_010_055, type: ITEM },
    ],
  };
}

/** How often a player has learned a skill or raised its level. His first skill doesn't count. */
export const timesLearned = ({ skills }: Role): number =>
  skills.reduce((sum, id) => sum + levelOf(id), 0) - 1;

function tellSkills(client: Client): void {
  const learned = client.role?.skills ?? [];
  const awakened = learned.flatMap((id) => awakenedFormOf(id) ?? []);
  const rowsOf = (ids: readonly number[], intensify: number) =>
    ids.map((id) => ({ id, intensify, level: levelOf(id) }));
  const list = [...rowsOf(learned, Source.learned), ...rowsOf(awakened, Source.awakened)];
  client.sendJson(Commands.C1410, { list });
}

/** The client asks only for the keys, so the skills are sent, too. It shows only the keys that come after them. */
function sendSkillsAndKeys(client: Client): void {
  if (!client.role) return;
  client.sendJson(Commands.C1412, client.role.keys);
  tellSkills(client);
  client.sendJson(Commands.C1412, client.role.keys);
}

function setKey(client: Client, button: number, action: number, type: number): void {
  const { role } = client;
  if (!role) return;
  role.keys = role.keys.filter((key) => key.button !== button);
  if (type > 0) role.keys.push({ button, action, type });
  client.send(Commands.C1411, (bytes) => bytes.writeUint8(button).writeUint32(action).writeUint8(type));
}

/** Teaches the skill for two professions to a player who has them. Returns its id if he has just learned it. */
export function learnSkillForBoth(role: Role): number | undefined {
  const [skill] = skillForBoth(role);
  if (!skill || role.skills.some((id) => firstLevelOf(id) === skill)) return undefined;
  role.skills.push(skill);
  return skill;
}

/** Whether a skill needs no key: passive skills, and the skill for two professions, which has its own slot. */
const needsNoKey = (id: number): boolean => isPassive(id) || (skillOf(id)?.job ?? 0) % 10 > 0;

/** Puts a skill on the first free key of the skill bar. */
function putOnSkillBar(client: Client, skill: number): void {
  if (needsNoKey(skill)) return;
  const keys = client.role?.keys ?? [];
  const freeButton = SKILL_BAR.find((button) => !keys.some((key) => key.button === button));
  const hasKey = keys.some(
    ({ action, type }) => type === SKILL && firstLevelOf(action) === firstLevelOf(skill),
  );
  if (freeButton !== undefined && !hasKey) setKey(client, freeButton, skill, SKILL);
}

function answerLearning(game: Game, client: Client, payload: GameByteArray): void {
  const id = payload.readUint32();
  const isLearned = client.role !== null && learn(client, client.role, id);
  client.send(Commands.C1415, (bytes) => {
    bytes
      .writeUint8(isLearned ? 0 : 1)
      .writeUint32(id)
      .writeUint32(levelOf(id));
    bytes.writeUint32(0).writeUint32(0);
  });
  if (isLearned) tellLearned(game, client, id);
}

/** Whether a skill belongs to the player's profession, or to both together. Nobody can learn awakened forms. */
const canLearn = (role: Role, skill: Skill | undefined): boolean =>
  skill !== undefined && !skill.awakens && [10 * role.job, professionsOf(role)].includes(skill.job);

/** Learns a skill or its next level, for books. Returns false when the player can't learn it. */
function learn(client: Client, role: Role, id: number): boolean {
  const level = levelOf(id);
  const isOfOwnJob = canLearn(role, skillOf(id));
  const hasLevelBefore = level === 1 || role.skills.includes(id - 1);
  if (!isOfOwnJob || level > LEVELS || !hasLevelBefore || !pay(client, booksOf(id))) return false;
  const isOtherSkill = (known: number) => firstLevelOf(known) !== firstLevelOf(id);
  role.skills = [...role.skills.filter(isOtherSkill), id];
  return true;
}

export function tellLearned(game: Game, client: Client, id: number): void {
  // The key comes first: the client hides it until it has announced the new skill.
  if (levelOf(id) === 1) putOnSkillBar(client, id);
  client.send(Commands.C1413, (bytes) => bytes.writeUint32(id).writeUint8(levelOf(id)));
  // From the whole list the client puts the new level on the keys and into the skill plans.
  tellSkills(client);
  const awakened = awakenedFormOf(id);
  if (awakened) client.send(Commands.C2805, (bytes) => bytes.writeUint32(id).writeUint32(awakened));
  if (isPassive(id)) client.tellWholeRole();
  game.world.events.emit('deed', client, 'learn');
}

/** Teaches the skills that the player hasn't learned yet, at their first level. Those of companions have no profession. */
function teachAll({ client, role }: GameMaster): void {
  const known = new Set(role.skills.map(firstLevelOf));
  const missing = skillRows.filter(
    (skill) => (canLearn(role, skill) || skill.job === 0) && !known.has(skill.id),
  );
  role.skills = [...role.skills, ...missing.map(({ id }) => id)];
  tellSkills(client);
  client.tellWholeRole();
  for (const id of role.skills) putOnSkillBar(client, id);
}
