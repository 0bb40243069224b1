import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { Clock } from '../../engine';
import { EquipSuitModel } from '../../model/equipment/EquipSuitModel';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import type { Picture, TextField } from '../../toolkit';

const isSuitPiece = ({ subtype }: ItemCfgRow) => subtype === ItemConst.SUBTYPE_1_12;
/** Items that wait together: suit pieces by their slot, all others by their kind. */
const groupOf = (row: ItemCfgRow) => (isSuitPiece(row) ? row.inventorytype : row.entry);

/** Shades a cell while its item can't be used, and counts the seconds. */
export class CooldownMask {
  cdTime = 0;
  cdMax = 0;
  cdId = 0;
  readonly dingTime = 20;
  isCding = false;
  private endsAt = 0;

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
    this.stop();
    const isSuit = isSuitPiece(row);
    this.cdTime = isSuit
      ? EquipSuitModel.ins.getCdById(row.inventorytype)
      : BagModel.ins.getItemCdById(item.configId);
    this.cdMax = isSuit ? EquipSuitModel.ins.getMaxCdTime() : BagModel.ins.getItemCd(item.configId);
    if (!(this.cdTime > 0)) return;
    this.endsAt = Clock.now + this.cdTime;
    this.cdId = groupOf(row);
    this.isCding = true;
    this.draw();
    TimerManager.loop(this.dingTime, this, this.tick);
  }

  stop(): void {
    TimerManager.clear(this, this.tick);
    this.isCding = false;
    this.cdTime = this.cdMax = this.cdId = 0;
    this.shade.fillAmount = 0;
    this.seconds.text = '';
    this.seconds.visible = false;
  }

  private tick(): void {
    this.cdTime = Math.round(this.endsAt - Clock.now);
    if (this.cdTime > 0) this.draw();
    else this.stop();
  }

  private draw(): void {
    this.shade.fillAmount = this.cdMax > 0 ? Math.min(this.cdTime / this.cdMax, 1) : 1;
    this.seconds.text = `${Math.ceil(this.cdTime / 1000)}`;
    this.seconds.visible = true;
  }
}
