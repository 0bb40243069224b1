import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { UI_RecoverTips, type UI_RecTipsNode } from '../../../gen/Bag';
import { ItemEvent } from '../../../model/item/events';
import { type EquipRecoverRow, RecycleModel } from '../../../model/item/RecycleModel';
import { sumUp } from '../../../model/item/sumUp';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';

/** Height of a row in pixels. */
const ROW = 47;
/** Height of the frame around the list, in pixels. */
const BORDER = 13;
/** Greatest height of the list, in pixels. A longer list scrolls. */
const LONGEST_LIST = 467;

const nameOf = (item: number) => ConfigData.ins().ItemCfg[item]?.name1 ?? '';

/** The rewards for recycling an item, as a text. */
const rewardText = ({ reward }: EquipRecoverRow) =>
  sumUp(reward)
    .map(([item, count]) => `${nameOf(item)}*${count}`)
    .join('');

/** A list of all items in a group. The player chooses which of them are recycled. */
export class BagRecoverTips extends Popup<UI_RecoverTips> {
  /** Greatest height of the pop-up, in pixels. */
  private readonly maxLen = LONGEST_LIST + BORDER;
  private rows: readonly EquipRecoverRow[] = [];

  constructor() {
    super(UI_RecoverTips);
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, node) => this.onListNodeHander(i, node);
    this.refreshList();
  }

  /** Shows the items of a group. */
  onSetList(rows: readonly EquipRecoverRow[]): void {
    this.rows = rows;
    if (this.view) this.refreshList();
  }

  override onHide(): void {
    this.rows = [];
  }

  private refreshList(): void {
    const { m_list } = this.view;
    const length = ROW * this.rows.length;
    const isLong = length >= LONGEST_LIST;
    m_list.height = isLong ? LONGEST_LIST : length;
    m_list.scrollable = isLong;
    m_list.numItems = this.rows.length;
    this.height = isLong ? this.maxLen : length + BORDER;
    this.center(true);
  }

  private onListNodeHander(index: number, node: UI_RecTipsNode): void {
    const row = this.rows[index];
    const { item, bindings } = row;
    node.m_checkBtn.text = nameOf(item) + (bindings === 1 ? '[绑]' : '');
    node.m_checkBtn.selected = RecycleModel.ins().getItemSelected(item, bindings);
    node.m_checkBtn.setClick(this, () => this.onCheckHander(row, node.m_checkBtn.selected));
    node.m_nameTxt.text = rewardText(row);
  }

  /** Chooses an item or removes it from the choice. The group counts as chosen while any of its items is. */
  private onCheckHander({ item, bindings, type }: EquipRecoverRow, isOn: boolean): void {
    const settings = RecycleModel.ins();
    settings.setItemCfg(item, bindings, isOn);
    const hasAny = this.rows.some((row) => settings.getItemSelected(row.item, row.bindings));
    settings.onSetTypeValue(type, isOn || hasAny);
    AssistSettingManager.ins().onSaveRecData();
    this.notify(ItemEvent.ON_RECOVER_SET_UPDATE);
  }
}
