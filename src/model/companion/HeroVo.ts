import type { HeroInfoRow } from './heroTables';

/** A companion of the player. */
export class HeroVo {
  readonly id: number;
  readonly quit: number;
  readonly quit2: number;
  readonly sign: number;
  readonly sort: number;
  skillId = 0;
  zhanli = 0;
  star = 0;
  /** All companions share level and experience. */
  exp = 0;
  /** Star of its card; −1 until that is activated. */
  cardStar = -1;
  /** Slot of the formation; 0 for those who stay at home. */
  zhen = 0;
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
