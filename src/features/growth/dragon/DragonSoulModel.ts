import { BaseClass } from '../../../core/BaseClass';
import { bitsOf } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { BagModel } from '../../../model/item/BagModel';
import type { Reward, SItem } from '../../../model/item/SItem';

/** A level of the dragon soul. */
export interface DragonSoulRow {
  level: number;
  /** 0 if the level is listed only when the player is close to it. */
  preview: number;
  /** Title of the tab. */
  tab: string;
  /** Soul value that the player needs for this level. */
  soulUpgrade: number;
  /** Energy that each burst needs: the first number is for the first burst. */
  soulBurst: readonly number[];
  awardGift: readonly Reward[];
  /** Model of the dragon that the player's figure wears; −1 for none. */
  modelId: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    DragonSoul: Table<DragonSoulRow>;
  }
}

/** Number of gifts that the server keeps in one integer, one bit each. */
const FLAGS = 32;
/** How many of the next levels are always listed. */
const AHEAD = 2;
/** Row of `CommonParams` with the items that make a burst a super burst. */
const SUPER_ITEMS = 114;

/**
 * The dragon soul. It has levels, each with a gift. Besides, it gathers energy for bursts, in which a boss drops more
 * than usual.
 */
export class DragonSoulModel extends BaseClass {
  dragonLv = 0;
  /** Whether the gift of each level was claimed. The gift of level 1 is at index 0. */
  dragFlags = bitsOf(0, FLAGS);
  /** Progress towards the next level. */
  dragonSoulValue = 0;
  /** Energy that the player has collected for the next burst, in which a boss drops more than usual. */
  dragonBaoValue = 0;
  /** Number of bursts that are left. */
  baoNum = 0;
  /** Number of bursts that have happened. */
  myDaBaoNum = 0;
  /** Whether automatic bursts are switched on. */
  isAutoBao = false;
  /** Number of super bursts; `undefined` until the server sends it. */
  SuperbaoNum: number | undefined;
  /** Rewards of super bursts; `undefined` until the server sends them. */
  dabaoItemAry: SItem[] | undefined;
  /** Items that make a burst a super burst. */
  dabaoPopAry: readonly number[] = [];

  /** The levels that the window lists when the dragon soul has this level. */
  getTabList(level = 0): DragonSoulRow[] {
    return Object.values(ConfigData.ins().DragonSoul)
      .filter((row) => row.level !== 0 && (row.preview !== 0 || row.level <= level + AHEAD))
      .sort((a, b) => a.level - b.level);
  }

  getDragonCfg(level: number): DragonSoulRow | undefined {
    return ConfigData.ins().DragonSoul[level];
  }

  /** Energy that the next burst needs. `undefined` if the table has no row for the present level. */
  get threshold(): number | undefined {
    const bursts = this.getDragonCfg(this.dragonLv)?.soulBurst;
    return bursts?.[Math.min(Math.max(this.myDaBaoNum, 0), bursts.length - 1)];
  }

  /** Whether the next burst is ready. */
  isMaxRed(): boolean {
    const { threshold } = this;
    return threshold !== undefined && this.baoNum !== 0 && this.dragonBaoValue >= threshold;
  }

  /** Whether the player can claim the gift of a level. */
  isGiftDue(level: number): boolean {
    return level <= this.dragonLv && this.dragFlags[level - 1] === false;
  }

  hasRed(): boolean {
    return this.isMaxRed() || this.dragFlags.some((_taken, i) => this.isGiftDue(i + 1));
  }

  /** The name of the next burst. */
  getBaoStr(): string {
    if (this.dabaoPopAry.length === 0)
      this.dabaoPopAry = ConfigData.ins().CommonParams[SUPER_ITEMS]?.Params ?? [];
    const isSuper = this.dabaoPopAry.some((item) => BagModel.ins().getItemCount(item) > 0);
    return isSuper ? '超级大爆' : '钻石大爆';
  }
}
