import { Hook } from '../../core/Hook';
import { Commands } from '../../net/Commands';
import { type Fields, readFields } from '../../net/fields';
import type { GameByteArray } from '../../net/GameByteArray';

/** A member of the guild that holds the city. */
export const HOLDER =
  'u32:jid i8:sex i8:job str:name i8:rank u32:clothid u32:swordid u32:shieldid u32:- u32:dragonid u32:hatid';

/** Who holds the city, since when, and the next siege. */
export interface SiegeInfo {
  /** When it begins, in server seconds, and how many days the city has been held. */
  wt: number;
  wd: number;
  /** 0 when nobody holds it. */
  guildId: number;
  guildName: string;
  /** The holders' first members, by their rank. */
  arr: Fields<typeof HOLDER>[];
  /** 1 while it is fought. */
  state: number;
}

/** What comes of the siege through the guild's commands. The siege joins in. */
export const siegeNews = {
  info: new Hook<[info: SiegeInfo]>(),
  /** The own score. */
  score: new Hook<[score: number]>(),
  /** Rewards that were taken, a bit for each. */
  rewards: new Hook<[taken: number]>(),
  /** What the gates still stand, by their entries. */
  gates: new Hook<[hp: Map<number, number>]>(),
  over: new Hook(),
};

function readInfo(payload: GameByteArray): SiegeInfo {
  const { wt, wd, guildId, guildName } = readFields(payload, 'u32:wt u16:wd u32:guildId str:guildName');
  const arr = payload.readList(payload.readUint16(), () => readFields(payload, HOLDER));
  arr.sort((a, b) => a.rank - b.rank);
  return { wt, wd, guildId, guildName, arr, state: payload.readUint32() };
}

export const siegeAnswers: Record<number, (payload: GameByteArray) => void> = {
  [Commands.C1928]: (payload) => siegeNews.info.run(readInfo(payload)),
  [Commands.C1929]: (payload) => siegeNews.score.run(payload.readUint32()),
  [Commands.C1930]: (payload) => siegeNews.rewards.run(payload.readUint32()),
  [Commands.C1932]: (payload) => {
    const gates = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readInt32()] as const,
    );
    siegeNews.gates.run(new Map(gates));
  },
  [Commands.C1933]: () => siegeNews.over.run(),
};
