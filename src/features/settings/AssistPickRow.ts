import { MyselfEvent } from '../../core/events/MyselfEvent';
import type { ItemCfgRow } from '../../core/ResUrl';
import { Scope } from '../../core/Scope';
import { UI_Component2, type UI_Component3 } from '../../gen/AssistWindow';
import { SettingModel } from '../../model/settings/SettingModel';
import type { UiObject } from '../../toolkit';

/** The kind whose pieces are listed by the level that they require. */
export const LEVEL_EQUIPMENT = 1;

/** The items of one kind. */
export class AssistPickRow extends UI_Component2 {
  /** The kind that shows; 0 while nothing does. */
  type = 0;
  private rows: readonly ItemCfgRow[] = [];
  private readonly scope = new Scope(this);

  /** Shows a kind; the one that shows already is closed. */
  toggle(type: number): void {
    const isShown = type === this.type;
    this.close();
    if (isShown) return;
    const model = SettingModel.ins();
    this.type = type;
    this.rows =
      type === LEVEL_EQUIPMENT ? model.getItemSortCfgByTypeAndLv(type) : model.getItemCfgByType(type);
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

  private showItem(index: number, cell: UiObject): void {
    const row = cell as UI_Component3;
    const { entry, name1, requiredlevel } = this.rows[index];
    const [show, pick] = SettingModel.ins().pickSetsItem.get(entry) ?? [1, 1];
    row.m_lbName.text = this.type === LEVEL_EQUIPMENT ? `${requiredlevel}级装备` : name1;
    row.m_btnShowDropSub.selected = show === 1;
    row.m_btnAutoPickSub.selected = pick === 1;
    row.m_btnShowDropSub.data = row.m_btnAutoPickSub.data = entry;
  }
}
