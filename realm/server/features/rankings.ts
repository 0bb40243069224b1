import { Commands } from '../../../src/net/Commands';
import { GOLD_PER_INGOT } from '../../content/tables/values';
import type { Client } from '../base/Client';
import type { Role } from '../base/records';
import { looksOf, recordOf } from '../base/roles';
import { Kind } from '../base/things';
import type { Feature, Game } from '../world/Game';
import { companionsPower } from './companions';

/** Number of players in a ranking. */
const RANKED_PLAYERS = 100;
/** Making a ranking takes as long as this many other requests. */
export const RANKING_REQUESTS = 20;
/** The ranking of levels. */
const LEVELS = 1;
const POWER = 4;
const WEALTH = 5;
const COMPANIONS = 6;
/** Players who have supported the game with money. This server chooses some computer players. */
const SUPPORTERS = 7;

/** The number by which players are ranked, by the ranking's type. */
const VALUES: Record<number, (role: Role) => number> = {
  [LEVELS]: ({ level }) => level,
  [POWER]: (role) => Number(recordOf(role).power),
  [WEALTH]: ({ gold, ingot }) => gold + ingot * GOLD_PER_INGOT,
  [COMPANIONS]: companionsPower,
  [SUPPORTERS]: (role) => (Number(recordOf(role).viplevel) > 2 ? role.level * 88 : 0),
};

/** The rankings of players. */
export const rankings: Feature = {
  start(game) {
    game.answerSigned(45, 2, (client, _role, text) => {
      client.countRequests(RANKING_REQUESTS);
      return describeRanking(game, Number(text));
    });
  },
};

/** The answer to a request for a ranking; `undefined` if there is none of this type. */
function describeRanking(game: Game, type: number): object | undefined {
  const measure = VALUES[type];
  if (!measure) return undefined;
  const best = rankPlayers(game, type, measure).slice(0, RANKED_PLAYERS);
  const list = best.map(({ role, num, flv }, i) => ({
    id: role.id,
    rank: i + 1,
    num,
    flv,
    playername: role.name,
    guild: looksOf(role).faction,
  }));
  return { type, list };
}

/** All players, also those who are offline, and the computer players who live in this world. */
export function allPlayers({ roles, world }: Game): Role[] {
  const computerPlayers = [...world.things.values()].filter(
    ({ kind, isTemporary }) => kind === Kind.Player && !isTemporary,
  );
  return [...roles.all, ...computerPlayers.flatMap(({ id }) => world.computerPlayerAsRole(id) ?? [])];
}

interface RankedPlayer {
  role: Role;
  num: number;
  /** The reincarnation level, which counts before the level in the ranking of levels; 0 in other rankings. */
  flv: number;
}

/** Sorts all players by a value, best first. Players whose value is 0 aren't ranked. */
export function rankPlayers(game: Game, type: number, measure: (role: Role) => number): RankedPlayer[] {
  const reincarnationsOf = (role: Role) => (type === LEVELS ? Number(recordOf(role).zslevel) || 0 : 0);
  return allPlayers(game)
    .map((role) => ({ role, num: measure(role), flv: reincarnationsOf(role) }))
    .filter(({ num }) => num > 0)
    .sort((one, other) => other.flv - one.flv || other.num - one.num);
}

// Rankings of other features

/** Makes the rows of a ranking. */
type ListRanking = () => readonly object[];
/** The rankings of each game, by the number with which the client asks for them. */
const rankingsOfGames = new WeakMap<Game, Map<number, ListRanking>>();

/** Adds a ranking that the client can ask for by its number. */
export function addRanking(game: Game, number: number, list: ListRanking): void {
  const added = rankingsOfGames.get(game) ?? new Map<number, ListRanking>();
  added.set(number, list);
  rankingsOfGames.set(game, added);
  game.on(Commands.C2686, (client: Client, payload) => {
    client.countRequests(RANKING_REQUESTS);
    const asked = added.get(payload.readUint32());
    if (asked) client.sendJson(Commands.C2686, { list: asked() });
  });
}
