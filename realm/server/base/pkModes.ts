import type { Appearance } from './records';

/** Attack modes: whom of the other players a player may attack. */
export enum PkMode {
  /** Nobody. */
  Peace = 0,
  All = 1,
  /** Players whose names have one of the colours 1 to 3. */
  Guilty = 2,
  /** Members of other guilds. */
  Guild = 4,
  /** Players of other teams. */
  Team = 5,
  /** The other side in the fight for flags. */
  Sides = 7,
}

type Fighter = Pick<Appearance, 'guildid' | 'groupid' | 'flagteam' | 'color'>;

const differ = (own = 0, other = 0): boolean => own !== other;

/** Whether `own` may attack `other`, by attack mode. In a mode that isn't listed, nobody may be attacked. */
const RULES: Partial<Record<number, (own: Fighter, other: Fighter) => boolean>> = {
  [PkMode.All]: () => true,
  [PkMode.Guilty]: (_own, { color = 0 }) => color >= 1 && color <= 3,
  [PkMode.Guild]: (own, other) => differ(own.guildid, other.guildid),
  [PkMode.Team]: (own, other) => !own.groupid || differ(own.groupid, other.groupid),
  [PkMode.Sides]: (own, other) => differ(own.flagteam, other.flagteam),
};

export const mayAttack = (mode: number, own: Fighter, other: Fighter): boolean =>
  RULES[mode]?.(own, other) ?? false;
