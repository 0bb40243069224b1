import type { HeroInfoRow } from './heroTables';

/** A companion of the player. */
export class HeroVo {
  readonly id: number;
  readonly quit: number;
  /** Number of the group in which lists show the companion. A higher group is better. */
  readonly quit2: number;
  /** Kind of the companion, from 1 to 3. */
  readonly sign: number;
  readonly sort: number;
  skillId = 0;
  /** Combat power: how much stronger the companion makes the player. */
  zhanli = 0;
  star = 0;
  /** Experience in the present level. All companions have the same level and experience. */
  exp = 0;
  /** Star of the companion's card; −1 until the card is activated. */
  cardStar = -1;
  /** Slot of the formation; 0 for a companion outside it. */
  zhen = 0;
  /** Type of the slot in which the companion is: a `type` of `HeroPositionRow`. */
  zhenType = 0;

  constructor(
    row: HeroInfoRow,
    public level: number,
  ) {
    this.id = row.index;
    this.quit = row.quality;
    this.quit2 = row.quality2;
    this.sign = row.signs;
    this.sort = row.order;
  }
}
