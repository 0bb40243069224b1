/*
 * Connects two checkbox lists with the stored settings for taking equipment apart. Adding the page
 * attaches the click handlers and fills both lists; removing it detaches the same handlers. Each
 * click writes its row index and tick to `DecomposeSettings`, but only a click in the first list
 * also saves at once.
 */
import { UI_FurnaceDecomposeSubItem_1, type UI_SettingCheck } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import type { ItemClick } from '../../../toolkit';
import { type Choices, fillChoices } from './settingRows';

/**
 * Filling the list and storing a click share this `tab` and `sub`, so both address the same
 * choices. Ticking the row at index 2 stores `true` under tab 2, sub 1, index 2.
 */
const QUALITIES: Choices = { tab: 2, sub: 1, count: 4, part: 2 };
const REINCARNATIONS: Choices = { tab: 2, sub: 2, count: 12, part: 2 };

/**
 * The settings in which the player chooses the equipment that is taken apart automatically, by quality and by
 * reincarnation level.
 */
export class DecomposeEquipSetList extends UI_FurnaceDecomposeSubItem_1 {
  onAdd(): void {
    this.m_list_0.listen('clickItem', this, this.onTargetSelect0);
    this.m_list_1.listen('clickItem', this, this.onTargetSelect1);
    fillChoices(this.m_list_0, QUALITIES);
    fillChoices(this.m_list_1, REINCARNATIONS);
  }

  onRemove(): void {
    this.m_list_0.unlisten('clickItem', this, this.onTargetSelect0);
    this.m_list_1.unlisten('clickItem', this, this.onTargetSelect1);
  }

  private onTargetSelect0({ index, item }: ItemClick<UI_SettingCheck>): void {
    const model = DecomposeSettings.ins();
    model.setAutoDecompose(QUALITIES.tab, QUALITIES.sub, index, item.selected);
    // Comes after `setAutoDecompose`, so that the setting passed on is read after the new tick is
    // stored.
    FurnaceService.ins().saveTakingApart(model.decomposeSetting);
  }

  /** Remembers the chosen reincarnation levels. They are saved when the window closes. */
  private onTargetSelect1({ index, item }: ItemClick<UI_SettingCheck>): void {
    const { tab, sub } = REINCARNATIONS;
    DecomposeSettings.ins().setAutoDecompose(tab, sub, index, item.selected);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FurnaceDecomposeSubItem_1.URL]: DecomposeEquipSetList;
  }
}
