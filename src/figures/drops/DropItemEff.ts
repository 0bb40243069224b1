/*
 * Picks the glow for a drop's material; the inherited `setInfo` calls `createEff` once the data is
 * stored.
 */
import { GConst } from '../../core/GConst';
import { SettingModel } from '../../model/settings/SettingModel';
import { PoolAnimation } from '../PoolAnimation';
import { DroppedUnit } from './DroppedUnit';

const MATERIAL_EFFECT = 5701;

/** The glow on the ground under materials that can be traded. */
export class DropItemEff extends DroppedUnit {
  override createEff(): void {
    const { itemId = 0, bindTag } = this.info ?? {};
    // Without data `bindTag` is undefined, which isn't 0, so nothing glows.
    const isMaterial = GConst.materialsArr.includes(itemId) && bindTag === 0;
    if (isMaterial && SettingModel.ins().showItemName(itemId)) this.showEff(MATERIAL_EFFECT);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    DropItemEff: DropItemEff;
  }
}

PoolAnimation.register('DropItemEff', DropItemEff);
