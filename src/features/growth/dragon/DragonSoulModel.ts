import { BaseClass } from '../../../core/BaseClass';
import { bitsOf } from '../../../core/bits';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { BagModel } from '../../../model/item/BagModel';
import type { Reward, SItem } from '../../../model/item/SItem';

export interface DragonSoulRow {
  level: number;
  /** Any number but 0 has it listed from the start. */
  preview: number;
  tab: string;
  /** Soul value that it takes to reach the level. */
  soulUpgrade: number;
  /** Energy that each burst takes, one after the other. */
  soulBurst: readonly number[];
  awardGift: readonly Reward[];
  /** The dragon beside the player. */
  modelId: number;
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    DragonSoul: Table<DragonSoulRow>;
  }
}

const FLAGS = 32;
/** Levels ahead that are listed. */
const AHEAD = 2;
/** Row of `CommonParams` with the items that make a burst a super burst. */
const SUPER_ITEMS = 114;

/** The dragon soul: its levels with their gifts, and the bursts that bring more loot. */
export class DragonSoulModel extends BaseClass {
  dragonLv = 0;
  /** The gift of level k has been taken, at k − 1. */
  dragFlags = bitsOf(0, FLAGS);
  dragonSoulValue = 0;
  dragonBaoValue = 0;
  /** Bursts that are left, and those made. */
  baoNum = 0;
  myDaBaoNum = 0;
  isAutoBao = false;
  SuperbaoNum: number | undefined;
  dabaoItemAry: SItem[] | undefined;
  dabaoPopAry: readonly number[] = [];

  /** The levels that a player of this level sees. */
  getTabList(level = 0): DragonSoulRow[] {
    return Object.values(ConfigData.ins().DragonSoul)
      .filter((row) => row.level !== 0 && (row.preview !== 0 || row.level <= level + AHEAD))
      .sort((a, b) => a.level - b.level);
  }

  getDragonCfg(level: number): DragonSoulRow | undefined {
    return ConfigData.ins().DragonSoul[level];
  }

  /** Energy that the next burst takes; none without a row for the level. */
  get threshold(): number | undefined {
    const bursts = this.getDragonCfg(this.dragonLv)?.soulBurst;
    return bursts?.[Math.min(Math.max(this.myDaBaoNum, 0), bursts.length - 1)];
  }

  /** A burst is ready. */
  isMaxRed(): boolean {
    const { threshold } = this;
    return threshold !== undefined && this.baoNum !== 0 && this.dragonBaoValue >= threshold;
  }

  isGiftDue(level: number): boolean {
    return level <= this.dragonLv && this.dragFlags[level - 1] === false;
  }

  hasRed(): boolean {
    return this.isMaxRed() || this.dragFlags.some((_taken, i) => this.isGiftDue(i + 1));
  }

  getBaoStr(): string {
    if (this.dabaoPopAry.length === 0)
      this.dabaoPopAry = ConfigData.ins().CommonParams[SUPER_ITEMS]?.Params ?? [];
    const isSuper = this.dabaoPopAry.some((item) => BagModel.ins().getItemCount(item) > 0);
    return isSuper ? '超级大爆' : '钻石大爆';
  }
}
