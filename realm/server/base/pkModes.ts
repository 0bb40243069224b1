import type { Appearance } from './records';

/** Whom a player strikes of the other players. */
export enum PkMode {
  Peace = 0,
  All = 1,
  Guilty = 2,
  Guild = 4,
  Team = 5,
  Sides = 7,
}

type Fighter = Pick<Appearance, 'guildid' | 'groupid' | 'flagteam' | 'color'>;

const differ = (own = 0, other = 0): boolean => own !== other;

/** Nobody in those modes that are missing. */
const RIVALS: Partial<Record<number, (own: Fighter, other: Fighter) => boolean>> = {
  [PkMode.All]: () => true,
  [PkMode.Guilty]: (_own, { color = 0 }) => color >= 1 && color <= 3,
  [PkMode.Guild]: (own, other) => differ(own.guildid, other.guildid),
  [PkMode.Team]: (own, other) => !own.groupid || differ(own.groupid, other.groupid),
  [PkMode.Sides]: (own, other) => differ(own.flagteam, other.flagteam),
};

export const mayAttack = (mode: number, own: Fighter, other: Fighter): boolean =>
  RIVALS[mode]?.(own, other) ?? false;
