import { Hook } from '../../core/Hook';
import { Commands } from '../../net/Commands';
import { type Fields, readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';

/** Fields of a member of the guild that holds the city. */
export const HOLDER =
  'u32:jid i8:sex i8:job str:name i8:rank u32:clothid u32:swordid u32:shieldid u32:- u32:dragonid u32:hatid';

/** The guild that holds the city, and the next siege. */
export interface SiegeInfo {
  /** Server second at which the next siege begins, or the present one began. */
  wt: number;
  /** Number of days for which the guild has held the city. */
  wd: number;
  /** Id of the guild that holds the city; 0 for none. */
  guildId: number;
  guildName: string;
  /** The leading members of the guild that holds the city, ordered by rank. */
  arr: Fields<typeof HOLDER>[];
  /** 1 while a siege is going on. */
  state: number;
}

/**
 * Data about the siege that arrives with the guild's commands. The siege's own feature adds its functions to these
 * hooks, so that the guild needn't know it.
 */
export const siegeNews = {
  info: new Hook<[info: SiegeInfo]>(),
  /** The player's own score. */
  score: new Hook<[score: number]>(),
  /** The rewards that the player has claimed: one bit for each. */
  rewards: new Hook<[taken: number]>(),
  /** Health of the gates by the ids of their creatures. */
  gates: new Hook<[hp: Map<number, number>]>(),
  /** The siege is over. */
  over: new Hook(),
};

function readInfo(payload: GameByteArray): SiegeInfo {
  const { wt, wd, guildId, guildName } = readFields(payload, 'u32:wt u16:wd u32:guildId str:guildName');
  const arr = payload.readList(payload.readUint16(), () => readFields(payload, HOLDER));
  arr.sort((a, b) => a.rank - b.rank);
  return { wt, wd, guildId, guildName, arr, state: payload.readUint32() };
}

/** Reads the health of the gates: the number of gates, and for each the id of its creature and its health. */
function readGates(payload: GameByteArray): Map<number, number> {
  const gates = payload.readList(
    payload.readInt32(),
    () => [payload.readInt32(), payload.readInt32()] as const,
  );
  return new Map(gates);
}

/** The functions that read the server's messages about the siege, by command. */
export const siegeAnswers: Record<number, (payload: GameByteArray) => void> = {
  [Commands.C1928]: (payload) => siegeNews.info.run(readInfo(payload)),
  [Commands.C1929]: (payload) => siegeNews.score.run(payload.readUint32()),
  [Commands.C1930]: (payload) => siegeNews.rewards.run(payload.readUint32()),
  [Commands.C1932]: (payload) => siegeNews.gates.run(readGates(payload)),
  [Commands.C1933]: () => siegeNews.over.run(),
};
