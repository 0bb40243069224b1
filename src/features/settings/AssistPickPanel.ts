import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { type UI_Component1, UI_PickView } from '../../gen/AssistWindow';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import type { Button, UiObject } from '../../toolkit';
import { type AssistPickRow, LEVEL_EQUIPMENT } from './AssistPickRow';
import { clicked, saveSettings, showSettings } from './controls';

/** Which drops show their names and are picked up by themselves, by kind and one by one. */
export class AssistPickPanel extends Panel(UI_PickView) {
  private readonly types = Object.keys(SettingModel.ins().ITEM_PICK_SETTYPE).map(Number);
  /** The kind whose row was clicked last; 0 for none. */
  private current = 0;

  private get items(): AssistPickRow {
    return this.m_subView as AssistPickRow;
  }

  /** What a click does, by the name of the control. */
  private readonly actions: Record<string, (control: Button) => void> = {
    btnShowDrop: (box) => this.saveType(box, true),
    btnAutoPick: (box) => this.saveType(box, false),
    lbLook: ({ data }) => this.items.toggle(Number(data)),
    btnShowDropSub: (box) => this.saveItem(box, true),
    btnAutoPickSub: (box) => this.saveItem(box, false),
  };

  override onShown(): void {
    showSettings(this);
    for (const type of this.types) this.sumUp(type);
    this.m_list.numItems = this.types.length;
    this.scope.on(MyselfEvent.SETTING_PICK_CHANGE_ITEM, this.onPickChange);
    this.scope.on(MyselfEvent.SETTING_PICK_CHANGE_TYPE, this.onPickChange);
  }

  override onHide(): void {
    this.scope.release();
    saveSettings(this);
    this.current = 0;
    this.items.close();
  }

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showType;
    this.onClick(this, this.onAnyClick);
  }

  private showType(index: number, cell: UiObject): void {
    const row = cell as UI_Component1;
    const type = this.types[index];
    const [show, pick] = SettingModel.ins().pickSetsType.get(type) ?? [0, 0];
    row.m_lbName.text = SettingModel.ins().ITEM_PICK_SETTYPE[type];
    row.m_btnShowDrop.selected = show === 1;
    row.m_btnAutoPick.selected = pick === 1;
    const hasItems = SettingModel.ins().getItemCfgByType(type).length > 0;
    for (const control of [row.m_btnShowDrop, row.m_btnAutoPick, row.m_lbLook]) {
      control.data = type;
      control.enabled = hasItems;
    }
  }

  /** Whether anything of a kind shows, and whether anything is picked up. */
  private sumUp(type: number): void {
    const model = SettingModel.ins();
    const pairs = model.getItemCfgByType(type).map(({ entry }) => model.pickSetsItem.get(entry) ?? [1, 1]);
    const [show, pick] = [0, 1].map((i) => (pairs.some((pair) => pair[i] === 1) ? 1 : 0));
    if (show || pick) model.pickSetsType.set(type, [show, pick]);
    else model.pickSetsType.delete(type);
  }

  private onAnyClick(info: PointerInfo): void {
    const { items } = this;
    const shown = items.type;
    const control = clicked(info, this, ({ name }) => name in this.actions);
    if (control) this.actions[control.name](control as Button);
    const isBeside = !clicked(info, this, (part) => part === items);
    // The click that opened another kind leaves it open.
    if (isBeside && items.type === shown) items.close();
  }

  private saveType(box: Button, isShow: boolean): void {
    this.current = Number(box.data);
    AssistSettingManager.ins().savePickByType(this.current, box.selected, isShow);
  }

  private saveItem({ data, selected }: Button, isShow: boolean): void {
    const model = SettingModel.ins();
    const id = Number(data);
    if (this.items.type !== LEVEL_EQUIPMENT) {
      AssistSettingManager.ins().savePickByItem(id, selected, isShow);
      return;
    }
    // Its row stands for all pieces of that level.
    const level = model.getItemCfgByType(LEVEL_EQUIPMENT).find(({ entry }) => entry === id)?.requiredlevel;
    const same = model.getItemSortCfgByTypeAndSameLv(LEVEL_EQUIPMENT, level ?? 0);
    AssistSettingManager.ins().savePickByItemArr(
      same.map(({ entry }) => entry),
      selected,
      isShow,
    );
  }

  private onPickChange(): void {
    const type = this.items.type || this.current;
    if (!type) return;
    this.sumUp(type);
    this.m_list.refresh();
  }
}
