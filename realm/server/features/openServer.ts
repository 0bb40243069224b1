import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { daily, packs, rechargeDays, rounds, shakes, type Tier } from '../../content/features/openServer';
import { GOLD, INGOTS } from '../../content/tables/money';
import { give, pay } from '../base/bag';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { giveOrSay, sell } from './giveOrSay';
import { addInvestments } from './investments';
import { addPrizeRankings, addRaces } from './races';

declare module '../base/records' {
  interface Role {
    /** How often the player has bought each pack, by the pack's id. */
    packs: Record<number, number>;
    /** Number of days with a recharge, and the claimed rewards for them, one bit each. */
    rechargeDays: { count: number; taken: number };
    /** The present round of seven days: its number, the ingots recharged in it, and the claimed rewards, one bit each. */
    round: { number: number; ingots: number; taken: number };
    /** Rewards for today's recharge that were claimed, one bit each. */
    dailyTaken: number;
    /** Number of the player's next shake of the gold tree today, from 1. */
    shake: number;
  }
}

const DONE = 0;
const REFUSED = 1;
/** Length of a recharge round. */
const ROUND_DAYS = 7;

/** Competitions, investments and offers for the first weeks of a new server. */
export const openServer: Feature = {
  fields: () => ({
    invested: { types: [], taken: [], loginDay: 0 },
    packs: {},
    raced: [],
    rechargeDays: { count: 0, taken: 0 },
    round: { number: 0, ingots: 0, taken: 0 },
  }),
  daily: () => ({ dailyTaken: 0, shake: 1 }),

  start(game) {
    addInvestments(game);
    addRechargeRewards(game);
    addRechargeRounds(game);
    addPacks(game);
    addRaces(game);
    addPrizeRankings(game);
    addGoldTree(game);
  },
};

const isClaimed = (claims: number, id: number): boolean => ((claims >>> (id - 1)) & 1) === 1;

/**
 * Gives the reward for a recharge of some ingots, if the player has reached its tier and hasn't claimed it yet. Returns the
 * claims, with the new one.
 */
function claimTier(
  client: Client,
  tiers: readonly Tier[],
  id: number,
  { ingots, claims }: { ingots: number; claims: number },
): number {
  const tier = tiers.find((one) => one.id === id);
  if (!tier || ingots < tier.ingots || isClaimed(claims, id)) return claims;
  return giveOrSay(client, tier.rewards) ? claims | (1 << (id - 1)) : claims;
}

// Rewards for the recharge of a day, and for the number of days with a recharge

function addRechargeRewards(game: Game): void {
  game.dayData.rechargeFlag = ({ dailyTaken }) => dailyTaken;
  game.on(Commands.C2568, tellRechargeRewards);
  game.when('recharge', (client, ingots) => {
    const { role } = client;
    if (!role) return;
    const isFirstToday = role.rechargedToday === ingots;
    if (isFirstToday) role.rechargeDays.count++;
    tellRechargeRewards(client);
  });
  game.answer(Commands.C2569, claimDailyReward);
  game.answer(Commands.C2801, claimRewardForDays);
}

function tellRechargeRewards(client: Client): void {
  const { role } = client;
  if (!role) return;
  const { count, taken } = role.rechargeDays;
  client.send(Commands.C2568, (bytes) => {
    bytes.writeInt32(role.dailyTaken).writeInt32(role.rechargedToday).writeInt32(count).writeInt32(taken);
  });
}

/** Gives a reward for today's recharge. Returns 1 for success, unlike most other requests. */
function claimDailyReward(client: Client, role: Role, payload: GameByteArray): number {
  const claims = role.dailyTaken;
  role.dailyTaken = claimTier(client, daily, payload.readInt32(), { ingots: role.rechargedToday, claims });
  return role.dailyTaken === claims ? 0 : 1;
}

function claimRewardForDays(client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readInt32();
  const row = rechargeDays.find((one) => one.id === id);
  const { count, taken } = role.rechargeDays;
  if (!row || count < row.day || isClaimed(taken, id) || !giveOrSay(client, [row.reward])) return REFUSED;
  role.rechargeDays.taken |= 1 << (id - 1);
  return DONE;
}

// Rewards for the recharge within a round of seven days

function addRechargeRounds(game: Game): void {
  game.on(Commands.C2827, tellRound);
  game.when('newDay', tellRound);
  game.when('recharge', (client, ingots) => {
    if (client.role) beginRound(client.role).ingots += ingots;
    tellRound(client);
  });
  game.answer(Commands.C2828, (client, role, payload) => {
    const round = beginRound(role);
    const { ingots, taken: claims } = round;
    round.taken = claimTier(client, rounds, payload.readInt32(), { ingots, claims });
    tellRound(client);
    return DONE;
  });
}

/** Returns the player's present round. Begins a new one when the last one is over. */
function beginRound(role: Role): Role['round'] {
  const number = Math.floor((serverAge() - 1) / ROUND_DAYS) + 1;
  if (role.round.number !== number) role.round = { number, ingots: 0, taken: 0 };
  return role.round;
}

function tellRound(client: Client): void {
  if (!client.role) return;
  const { ingots, taken } = beginRound(client.role);
  client.send(Commands.C2827, (bytes) => bytes.writeInt32(ingots).writeInt32(taken));
}

// Packs, which a player can buy a limited number of times

function addPacks(game: Game): void {
  game.on(Commands.C2740, tellBoughtPacks);
  game.answer(Commands.C2741, buyPack);
}

function tellBoughtPacks(client: Client): void {
  const bought = Object.entries(client.role?.packs ?? {});
  client.send(Commands.C2740, (bytes) => {
    bytes.writeInt32(bought.length);
    for (const [id, times] of bought) bytes.writeInt32(Number(id)).writeInt32(times);
  });
}

function buyPack(client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readInt32();
  const pack = packs.find((one) => one.id === id);
  const timesBought = role.packs[id] ?? 0;
  if (!pack || (pack.limit > 0 && timesBought >= pack.limit)) return REFUSED;
  const money = pack.forGold ? GOLD : INGOTS;
  if (!sell(client, pack.contents, [[money, pack.cost]])) return REFUSED;
  role.packs[id] = timesBought + 1;
  tellBoughtPacks(client);
  return DONE;
}

// The gold tree, which the player shakes for gold

/** Answers to a shake. */
const Shake = { done: 0, noneLeftToday: 2, cannotPay: 4 } as const;

function addGoldTree(game: Game): void {
  game.when('login', tellTree);
  game.when('newDay', tellTree);
  game.answer(Commands.C2825, shakeTree);
}

function tellTree(client: Client): void {
  const nextShake = client.role?.shake ?? 1;
  client.send(Commands.C2826, (bytes) => bytes.writeInt32(nextShake).writeInt32(shakes.length));
}

/** Gives the player gold for a shake of the gold tree. Returns a code of `Shake`. */
function shakeTree(client: Client, role: Role): number {
  const shake = shakes.find(({ id }) => id === role.shake);
  if (!shake) return Shake.noneLeftToday;
  if (!pay(client, [[INGOTS, shake.price]])) return Shake.cannotPay;
  give(client, GOLD, shake.gold);
  role.shake++;
  tellTree(client);
  return Shake.done;
}
