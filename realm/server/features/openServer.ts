import { Commands } from '../../../src/net/Commands';
import {
  daily,
  investments,
  packs,
  prize,
  Race,
  raceSteps,
  rankings,
  rechargeDays,
  returns,
  rounds,
  shakes,
  type Tier,
} from '../../content/features/openServer';
import { GOLD, INGOTS } from '../../content/tables/money';
import { give, pay } from '../base/bag';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Feature, Game } from '../world/Game';
import { symbolGradesOf } from './branded';
import { companionsPower } from './companions';
import { giveOrSay, sell } from './giveOrSay';
import { post } from './letters';
import { addRanking, ranked } from './rankings';

declare module '../base/records' {
  interface Role {
    /** Types of investments, what was taken of them, and the day of the one that counts days. */
    invested: { types: number[]; taken: number[]; loginDay: number };
    /** Packs bought; races won. */
    packs: Record<number, number>;
    raced: number[];
    /** Days with a recharge and their rewards; the round with what was recharged in it. */
    rechargeDays: { count: number; taken: number };
    round: { number: number; ingots: number; taken: number };
    /** Today's rewards for recharging, and the next shake of the tree. */
    dailyTaken: number;
    shake: number;
  }
  interface RealmData {
    /** Rankings whose prizes were given. */
    paidRankings: number[];
  }
}

const SECOND = 1000;
/** Investments that pay for the levels of artifacts, for days with a login, for turns, and for the four symbols. */
const ARTIFACTS = 11;
const LOGIN_DAYS = 12;
const TURNS = 13;
const FOUR_SYMBOLS = 14;
const ROUND_DAYS = 7;
const LISTED = 10;
const has = (word: number, place: number) => ((word >>> place) & 1) === 1;
const roundNow = () => Math.floor((serverAge() - 1) / ROUND_DAYS) + 1;

/** What the realm can measure of what investments and races are about. */
const MEASURES: Record<number, (role: Role) => number> = {
  [Race.level]: ({ level }) => level,
  [Race.soul]: ({ growth }) => growth.souls[1] ?? 0,
  [Race.strengthened]: ({ strengthened }) => Object.values(strengthened).reduce((sum, one) => sum + one, 0),
};

const sumOf = (levels: readonly number[]): number => levels.reduce((sum, one) => sum + one, 0);

/** How far a role has come with what its plans measure, by their type. */
const PLANS: Record<number, (role: Role) => number> = {
  [ARTIFACTS]: ({ growth }) => sumOf(Object.values(growth.artifacts)),
  [LOGIN_DAYS]: ({ daily, invested }) => daily.days - invested.loginDay + 1,
  [TURNS]: ({ turn }) => turn.level,
  [FOUR_SYMBOLS]: (role) => sumOf(symbolGradesOf(role)),
};

/** Funds measure the level of a war soul, which has the number of their type. */
const reachedOf = (role: Role, type: number): number => PLANS[type]?.(role) ?? role.growth.souls[type] ?? 0;

function invest(game: Game): void {
  const tell = (client: Client) => {
    const { types = [], taken = [], loginDay = 0 } = client.role?.invested ?? {};
    client.sendJson(Commands.C2504, { invest: types, reward: taken, loginDay });
  };
  game.on(Commands.C2504, tell);
  game.answer(Commands.C2502, (client, role, payload) => {
    const type = payload.readInt32();
    const plan = investments.find((one) => one.type === type);
    const isSold = plan && plan.until >= serverAge() && !role.invested.types.includes(type);
    if (!isSold || !pay(client, [[INGOTS, plan.cost]])) return 1;
    role.invested.types.push(type);
    if (type === LOGIN_DAYS) role.invested.loginDay = role.daily.days;
    tell(client);
    return 0;
  });
  game.answer(Commands.C2503, (client, role, payload) => {
    const id = payload.readInt32();
    const row = returns.find((one) => one.id === id);
    const { types, taken } = role.invested;
    const isDue =
      row && types.includes(row.type) && !taken.includes(id) && reachedOf(role, row.type) >= row.level;
    if (!isDue || !giveOrSay(client, row.rewards)) return 1;
    taken.push(id);
    tell(client);
    return 0;
  });
}

function recharging(game: Game): void {
  const tell = (client: Client) => {
    const { role } = client;
    if (!role) return;
    client.send(Commands.C2568, (bytes) => {
      const { count, taken } = role.rechargeDays;
      for (const number of [role.dailyTaken, role.rechargedToday, count, taken]) bytes.writeInt32(number);
    });
  };
  /** A new round forgets the last one. */
  const roundOf = (role: Role) => {
    if (role.round.number !== roundNow()) role.round = { number: roundNow(), ingots: 0, taken: 0 };
    return role.round;
  };
  const tellRound = (client: Client) => {
    if (!client.role) return;
    const { ingots, taken } = roundOf(client.role);
    client.send(Commands.C2827, (bytes) => bytes.writeInt32(ingots).writeInt32(taken));
  };
  /** Gives the reward of a tier that is reached; returns the word with its bit. */
  const take = (client: Client, list: readonly Tier[], id: number, ingots: number, taken: number) => {
    const tier = list.find((one) => one.id === id);
    const isDue = tier && ingots >= tier.ingots && !has(taken, id - 1);
    return isDue && giveOrSay(client, tier.rewards) ? taken | (1 << (id - 1)) : taken;
  };
  game.dayData.rechargeFlag = ({ dailyTaken }) => dailyTaken;
  game.on(Commands.C2568, tell);
  game.on(Commands.C2827, tellRound);
  game.when('newDay', tellRound);
  game.when('recharge', (client, ingots) => {
    const { role } = client;
    if (!role) return;
    if (role.rechargedToday === ingots) role.rechargeDays.count++;
    roundOf(role).ingots += ingots;
    tell(client);
    tellRound(client);
  });
  game.answer(Commands.C2569, (client, role, payload) => {
    const before = role.dailyTaken;
    role.dailyTaken = take(client, daily, payload.readInt32(), role.rechargedToday, before);
    return role.dailyTaken === before ? 0 : 1;
  });
  game.answer(Commands.C2801, (client, role, payload) => {
    const id = payload.readInt32();
    const row = rechargeDays.find((one) => one.id === id);
    const { count, taken } = role.rechargeDays;
    if (!row || count < row.day || has(taken, id - 1) || !giveOrSay(client, [row.reward])) return 1;
    role.rechargeDays.taken |= 1 << (id - 1);
    return 0;
  });
  game.answer(Commands.C2828, (client, role, payload) => {
    const round = roundOf(role);
    round.taken = take(client, rounds, payload.readInt32(), round.ingots, round.taken);
    tellRound(client);
    return 0;
  });
}

function selling(game: Game): void {
  const tell = (client: Client) =>
    client.send(Commands.C2740, (bytes) => {
      const bought = Object.entries(client.role?.packs ?? {});
      bytes.writeInt32(bought.length);
      for (const [id, times] of bought) bytes.writeInt32(Number(id)).writeInt32(times);
    });
  game.on(Commands.C2740, tell);
  game.answer(Commands.C2741, (client, role, payload) => {
    const id = payload.readInt32();
    const pack = packs.find((one) => one.id === id);
    const times = role.packs[id] ?? 0;
    if (!pack || (pack.limit > 0 && times >= pack.limit)) return 1;
    if (!sell(client, pack.contents, [[pack.forGold ? GOLD : INGOTS, pack.cost]])) return 1;
    role.packs[id] = times + 1;
    tell(client);
    return 0;
  });
}

function races(game: Game): void {
  /** Others win too: the more of them, the older the realm is. */
  const left = ({ id, quota }: (typeof raceSteps)[number]) => {
    const winners = game.roles.all.filter(({ raced }) => raced?.includes(id)).length;
    return Math.max(quota - winners - Math.floor((quota * serverAge()) / 20), 1);
  };
  const tellQuotas = (client: Client) =>
    client.sendJson(Commands.C2688, { rank_info: raceSteps.map((step) => [step.id, left(step)]) });
  const tellClaims = (client: Client) =>
    client.sendJson(Commands.C2689, { rank_level: (client.role?.raced ?? []).map((id) => [id, 1]) });
  game.on(Commands.C2688, tellQuotas);
  game.on(Commands.C2689, tellClaims);
  game.answer(Commands.C2687, (client, role, payload) => {
    const id = payload.readUint32();
    const step = raceSteps.find((one) => one.id === id);
    const isWon = step && MEASURES[step.measure](role) >= step.needed && !role.raced.includes(id);
    if (!isWon || !giveOrSay(client, step.rewards)) return 1;
    role.raced.push(id);
    tellClaims(client);
    tellQuotas(client);
    return 0;
  });
  const worths: Record<number, (role: Role) => number> = {
    1: ({ level }) => level,
    19: companionsPower,
  };
  const bestOf = (type: number) => ranked(game, type, worths[type]).slice(0, LISTED);
  for (const { type } of rankings)
    addRanking(game, type, () =>
      // Before long numbers stand two digits that say nothing.
      bestOf(type).map(({ one: { id, name: playername }, num }, i) => ({
        ...{ id, playername, num: num > 999 ? Number(`10${num}`) : num, rank: i + 1 },
      })),
    );
  game.every(SECOND, () => {
    game.realmData.paidRankings ??= [];
    const { paidRankings: paid } = game.realmData;
    for (const { type, name, lastDay, least } of rankings) {
      if (serverAge() <= lastDay || paid.includes(type)) continue;
      paid.push(type);
      for (const [i, { one, num }] of bestOf(type).entries()) {
        const role = game.roles.find(one.id);
        const items = prize(Math.min(i, 3)).map(([item, count]): [number, number] => [item, count]);
        const body = `${name}已经结束，您名列第${i + 1}，这是您的奖励。`;
        if (role && num >= least) post(game, role, { from: '雾岭城', title: `${name}奖励`, body, items });
      }
    }
  });
}

function tree(game: Game): void {
  const tell = (client: Client) =>
    client.send(Commands.C2826, (bytes) =>
      bytes.writeInt32(client.role?.shake ?? 1).writeInt32(shakes.length),
    );
  const [DONE, NONE, POOR] = [0, 2, 4];
  game.when('login', tell);
  game.when('newDay', tell);
  game.answer(Commands.C2825, (client, role) => {
    const shake = shakes.find(({ id }) => id === role.shake);
    if (!shake) return NONE;
    if (!pay(client, [[INGOTS, shake.price]])) return POOR;
    give(client, GOLD, shake.gold);
    role.shake++;
    tell(client);
    return DONE;
  });
}

/** Races and offers of the realm's first weeks. */
export const openServer: Feature = {
  fields: () => ({
    invested: { types: [], taken: [], loginDay: 0 },
    ...{
      packs: {},
      raced: [],
      rechargeDays: { count: 0, taken: 0 },
      round: { number: 0, ingots: 0, taken: 0 },
    },
  }),
  daily: () => ({ dailyTaken: 0, shake: 1 }),

  start(game) {
    invest(game);
    recharging(game);
    selling(game);
    races(game);
    tree(game);
  },
};
