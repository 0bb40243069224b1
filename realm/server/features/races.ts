import { Commands } from '../../../src/net/Commands';
import type { GameByteArray } from '../../../src/net/GameByteArray';
import { prize, Race, raceSteps, rankings } from '../../content/features/openServer';
import type { Client } from '../base/Client';
import { serverAge } from '../base/clock';
import type { Role } from '../base/records';
import type { Game } from '../world/Game';
import { companionsPower } from './companions';
import { giveOrSay } from './giveOrSay';
import { post } from './letters';
import { addRanking, rankPlayers } from './rankings';

declare module '../base/records' {
  interface Role {
    /** Ids of the race rewards that the player has claimed. */
    raced: number[];
  }
  interface RealmData {
    /** Types of the rankings that have ended, and whose prizes were sent. */
    paidRankings: number[];
  }
}

const DONE = 0;
const REFUSED = 1;

// Races: the first players who reach a goal get a reward.

/** The player's progress in a race, by the type of the race. */
const PROGRESS: Record<number, (role: Role) => number> = {
  [Race.level]: ({ level }) => level,
  [Race.soul]: ({ growth }) => growth.souls[1] ?? 0,
  [Race.strengthened]: ({ strengthened }) =>
    Object.values(strengthened).reduce((sum, level) => sum + level, 0),
};

export function addRaces(game: Game): void {
  game.on(Commands.C2688, (client) => tellRewardsLeft(game, client));
  game.on(Commands.C2689, tellClaims);
  game.answer(Commands.C2687, (client, role, payload) => claimReward(game, client, role, payload));
}

/**
 * How many players can still get a reward of a race, at least one. The older the server is, the more rewards are gone: that
 * looks as if computer players had won them.
 */
function rewardsLeft(game: Game, { id, quota }: (typeof raceSteps)[number]): number {
  const winners = game.roles.all.filter(({ raced }) => raced?.includes(id)).length;
  return Math.max(quota - winners - Math.floor((quota * serverAge()) / 20), 1);
}

function tellRewardsLeft(game: Game, client: Client): void {
  client.sendJson(Commands.C2688, { rank_info: raceSteps.map((step) => [step.id, rewardsLeft(game, step)]) });
}

function tellClaims(client: Client): void {
  client.sendJson(Commands.C2689, { rank_level: (client.role?.raced ?? []).map((id) => [id, 1]) });
}

function claimReward(game: Game, client: Client, role: Role, payload: GameByteArray): number {
  const id = payload.readUint32();
  const step = raceSteps.find((one) => one.id === id);
  if (!step || PROGRESS[step.measure](role) < step.needed || role.raced.includes(id)) return REFUSED;
  if (!giveOrSay(client, step.rewards)) return REFUSED;
  role.raced.push(id);
  tellClaims(client);
  tellRewardsLeft(game, client);
  return DONE;
}

// Rankings with prizes for the best players

/** Number of players in a ranking. */
const RANKED_PLAYERS = 10;

/** The number by which players are ranked, by the ranking's type. */
const VALUES: Record<number, (role: Role) => number> = {
  1: ({ level }) => level,
  19: companionsPower,
};

export function addPrizeRankings(game: Game): void {
  for (const { type } of rankings) {
    addRanking(game, type, () =>
      bestPlayers(game, type).map(({ role: { id, name }, num }, i) => ({
        id,
        playername: name,
        num: encodeValue(num),
        rank: i + 1,
      })),
    );
  }
  game.every(1000, () => endRankings(game));
}

const bestPlayers = (game: Game, type: number) =>
  rankPlayers(game, type, VALUES[type]).slice(0, RANKED_PLAYERS);

/** The client leaves out the first two digits of numbers with more than three. */
const encodeValue = (value: number): number => (value > 999 ? Number(`10${value}`) : value);

/** Sends the prizes of the rankings whose last day is over. */
function endRankings(game: Game): void {
  game.realmData.paidRankings ??= [];
  const { paidRankings } = game.realmData;
  for (const ranking of rankings) {
    if (serverAge() <= ranking.lastDay || paidRankings.includes(ranking.type)) continue;
    paidRankings.push(ranking.type);
    sendPrizes(game, ranking);
  }
}

/** Players whose value is below `least` get no prize. */
function sendPrizes(game: Game, { type, name, least }: (typeof rankings)[number]): void {
  for (const [i, { role: ranked, num }] of bestPlayers(game, type).entries()) {
    // Computer players are ranked, too, but they have no saved role.
    const role = game.roles.find(ranked.id);
    if (!role || num < least) continue;
    // All players from the fourth place on get the same prize.
    const items = prize(Math.min(i, 3)).map(([item, count]): [number, number] => [item, count]);
    const body = `${name}已经结束，您名列第${i + 1}，这是您的奖励。`;
    post(game, role, { from: '雾岭城', title: `${name}奖励`, body, items });
  }
}
