/*
 * Keeps each player's reincarnation level and raises it by one when the tasks of the next level
 * are claimed. A claim of a task runs through `claimTask`, which pays the award and reincarnates
 * the player after the last one; a claim of a gift runs through `answerGiftClaim`, which may
 * reincarnate him first. Both ask `canReincarnate` beforehand, because `reincarnate` itself checks
 * nothing. Boss kills raise `turn.kills`, one of the values that `IS_DONE` compares with a task's
 * need. Claims, kills and gifts all outlive a reincarnation.
 */
import { Commands } from '../../../src/net/Commands';
import {
  BURSTS_A_DAY,
  Kind,
  TURN_TOP,
  type TurnTask,
  turnBonus,
  turnGift,
  turnTasks,
} from '../../content/features/turns';
import type { Creature } from '../../content/tables/rows';
import { STRENGTHEN_TOP } from '../../content/tables/strengthen';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { isBoss } from '../world/Combat';
import type { Feature, Game, GameMaster } from '../world/Game';
import { suitGradeOf, wearSuit } from './branded';
import { addDragonSoul, feedDragons, tellDragon } from './dragonSoul';
import { findTeam } from './findTeam';
import { giveOrSay } from './giveOrSay';
import { tellSouls } from './souls';
import { tellStrengthened } from './strengthen';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    turn: {
      /** The reincarnation level. */
      level: number;
      /** Number of killed bosses. */
      kills: number;
      /** The tasks whose reward was claimed, by their `index`. */
      claimed: number[];
      /** Claimed gifts for reincarnation levels, one bit each. */
      gifts: number;
    };
  }
}

const DONE = 0;
const REFUSED = 1;
/** The attribute with which each profession attacks. */
const ATTACKS = ['', 'maxAttack', 'maxMagicAttack', 'maxTao'];

/** Reincarnations. The player reaches the next one when he has done all its tasks. The first one awakes his dragon soul. */
export const turns: Feature = {
  fields: () => ({
    turn: { level: 0, kills: 0, claimed: [], gifts: 0 },
    dragon: { level: 0, gifts: 0, value: 0, energy: 0, isAuto: true, supers: 0, won: [] },
  }),
  // The whole record is replaced, so bursts left over from one day aren't added to the next.
  daily: () => ({ bursts: { left: BURSTS_A_DAY, made: 0 } }),
  bonus: ({ turn }, column) => turnBonus(turn.level, column),
  record: ({ turn }) => ({ zslevel: turn.level }),

  start(game) {
    game.when('login', (client) => {
      if (!client.role) return;
      tellLevel(client, client.role);
      tellClaims(client, client.role);
    });
    whenKillCounts(game, countBoss);
    game.when('kill', (client, killed, thing) =>
      feedDragons(game, client, findTeam(game, client, thing), killed),
    );
    game.on(Commands.C2361, (client, payload) => {
      if (client.role) claimTask(game, client, client.role, payload.readInt32());
    });
    game.on(Commands.C2363, (client, payload) => {
      if (client.role) answerGiftClaim(game, client, client.role, payload.readInt32());
    });
    addDragonSoul(game);
    game.gmCommand('prove', 'does all that the next turn asks for', fulfilTasks);
    // Skips the tasks and their awards. They can't be claimed afterwards, since `nextTasks` looks
    // only one level ahead. The loop tests `TURN_TOP` on each pass, so a large count stops at the
    // top.
    game.gmCommand('turn_[N]', 'makes turns', ({ client, role }, count = 1) => {
      for (let i = 0; i < count && role.turn.level < TURN_TOP; i++) reincarnate(game, client, role);
    });
  },
};

function tellLevel(client: Client, { turn }: Role): void {
  client.send(Commands.C2360, (bytes) =>
    bytes.writeInt32(turn.level).writeInt32(turn.kills).writeInt32(0).writeInt32(turn.gifts),
  );
}

/**
 * The count is never set back. If one task needs 5 bosses and a later one 12, only 7 more are
 * missing after the first.
 */
function countBoss(client: Client, killed: Creature): void {
  const { role } = client;
  if (!role || !isBoss(killed)) return;
  role.turn.kills++;
  tellLevel(client, role);
}

// The tasks that a player must do to reincarnate

/** Whether a player has done a task, by the kind of the task. */
const IS_DONE: Record<number, (role: Role, task: TurnTask) => boolean> = {
  // `job` starts from 1, hence the empty first entry of `ATTACKS`. A column that is missing
  // becomes NaN, and the comparison is then false.
  [Kind.attack]: (role, { need }) => Number(recordOf(role)[ATTACKS[role.job]]) >= need,
  [Kind.level]: (role, { need }) => role.level >= need,
  [Kind.rank]: (role, { need }) => role.rank >= need,
  // Adds up the levels of all slots: `{ 1: 2, 3: 4 }` gives 6, and no strengthened slot gives 0.
  [Kind.strengthen]: ({ strengthened }, { need }) =>
    Object.values(strengthened).reduce((sum, level) => sum + level, 0) >= need,
  // Strictly greater: a need of 10 is met from floor 11, which is why `fulfilTask` sets `need +
  // 1`.
  [Kind.floors]: ({ tower }, { need }) => tower.floor > need,
  [Kind.branded]: (role, { need }) => suitGradeOf(role) >= need,
  [Kind.companion]: ({ formation }, { need2 }) => formation.level >= need2,
  // Here `need` is the key of a soul, not an amount. A soul that the player lacks is undefined,
  // which isn't greater than 0.
  [Kind.soul]: ({ growth }, { need }) => growth.souls[need] > 0,
  [Kind.bosses]: ({ turn }, { need }) => turn.kills >= need,
};

/** The tasks for the player's next reincarnation. */
const nextTasks = ({ turn }: Role): TurnTask[] => turnTasks.filter((task) => task.turn === turn.level + 1);

function tellClaims(client: Client, { turn }: Role): void {
  client.send(Commands.C2361, (bytes) => {
    bytes.writeInt32(turn.claimed.length);
    for (const index of turn.claimed) bytes.writeInt32(index);
  });
}

/** Gives the reward of a task that the player has done. After the last one he reincarnates. */
function claimTask(game: Game, client: Client, role: Role, index: number): void {
  const { turn } = role;
  // A task of any other level isn't found, so an old or too early index claims nothing.
  const task = nextTasks(role).find((one) => one.index === index);
  const mayClaim = task && !turn.claimed.includes(index) && IS_DONE[task.kind](role, task);
  if (mayClaim) {
    turn.claimed.push(index);
    role.diamond += task.award;
    client.tellRole(['diamond']);
  }
  // Also sent after a refusal, so the client gets the true list either way.
  tellClaims(client, role);
  if (mayClaim && canReincarnate(role)) reincarnate(game, client, role);
}

/**
 * The test of `TURN_TOP` is needed because `every` is true for an empty list: without it, a level
 * with no tasks after it would count as finished.
 */
const canReincarnate = (role: Role): boolean =>
  role.turn.level < TURN_TOP && nextTasks(role).every(({ index }) => role.turn.claimed.includes(index));

function reincarnate(game: Game, client: Client, role: Role): void {
  role.turn.level++;
  role.dragon.supers++;
  tellLevel(client, role);
  client.tellWholeRole();
  game.world.tellLooks(client);
  tellDragon(client, role);
  // Comes last, so that listeners find the new level already set.
  game.world.events.emit('deed', client, 'turn');
}

// Gifts for reincarnation levels

function answerGiftClaim(game: Game, client: Client, role: Role, level: number): void {
  const isNextLevel = level === role.turn.level + 1;
  // Must run before `claimGift`, which refuses a level above the player's own.
  if (isNextLevel && canReincarnate(role)) reincarnate(game, client, role);
  const isDone = claimGift(client, role, level);
  client.send(Commands.C2363, (bytes) => bytes.writeUint8(isDone ? DONE : REFUSED));
  tellLevel(client, role);
}

function claimGift(client: Client, { turn }: Role, level: number): boolean {
  // Level 1 has the bit 1, level 3 the bit 4. For level 0 the shift gives a meaningless bit, but
  // the range check returns before it is used.
  const bit = 1 << (level - 1);
  if (level < 1 || level > turn.level || turn.gifts & bit) return false;
  if (!giveOrSay(client, turnGift(level))) return false;
  // Set only after the gift was given, so a failed attempt can be repeated.
  turn.gifts |= bit;
  return true;
}

// Commands for game masters

/** Gives a player everything that his next reincarnation asks for, and tells the client. */
function fulfilTasks({ client, role }: GameMaster): void {
  // Only meets the needs; the player must still claim each task to reincarnate.
  for (const task of nextTasks(role)) fulfilTask(client, role, task);
  client.tellWholeRole();
  tellLevel(client, role);
  tellSouls(client, role);
  client.send(Commands.C2685, (bytes) => bytes.writeInt32(role.rank));
  tellStrengthened(client);
}

function fulfilTask(client: Client, role: Role, { kind, need, need2 }: TurnTask): void {
  // `Math.max` keeps progress beyond the need: level 30 stays 30 if the task asks for 10.
  if (kind === Kind.level) role.level = Math.max(role.level, need);
  else if (kind === Kind.rank) role.rank = Math.max(role.rank, need);
  else if (kind === Kind.floors) role.tower.floor = Math.max(role.tower.floor, need + 1);
  else if (kind === Kind.branded) wearSuit(client, need);
  else if (kind === Kind.companion) role.formation.level = Math.max(role.formation.level, need2);
  else if (kind === Kind.soul) role.growth.souls[need] ||= 1;
  else if (kind === Kind.bosses) role.turn.kills = Math.max(role.turn.kills, need);
  // Strengthened equipment also fulfils the tasks that ask for an attack.
  else {
    for (let slot = 1; slot <= 10; slot++) role.strengthened[slot] = STRENGTHEN_TOP;
  }
}
