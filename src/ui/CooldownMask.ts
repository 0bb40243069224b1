/*
 * Runs the countdown over an item cell. start() reads the remaining and the full time, from the
 * forge for suit pieces and from the bag for other items, and a timer then lowers the remaining
 * time and redraws until stop() resets everything. Masks share the static flag isPlayingCd, which
 * a running suit piece sets.
 */
import { ItemConst } from '../core/constants/ItemConst';
import type { ItemCfgRow } from '../core/ResUrl';
import { TimerManager } from '../core/TimerManager';
import { BagModel } from '../model/item/BagModel';
import type { SItem } from '../model/item/SItem';
import { neighbours } from '../model/neighbours';
import type { Picture, TextField } from '../toolkit';

const isSuitPiece = ({ subtype }: ItemCfgRow) => subtype === ItemConst.SUBTYPE_1_12;
/** Items that wait together: suit pieces by their slot, all others by their kind. */
const groupOf = (row: ItemCfgRow) => (isSuitPiece(row) ? row.inventorytype : row.entry);

/** Shades a cell while its item can't be used, and counts the seconds. */
export class CooldownMask {
  /** A piece of the special set waits. */
  static isPlayingCd = false;

  cdTime = 0;
  cdMax = 0;
  cdId = 0;
  /**
   * Milliseconds between two ticks, and also the amount that a tick takes off cdTime.
   */
  readonly dingTime = 20;
  isCding = false;
  private isSuit = false;

  constructor(
    private readonly shade: Picture,
    private readonly seconds: TextField,
  ) {
    this.stop();
  }

  /** The item belongs to those that wait already. */
  covers(item: SItem | null | undefined): boolean {
    const row = item?.getLocalInfo;
    return this.isCding && row !== undefined && this.cdId === groupOf(row);
  }

  start(item: SItem, row: ItemCfgRow): void {
    // Ends an earlier countdown first, while isSuit still describes the old item; otherwise the
    // shared flag could stay set.
    this.stop();
    const { forge } = neighbours;
    this.isSuit = isSuitPiece(row);
    this.cdTime = this.isSuit
      ? forge.getCdById(row.inventorytype)
      : BagModel.ins.getItemCdById(item.configId);
    this.cdMax = this.isSuit ? forge.getMaxCdTime() : BagModel.ins.getItemCd(item.configId);
    // Written as a negation so that NaN ends here too, not just zero and negative times.
    if (!(this.cdTime > 0)) {
      this.stop();
      return;
    }
    this.cdId = groupOf(row);
    this.isCding = true;
    if (this.isSuit) CooldownMask.isPlayingCd = true;
    this.draw();
    TimerManager.loop(this.dingTime, this, this.tick);
  }

  stop(): void {
    TimerManager.clear(this, this.tick);
    // Must come before isSuit is reset, because a mask without a suit piece leaves the shared flag
    // alone.
    if (this.isSuit) CooldownMask.isPlayingCd = false;
    this.isCding = this.isSuit = false;
    this.cdTime = this.cdMax = this.cdId = 0;
    this.shade.fillAmount = 0;
    this.seconds.text = '';
    this.seconds.visible = false;
  }

  private tick(): void {
    this.cdTime -= this.dingTime;
    if (this.cdTime > 0) this.draw();
    else this.stop();
  }

  private draw(): void {
    // Without a known full time the cell is shaded completely. With 3000 of 12000 ms left, a
    // quarter is shaded.
    this.shade.fillAmount = this.cdMax > 0 ? Math.min(this.cdTime / this.cdMax, 1) : 1;
    // Rounds up, so 2001 ms shows 3 and the last second shows 1 rather than 0.
    this.seconds.text = `${Math.ceil(this.cdTime / 1000)}`;
    this.seconds.visible = true;
  }
}
