import { MyselfEvent } from '../../core/events/MyselfEvent';
import type { ItemCfgRow } from '../../core/ResUrl';
import { Scope } from '../../core/Scope';
import { UI_Component2, type UI_Component3 } from '../../gen/AssistWindow';
import { SettingModel } from '../../model/settings/SettingModel';

/** The kind for equipment. Its list has one row for each required level, not one for each piece. */
export const EQUIPMENT = 1;

/** A small window that lists the items of one kind, with the settings for their drops. */
export class AssistPickRow extends UI_Component2 {
  /** The listed kind; 0 while the window is closed. */
  type = 0;
  private rows: readonly ItemCfgRow[] = [];
  private readonly scope = new Scope(this);

  /** Lists the items of a kind. If they are listed already, closes the window. */
  toggle(type: number): void {
    const isOpen = type === this.type;
    this.close();
    if (!isOpen) this.open(type);
  }

  private open(type: number): void {
    const model = SettingModel.ins();
    this.type = type;
    this.rows = type === EQUIPMENT ? model.getItemSortCfgByTypeAndLv(type) : model.getItemCfgByType(type);
    this.visible = true;
    this.m_frame.title = model.ITEM_PICK_SETTYPE[type];
    this.m_list.numItems = this.rows.length;
    this.m_list.scrollToTop();
    this.scope.on(MyselfEvent.SETTING_PICK_CHANGE_ITEM, this.refresh);
  }

  close(): void {
    this.scope.release();
    this.type = 0;
    this.rows = [];
    this.visible = false;
  }

  protected override onConstruct(): void {
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showItem;
    this.m_frame.m_closeButton.onClick(this, this.close);
  }

  private refresh(): void {
    this.m_list.refresh();
  }

  private showItem(index: number, row: UI_Component3): void {
    const { entry, name1, requiredlevel } = this.rows[index];
    const [showsName, isPicked] = SettingModel.ins().pickSetsItem.get(entry) ?? [1, 1];
    row.m_lbName.text = this.type === EQUIPMENT ? `${requiredlevel}级装备` : name1;
    row.m_btnShowDropSub.selected = showsName === 1;
    row.m_btnShowDropSub.data = entry;
    row.m_btnAutoPickSub.selected = isPicked === 1;
    row.m_btnAutoPickSub.data = entry;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component2.URL]: AssistPickRow;
  }
}
