import { ConfigData } from '../../../core/ConfigData';
import { Popup } from '../../../core/windows/Popup';
import { UI_RecoverTips, type UI_RecTipsNode } from '../../../gen/Bag';
import { ItemEvent } from '../../../model/item/events';
import { type EquipRecoverRow, RecycleModel } from '../../../model/item/RecycleModel';
import { sumUp } from '../../../model/item/sumUp';
import { AssistSettingManager } from '../../../model/settings/AssistSettingManager';

const ROW = 47;
const BORDER = 13;
const LONGEST_LIST = 467;

const nameOf = (item: number) => ConfigData.ins().ItemCfg[item]?.name1 ?? '';

/** What recycling an item brings, in words. */
const rewardText = ({ reward }: EquipRecoverRow) =>
  sumUp(reward)
    .map(([item, count]) => `${nameOf(item)}*${count}`)
    .join('');

/** Lets the player choose item by item what of a kind is recycled. */
export class BagRecoverTips extends Popup<UI_RecoverTips> {
  private readonly maxLen = LONGEST_LIST + BORDER;
  private rows: readonly EquipRecoverRow[] = [];

  constructor() {
    super(UI_RecoverTips);
  }

  override InitUI(): void {
    this.view.m_list.itemRenderer = (i, node) => this.onListNodeHander(i, node as UI_RecTipsNode);
    this.refreshList();
  }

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

  /** A kind counts as ticked for as long as something in it is. */
  private onCheckHander({ item, bindings, type }: EquipRecoverRow, isOn: boolean): void {
    const settings = RecycleModel.ins();
    settings.setItemCfg(item, bindings, isOn);
    const isSome = this.rows.some((row) => settings.getItemSelected(row.item, row.bindings));
    settings.onSetTypeValue(type, isOn || isSome);
    AssistSettingManager.ins().onSaveRecData();
    this.notify(ItemEvent.ON_RECOVER_SET_UPDATE);
  }
}
