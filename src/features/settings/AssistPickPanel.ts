import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { type UI_Component1, UI_PickView } from '../../gen/AssistWindow';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import type { Button } from '../../toolkit';
import { type AssistPickRow, EQUIPMENT } from './AssistPickRow';
import { findClicked, saveSettings, showSettings } from './controls';

/**
 * The page with the settings for drops: which names are shown on the ground, and what is picked up automatically. The
 * player decides for a whole kind of items, or for single items in a small window.
 */
export class AssistPickPanel extends Panel(UI_PickView) {
  /** The kinds of items. */
  private readonly types = Object.keys(SettingModel.ins().ITEM_PICK_SETTYPE).map(Number);
  /** The kind whose setting was changed last; 0 for none. */
  private changedType = 0;

  /** The window with the items of one kind. */
  private get itemWindow(): AssistPickRow {
    return this.m_subView;
  }

  /** What a click on a control does, by the control's name in the layout. */
  private readonly actions: Record<string, (control: Button) => void> = {
    btnShowDrop: (box) => this.saveType(box, { isShow: true }),
    btnAutoPick: (box) => this.saveType(box, { isShow: false }),
    lbLook: ({ data }) => this.itemWindow.toggle(Number(data)),
    btnShowDropSub: (box) => this.saveItem(box, { isShow: true }),
    btnAutoPickSub: (box) => this.saveItem(box, { isShow: false }),
  };

  override onShown(): void {
    showSettings(this);
    for (const type of this.types) updateType(type);
    this.m_list.numItems = this.types.length;
    this.scope.on(MyselfEvent.SETTING_PICK_CHANGE_ITEM, this.onPickChange);
    this.scope.on(MyselfEvent.SETTING_PICK_CHANGE_TYPE, this.onPickChange);
  }

  override onHide(): void {
    this.scope.release();
    saveSettings(this);
    this.changedType = 0;
    this.itemWindow.close();
  }

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showType;
    this.onClick(this, this.onAnyClick);
  }

  private showType(index: number, row: UI_Component1): void {
    const model = SettingModel.ins();
    const type = this.types[index];
    const [showsNames, isPicked] = model.pickSetsType.get(type) ?? [0, 0];
    row.m_lbName.text = model.ITEM_PICK_SETTYPE[type];
    row.m_btnShowDrop.selected = showsNames === 1;
    row.m_btnAutoPick.selected = isPicked === 1;
    const hasItems = model.getItemCfgByType(type).length > 0;
    for (const control of [row.m_btnShowDrop, row.m_btnAutoPick, row.m_lbLook]) {
      control.data = type;
      control.enabled = hasItems;
    }
  }

  /** Runs the action of the clicked control. A click beside the window of items closes it. */
  private onAnyClick(info: PointerInfo): void {
    const { itemWindow } = this;
    const typeBefore = itemWindow.type;
    const control = findClicked(info, this, ({ name }) => name in this.actions);
    if (control) this.actions[control.name](control as Button);
    const isBeside = !findClicked(info, this, (part) => part === itemWindow);
    // If this click has just opened the window, or has changed its kind, the window stays open.
    const hasChanged = itemWindow.type !== typeBefore;
    if (isBeside && !hasChanged) itemWindow.close();
  }

  /**
   * Saves a setting for a whole kind of items. `isShow` means whether their names are shown on the ground; otherwise it
   * is whether they are picked up.
   */
  private saveType(box: Button, { isShow }: { isShow: boolean }): void {
    this.changedType = Number(box.data);
    AssistSettingManager.ins().savePickByType(this.changedType, box.selected, isShow);
  }

  /** Saves a setting for one item, or for all equipment with the same required level. */
  private saveItem({ data, selected }: Button, { isShow }: { isShow: boolean }): void {
    const itemId = Number(data);
    const manager = AssistSettingManager.ins();
    if (this.itemWindow.type === EQUIPMENT) manager.savePickByItemArr(piecesLike(itemId), selected, isShow);
    else manager.savePickByItem(itemId, selected, isShow);
  }

  private onPickChange(): void {
    const type = this.itemWindow.type || this.changedType;
    if (!type) return;
    updateType(type);
    this.m_list.refresh();
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_PickView.URL]: AssistPickPanel;
  }
}

/**
 * Updates the settings of a kind from those of its items: whether any name is shown on the ground, and whether any item
 * is picked up.
 */
function updateType(type: number): void {
  const model = SettingModel.ins();
  const settings = model.getItemCfgByType(type).map(({ entry }) => model.pickSetsItem.get(entry) ?? [1, 1]);
  const showsNames = settings.some(([show]) => show === 1);
  const isPicked = settings.some(([, pick]) => pick === 1);
  if (showsNames || isPicked) model.pickSetsType.set(type, [showsNames ? 1 : 0, isPicked ? 1 : 0]);
  else model.pickSetsType.delete(type);
}

/** Ids of all pieces of equipment that require the same level as this one. */
function piecesLike(itemId: number): number[] {
  const model = SettingModel.ins();
  const piece = model.getItemCfgByType(EQUIPMENT).find(({ entry }) => entry === itemId);
  const pieces = model.getItemSortCfgByTypeAndSameLv(EQUIPMENT, piece?.requiredlevel ?? 0);
  return pieces.map(({ entry }) => entry);
}
