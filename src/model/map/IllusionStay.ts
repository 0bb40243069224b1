import { askToLeave } from '../../core/askToLeave';
import { BaseClass } from '../../core/BaseClass';
import { ConfigData, type Table } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { allBy, firstBy } from '../../core/lookups';
import { clockText } from '../../core/texts/times';

/** A map of the illusion realm. */
interface HitVcoinRow {
  mapId: number;
  /** What opens it. */
  itemId: number;
  text: string;
  preview: readonly number[];
}

declare module '../../core/ConfigData' {
  interface ConfigTables {
    HitVcoin: Table<HitVcoinRow>;
  }
}

/** The player's stay in the illusion realm, whose maps open for a while to whoever has the key. */
export class IllusionStay extends BaseClass {
  /** The second until which the player may stay. */
  endTime = 0;

  isInMultiTreasureTime(): boolean {
    return this.endTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  checkCurMapIsMultiTreasure(): boolean {
    return firstBy(ConfigData.ins().HitVcoin, { mapId: GConst.curSceneId }) !== undefined;
  }

  isInMultiTreasureMap(): boolean {
    return this.isInMultiTreasureTime() && this.checkCurMapIsMultiTreasure();
  }

  isMultiTreasureItem(itemId: number): boolean {
    return allBy(ConfigData.ins().HitVcoin, { itemId }).length > 0;
  }

  /** Asks before the time that is left is lost. @returns what takes the question back. */
  showExitConfirmAlert(leave: () => void): () => void {
    const text = () => {
      const left = Math.max(this.endTime - GConst.MY_LOGIN_INFO.serverTime, 0);
      return `你的幻境时间剩余${clockText(left)}，退出后不会保留，是否确认退出`;
    };
    return askToLeave(text, leave);
  }
}
