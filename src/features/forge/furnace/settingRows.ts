import { ConfigData } from '../../../core/ConfigData';
import type { UI_SettingCheck } from '../../../gen/Furnace';
import { DecomposeSettings } from '../../../model/equipment/DecomposeSettings';
import type { List } from '../../../toolkit';

/** A list of checkboxes in the settings. */
export interface Choices {
  /** The tab of the settings. */
  tab: number;
  /** The number of the list on its tab. */
  sub: number;
  /** The number of checkboxes. */
  count: number;
  /** Which part of a row's name the checkbox shows. The parts are separated by commas. By default it shows all. */
  part?: number;
}

/** Shows a checkbox, ticked if the player has chosen it. */
export function showChoice({ tab, sub, part }: Choices, index: number, box: UI_SettingCheck): void {
  const model = DecomposeSettings.ins();
  const row = ConfigData.ins().SetEquip[model.getSetEquipKeyWithIndex(tab, sub, index)];
  box.visible = row !== undefined;
  if (!row) return;
  const text = part === undefined ? row.name : row.name.split(',')[part];
  box.text = text ?? '';
  box.m_title.color = row.color;
  box.selected = model.getAutoDecompose(tab, sub, index);
}

/** Fills a list with its checkboxes. */
export function fillChoices(list: List<UI_SettingCheck>, choices: Choices): void {
  list.itemRenderer = (i, box) => showChoice(choices, i, box);
  list.numItems = choices.count;
}
