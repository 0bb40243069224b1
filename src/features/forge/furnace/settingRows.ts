import { ConfigData } from '../../../core/ConfigData';
import type { UI_SettingCheck } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import type { List } from '../../../toolkit';

/** A list of choices: its tab, what is compared, and how many there are. */
export interface Choices {
  tab: number;
  sub: number;
  count: number;
  /** Which part of a row's name is shown; the whole name without one. */
  part?: number;
}

/** Shows a choice, ticked when the player has made it. */
export function showChoice({ tab, sub, part }: Choices, index: number, box: UI_SettingCheck): void {
  const model = DecomposeSettings.ins();
  const row = ConfigData.ins().SetEquip[model.getSetEquipKeyWithIndex(tab, sub, index)];
  box.visible = row !== undefined;
  if (!row) return;
  box.text = (part === undefined ? row.name : row.name.split(',')[part]) ?? '';
  box.m_title.color = row.color;
  box.selected = model.getAutoDecompose(tab, sub, index);
}

export function fillChoices(list: List, choices: Choices): void {
  list.itemRenderer = (i, box) => showChoice(choices, i, box as UI_SettingCheck);
  list.numItems = choices.count;
}
