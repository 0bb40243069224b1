import { Commands } from '../../../src/net/Commands';
import {
  BURSTS_A_DAY,
  burstNeeds,
  DRAGON_TOP,
  dragonGift,
  dragonNeeds,
  Kind,
  TURN_TOP,
  type TurnTask,
  turnBonus,
  turnGift,
  turnTasks,
} from '../../content/features/turns';
import type { Amount, Creature } from '../../content/tables/rows';
import { STRENGTHEN_TOP } from '../../content/tables/strengthen';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { isBoss } from '../world/Combat';
import type { Feature, Game } from '../world/Game';
import { suitGradeOf, wearSuit } from './branded';
import { giveOrPost } from './giveOrPost';
import { giveOrSay } from './giveOrSay';
import { tellSouls } from './souls';

declare module '../base/records' {
  interface Role {
    /** Its turn level, bosses killed, tasks paid for, and gifts taken as bits. */
    turn: { level: number; kills: number; claimed: number[]; gifts: number };
    dragon: {
      level: number;
      gifts: number;
      value: number;
      energy: number;
      isAuto: boolean;
      /** Super bursts that wait, and what they have brought. */
      supers: number;
      won: Amount[];
    };
    /** Bursts of the day. */
    bursts: { left: number; made: number };
  }
}

const REFUSED = 1;
const ATTACKS = ['', 'maxAttack', 'maxMagicAttack', 'maxTao'];
const [BY_BOSS, BY_OTHERS] = [20, 2];
const BURST_DROPS: readonly Amount[] = [
  [1_019_000, 2000],
  [12_002, 1],
  [12_003, 1],
  [15_201, 1],
  [1_019_095, 10],
];
/** What super bursts bring, one after the other. */
const SUPER_DROPS: readonly Amount[] = [
  [12_004, 2],
  [13_026, 1],
  [13_003, 2],
  [15_201, 10],
  [14_002, 20],
];

const bit = (level: number) => 1 << (level - 1);

/** How far a task is, and what it asks for. */
const valuesOf: Record<number, (role: Role, task: TurnTask) => boolean> = {
  [Kind.attack]: (role, { need }) => Number(recordOf(role)[ATTACKS[role.job]]) >= need,
  [Kind.level]: (role, { need }) => role.level >= need,
  [Kind.rank]: (role, { need }) => role.rank >= need,
  [Kind.strengthen]: ({ strengthened }, { need }) =>
    Object.values(strengthened).reduce((sum, level) => sum + level, 0) >= need,
  [Kind.floors]: ({ tower }, { need }) => tower.floor > need,
  [Kind.branded]: (role, { need }) => suitGradeOf(role) >= need,
  [Kind.companion]: ({ formation }, { need2 }) => formation.level >= need2,
  [Kind.soul]: ({ growth }, { need }) => growth.souls[need] > 0,
  [Kind.bosses]: ({ turn }, { need }) => turn.kills >= need,
};

function prove(client: Client, role: Role, { kind, need, need2 }: TurnTask): void {
  if (kind === Kind.level) role.level = Math.max(role.level, need);
  else if (kind === Kind.rank) role.rank = Math.max(role.rank, need);
  else if (kind === Kind.floors) role.tower.floor = Math.max(role.tower.floor, need + 1);
  else if (kind === Kind.branded) wearSuit(client, need);
  else if (kind === Kind.companion) role.formation.level = Math.max(role.formation.level, need2);
  else if (kind === Kind.soul) role.growth.souls[need] ||= 1;
  else if (kind === Kind.bosses) role.turn.kills = Math.max(role.turn.kills, need);
  // Strong pieces make for strong attacks.
  else for (let slot = 1; slot <= 10; slot++) role.strengthened[slot] = STRENGTHEN_TOP;
}

const tellTurn = (client: Client, { turn }: Role) =>
  client.send(Commands.C2360, (bytes) =>
    bytes.writeInt32(turn.level).writeInt32(turn.kills).writeInt32(0).writeInt32(turn.gifts),
  );

const tellClaimed = (client: Client, { turn }: Role) =>
  client.send(Commands.C2361, (bytes) => {
    bytes.writeInt32(turn.claimed.length);
    for (const index of turn.claimed) bytes.writeInt32(index);
  });

/** Pays for a task of the next turn; the last one makes the turn. */
function claim(game: Game, client: Client, role: Role, index: number): void {
  const { turn } = role;
  const task = turnTasks.find((one) => one.index === index);
  const isDue = task?.turn === turn.level + 1 && !turn.claimed.includes(index);
  const isPaid = isDue && valuesOf[task.kind](role, task);
  if (isPaid) {
    turn.claimed.push(index);
    role.diamond += task.award;
    client.tellRole(['diamond']);
  }
  tellClaimed(client, role);
  if (isPaid && isReady(role)) makeTurn(game, client, role);
}

const isReady = ({ turn }: Role): boolean =>
  turn.level < TURN_TOP &&
  turnTasks.every((task) => task.turn !== turn.level + 1 || turn.claimed.includes(task.index));

function makeTurn(game: Game, client: Client, role: Role): void {
  role.turn.level++;
  role.dragon.supers++;
  // Before the role's record tells it: the client celebrates what it hears here first.
  tellTurn(client, role);
  client.tellWholeRole();
  game.world.tellLooks(client);
  tellDragon(client, role);
}

function takeGift(game: Game, client: Client, role: Role, level: number): number {
  const { turn } = role;
  if (level === turn.level + 1 && isReady(role)) makeTurn(game, client, role);
  const isDue = level >= 1 && level <= turn.level && (turn.gifts & bit(level)) === 0;
  if (!isDue || !giveOrSay(client, turnGift(level))) return REFUSED;
  turn.gifts |= bit(level);
  game.world.events.emit('deed', client, 'turn');
  return 0;
}

// The dragon soul

export const tellDragon = (client: Client, { dragon, bursts }: Role) =>
  client.send(Commands.C2725, (bytes) => {
    const { level, gifts, value, energy, isAuto, supers } = dragon;
    for (const number of [level, gifts, value, energy, bursts.left, isAuto ? 1 : 0, bursts.made, supers])
      bytes.writeInt32(number);
  });

/** Those of a player's team who stand where he does, and he himself. */
function mates(game: Game, client: Client): Client[] {
  const { role, room } = client;
  const team = game.world.teamOf(role?.id ?? 0);
  const isMate = (one: Role) =>
    team > 0 && team === game.world.teamOf(one.id) && one.sceneid === role?.sceneid;
  const others = [...game.players()].filter(isMate).flatMap(({ id }) => game.clientOf(id) ?? []);
  return [client, ...others.filter((one) => one !== client && one.room === room)];
}

function feedDragon({ dragon }: Role, killed: Creature): void {
  const gain = isBoss(killed) ? BY_BOSS : BY_OTHERS;
  dragon.value += gain;
  dragon.energy += gain;
  while (dragon.level < DRAGON_TOP && dragon.value >= dragonNeeds(dragon.level + 1))
    dragon.value -= dragonNeeds(++dragon.level);
}

/** A lord who falls bursts when his killer's dragon is full. */
function tryBurst(game: Game, client: Client, role: Role): void {
  const { dragon, bursts } = role;
  const needs = burstNeeds(dragon.level);
  const need = needs[Math.min(bursts.made, needs.length - 1)];
  if (!dragon.isAuto || bursts.left < 1 || dragon.energy < need) return;
  dragon.energy -= need;
  bursts.left--;
  bursts.made++;
  burst(game, client, role);
}

/** What super bursts have brought. */
const tellWon = (client: Client) =>
  client.send(Commands.C2729, (bytes) => {
    const won = client.role?.dragon.won ?? [];
    bytes.writeInt32(won.length);
    for (const [item, num] of won) bytes.writeInt32(item).writeInt32(num);
  });

/** More falls than the boss had; a super burst adds the rarest. */
function burst(game: Game, client: Client, role: Role): void {
  const { dragon } = role;
  client.send(Commands.C2726);
  const drops = [...BURST_DROPS];
  if (dragon.supers > 0) {
    dragon.supers--;
    const prize = SUPER_DROPS[dragon.won.length % SUPER_DROPS.length];
    dragon.won.push(prize);
    drops.push(prize);
    tellWon(client);
  }
  // What lies in a copy is lost when its winner goes home.
  if (game.copies.visitOf(client)) giveOrPost(game, client, drops, '龙魂奖励');
  else for (const [item, num] of drops) game.world.dropFor(client, item, num);
}

/** Turns with their tasks and gifts, and the dragon soul that the first of them wakes. */
export const turns: Feature = {
  fields: () => ({
    turn: { level: 0, kills: 0, claimed: [], gifts: 0 },
    dragon: { level: 0, gifts: 0, value: 0, energy: 0, isAuto: true, supers: 0, won: [] },
  }),
  daily: () => ({ bursts: { left: BURSTS_A_DAY, made: 0 } }),
  bonus: ({ turn }, column) => turnBonus(turn.level, column),
  record: ({ turn }) => ({ zslevel: turn.level }),

  start(game) {
    game.when('login', (client) => {
      if (!client.role) return;
      tellTurn(client, client.role);
      tellClaimed(client, client.role);
    });
    game.when('newDay', (client) => client.role && tellDragon(client, client.role));
    game.when('kill', (client, killed) => {
      const { role } = client;
      if (!role) return;
      if (isBoss(killed)) {
        role.turn.kills++;
        tellTurn(client, role);
      }
      // What feeds the dragon soul is shared by the team.
      for (const one of mates(game, client)) {
        if (!one.role?.turn.level) continue;
        feedDragon(one.role, killed);
        if (one === client && isBoss(killed)) tryBurst(game, client, role);
        tellDragon(one, one.role);
      }
    });
    game.answer(Commands.C2361, (client, role, payload) => {
      claim(game, client, role, payload.readInt32());
      return undefined;
    });
    game.answer(Commands.C2363, (client, role, payload) => {
      const result = takeGift(game, client, role, payload.readInt32());
      client.send(Commands.C2363, (bytes) => bytes.writeUint8(result));
      tellTurn(client, role);
      return undefined;
    });

    game.answer(Commands.C2725, (client, role) => {
      tellDragon(client, role);
      return undefined;
    });
    game.answer(Commands.C2727, (client, role, payload) => {
      const level = payload.readInt32();
      const { dragon } = role;
      const isDue = level >= 1 && level <= dragon.level && (dragon.gifts & bit(level)) === 0;
      const isGiven = isDue && giveOrSay(client, dragonGift(level));
      if (isGiven) dragon.gifts |= bit(level);
      client.send(Commands.C2727, (bytes) => bytes.writeUint8(isGiven ? 0 : REFUSED));
      tellDragon(client, role);
      return undefined;
    });
    game.answer(Commands.C2728, (client, role, payload) => {
      role.dragon.isAuto = payload.readInt32() === 1;
      client.send(Commands.C2728, (bytes) => bytes.writeUint8(0));
      tellDragon(client, role);
      return undefined;
    });
    game.on(Commands.C2729, tellWon);
    game.when('login', tellWon);
    game.gmCommand('prove', 'does all that the next turn asks for', ({ client, role }) => {
      for (const task of turnTasks.filter(({ turn }) => turn === role.turn.level + 1))
        prove(client, role, task);
      client.tellWholeRole();
      tellTurn(client, role);
      tellSouls(client, role);
      client.send(Commands.C2685, (bytes) => bytes.writeInt32(role.rank));
      client.sendJson(Commands.C2632, {
        intensify: Object.entries(role.strengthened).map(([slot, level]) => [Number(slot), level]),
      });
    });
    game.gmCommand('turn_[N]', 'makes turns', ({ client, role }, count = 1) => {
      for (let i = 0; i < count && role.turn.level < TURN_TOP; i++) makeTurn(game, client, role);
    });
    game.gmCommand('burst', 'readies a burst of the dragon soul', ({ client, role }) => {
      role.dragon.energy += 200;
      tellDragon(client, role);
    });
  },
};
