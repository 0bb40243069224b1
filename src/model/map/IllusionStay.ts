import { askToLeave } from '../../core/askToLeave';
import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { allBy, firstBy } from '../../core/lookups';
import { clockText } from '../../core/texts/times';

/** A map of the illusion realm. */
interface HitVcoinRow {
  mapId: number;
  /** Id of the item that opens the map for a while. */
  itemId: number;
  text: string;
  preview: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    HitVcoin: Table<HitVcoinRow>;
  }
}

/**
 * The player's stay in the illusion realm. An item opens its maps for a while. If the player leaves earlier, he loses
 * the rest of the time.
 */
export class IllusionStay extends BaseClass {
  /** Server second at which the stay ends. */
  endTime = 0;

  /** Whether the player has time left in the illusion realm. He may be on any map. */
  isInMultiTreasureTime(): boolean {
    return this.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** Whether the present map belongs to the illusion realm. */
  checkCurMapIsMultiTreasure(): boolean {
    return firstBy(ConfigData.ins().HitVcoin, { mapId: GConst.curSceneId }) !== undefined;
  }

  isInMultiTreasureMap(): boolean {
    return this.isInMultiTreasureTime() && this.checkCurMapIsMultiTreasure();
  }

  /** Whether an item opens a map of the illusion realm. */
  isMultiTreasureItem(itemId: number): boolean {
    return allBy(ConfigData.ins().HitVcoin, { itemId }).length > 0;
  }

  /**
   * Asks whether the player wants to leave and lose the rest of his time. Returns a function that hides the question.
   */
  showExitConfirmAlert(leave: () => void): () => void {
    const text = () => {
      const left = Math.max(this.endTime - GConst.MY_LOGIN_INFO.serverTime, 0);
      return `你的幻境时间剩余${clockText(left)}，退出后不会保留，是否确认退出`;
    };
    return askToLeave(text, leave);
  }
}
