import { ItemConst } from '../../core/constants/ItemConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { EquipSuitModel } from '../../model/equipment/EquipSuitModel';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import type { Picture, TextField } from '../../toolkit';
import { Cooldown } from './Cooldown';

const isRing = ({ subtype }: ItemCfgRow) => subtype === ItemConst.SUBTYPE_1_12;
/** Items with the same key share a cooldown: special rings of one slot, and other items of one kind. */
const cooldownKeyOf = (row: ItemCfgRow) => (isRing(row) ? row.inventorytype : row.entry);

/** Shades an item cell while its item can't be used, and shows the remaining seconds. */
export class CooldownMask {
  /** The cooldown key of the item that the mask was started for. */
  private cdId = 0;
  private readonly cooldown: Cooldown;

  constructor(shade: Picture, seconds: TextField) {
    this.cooldown = Cooldown.over(shade, seconds, 0);
    this.stop();
  }

  get isCding(): boolean {
    return this.cooldown.isRunning;
  }

  /** Whether the mask is already counting down the cooldown of this item. */
  covers(item: SItem | null | undefined): boolean {
    const row = item?.getLocalInfo;
    return this.isCding && row !== undefined && this.cdId === cooldownKeyOf(row);
  }

  start({ configId }: SItem, row: ItemCfgRow): void {
    this.cdId = cooldownKeyOf(row);
    if (isRing(row)) {
      const rings = EquipSuitModel.ins();
      this.cooldown.start(rings.getCdById(row.inventorytype), rings.getMaxCdTime());
      return;
    }
    const bag = BagModel.ins();
    this.cooldown.start(bag.getItemCdById(configId), bag.getItemCd(configId));
  }

  stop(): void {
    this.cooldown.stop();
  }
}
