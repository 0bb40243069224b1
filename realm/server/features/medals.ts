import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { achievements, medalCost } from '../../content/tables/growth';
import { GOLD } from '../../content/tables/money';
import type { Creature } from '../../content/tables/rows';
import { pay, rowOf } from '../base/bag';
import { bonusFromRows } from '../base/bonusFromRows';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { recordOf } from '../base/roles';
import { isBoss } from '../world/Combat';
import type { Feature } from '../world/Game';
import { whenKillCounts } from './whenKillCounts';

declare module '../base/records' {
  interface Role {
    /** `claimed` are the ids of the achievements with a claimed reward; `bosses` is the number of killed bosses. */
    medal: { level: number; honour: number; claimed: number[]; bosses: number };
  }
}

/** Answers to the requests about medals and achievements. */
const DONE = '1';
const REFUSED = '0';
/** Numbers of the counters that the client shows with the achievements. */
const Counter = { bosses: 229, loginDays: 501 } as const;
/** The item that shows the medal of level 1. Those of the next levels follow. */
const FIRST_MEDAL = 24_001;

/** Achievements, which bring honour, and the medal, which the player raises with honour. */
export const medals: Feature = {
  fields: () => ({ medal: { level: 0, honour: 40, claimed: [], bosses: 0 } }),
  bonus: ({ medal }, column) => bonusFromRows('Honor', [medal.level], column),

  start(game) {
    game.answerSigned(145, 1, (_client, role) => describeMedal(role));
    game.answerSigned(145, 2, raiseMedal);
    game.on(Commands.C1940, tellAchievements);
    game.on(Commands.C1943, claimAchievement);
    whenKillCounts(game, countBoss);
    game.when('login', tellLoginDays);
    game.when('newDay', tellLoginDays);
  },
};

// Raising the medal

const describeMedal = ({ medal }: Role) => ({ level: medal.level, honor: medal.honour });

/** Raises the medal by one level, for honour and gold. */
function raiseMedal(client: Client, role: Role): string {
  const { medal } = role;
  const [honour, gold] = medalCost(medal.level + 1);
  const requiredLevel = Number(rowOf(FIRST_MEDAL + medal.level)?.requiredlevel ?? Infinity);
  if (role.level < requiredLevel || medal.honour < honour || !pay(client, [[GOLD, gold]])) return REFUSED;
  medal.level++;
  medal.honour -= honour;
  client.sendSigned(145, 1, describeMedal(role));
  client.tellWholeRole();
  return DONE;
}

// Achievements and their rewards

/** The player's progress, in the order of the categories of achievements. */
function progressOf(role: Role): number[] {
  const record = recordOf(role);
  const attacks = ['maxAttack', 'maxMagicAttack', 'maxTao'].map((key) => Number(record[key] ?? 0));
  return [role.daily.days, role.level, role.medal.bosses, role.strengthenings, Math.max(...attacks)];
}

function tellAchievements(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { claimed, honour } = role.medal;
  // The client knows the player's login days and level already.
  const [, , kill_boss, strengthen, attack] = progressOf(role);
  const data = achievements
    .filter(({ id }) => claimed.includes(id))
    .map(({ category, index }) => [category, index]);
  client.sendJson(Commands.C1940, { kill_boss, strengthen, attack, honor: honour, data });
}

/** Gives the reward of an achievement, once, if the player has reached it. */
function claimAchievement(client: Client, payload: GameByteArray): void {
  const { role } = client;
  const id = payload.readInt32();
  const achievement = achievements.find((one) => one.id === id);
  if (!role || !achievement) return;
  const isReached = progressOf(role)[achievement.category - 1] >= achievement.times;
  const mayClaim = isReached && !role.medal.claimed.includes(id);
  if (mayClaim) {
    role.medal.claimed.push(id);
    role.medal.honour += achievement.honour;
    role.gold += achievement.gold;
    client.tellRole(['gold']);
  }
  client.send(Commands.C1943, (bytes) => bytes.writeUTFString(mayClaim ? DONE : REFUSED));
  tellAchievements(client);
}

// Counters that the client shows with the achievements

function countBoss(client: Client, killed: Creature): void {
  const { role } = client;
  if (!role || !isBoss(killed)) return;
  role.medal.bosses++;
  tellCounter(client, Counter.bosses, role.medal.bosses);
}

function tellLoginDays(client: Client): void {
  if (client.role) tellCounter(client, Counter.loginDays, client.role.daily.days);
}

function tellCounter(client: Client, counter: number, value: number): void {
  client.send(Commands.C1406, (bytes) => bytes.writeUint16(counter).writeUint32(value));
}
