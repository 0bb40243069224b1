import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { EquipSuitModel } from '../../model/equipment/EquipSuitModel';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import type { Picture, TextField } from '../../toolkit';
import { Cooldown } from './Cooldown';

const isSuitPiece = ({ subtype }: ItemCfgRow) => subtype === ItemConst.SUBTYPE_1_12;
/** Items that wait together: suit pieces by their slot, all others by their kind. */
const groupOf = (row: ItemCfgRow) => (isSuitPiece(row) ? row.inventorytype : row.entry);

/** Shades a cell while its item can't be used, and counts the seconds. */
export class CooldownMask {
  private cdId = 0;
  private readonly cooldown: Cooldown;

  constructor(shade: Picture, seconds: TextField) {
    this.cooldown = Cooldown.over(shade, seconds, 0);
    this.stop();
  }

  get isCding(): boolean {
    return this.cooldown.isRunning;
  }

  /** The item belongs to those that wait already. */
  covers(item: SItem | null | undefined): boolean {
    const row = item?.getLocalInfo;
    return this.isCding && row !== undefined && this.cdId === groupOf(row);
  }

  start({ configId }: SItem, row: ItemCfgRow): void {
    const [suits, bag] = [EquipSuitModel.ins(), BagModel.ins()];
    this.cdId = groupOf(row);
    if (isSuitPiece(row)) this.cooldown.start(suits.getCdById(row.inventorytype), suits.getMaxCdTime());
    else this.cooldown.start(bag.getItemCdById(configId), bag.getItemCd(configId));
  }

  stop(): void {
    this.cooldown.stop();
  }
}
