import { UI_FurnaceDecomposeSubItem_0, type UI_SettingCheck } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import type { ItemClick } from '../../../toolkit';
import { type Choices, fillChoices } from './settingRows';

const CARDS: Choices = { tab: 1, sub: 1, count: 7, part: 2 };

/** The settings in which the player chooses the cards that are taken apart automatically. */
export class DecomposeCardSetList extends UI_FurnaceDecomposeSubItem_0 {
  onAdd(): void {
    this.m_list_0.listen('clickItem', this, this.onItemSelect0);
    fillChoices(this.m_list_0, CARDS);
  }

  onRemove(): void {
    this.m_list_0.unlisten('clickItem', this, this.onItemSelect0);
  }

  /** Remembers the player's choice. It is saved when the window closes. */
  private onItemSelect0({ index, item }: ItemClick<UI_SettingCheck>): void {
    DecomposeSettings.ins().setAutoDecompose(CARDS.tab, CARDS.sub, index, item.selected);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FurnaceDecomposeSubItem_0.URL]: DecomposeCardSetList;
  }
}
