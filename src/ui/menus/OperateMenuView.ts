/*
 * Shows a list of menu entries and passes the key of the clicked one to `PopMenuManager`. Entries
 * and position may arrive before the view exists: the setters store them, and `InitUI` applies
 * both through `fill`. The action concerns whatever was last given to the manager, so the opener
 * must call its `setdata` or `showMenu` first.
 */
import { GConst } from '../../core/GConst';
import { BaseView } from '../../core/windows/BaseView';
import { UI_OperateView } from '../../gen/OtherRole';
import type { ItemClick } from '../../toolkit';
import type { MenuEntry } from './menuKeys';
import { PopMenuManager } from './PopMenuManager';

const ROW_HEIGHT = 50;

/** A menu of large buttons for another player. The window that opens it sets its position and its entries. */
export class OperateMenuView extends BaseView<UI_OperateView> {
  private entries: readonly MenuEntry[] = [];
  private menuPosition = { x: 0, y: 0 };

  constructor() {
    super(UI_OperateView);
    this.name = GConst.POPKEY;
  }

  override get isBeingRead(): boolean {
    return true;
  }

  override InitUI(): void {
    const { view } = this;
    this.fillStage();
    view.m_btnlist.itemRenderer = (i, button) => {
      button.text = this.entries[i].label;
    };
    view.m_btnlist.listen('clickItem', this, this.onEntryClick);
    view.onClick(this, this.hideImmediately);
    this.fill();
  }

  setPos(x: number, y: number): void {
    // Stored even when the view exists, because `fill` places the group again from it whenever the
    // entries change.
    this.menuPosition = { x, y };
    if (this.view) this.view.m_gruop.setXY(x, y);
  }

  onSetList(entries: readonly MenuEntry[]): void {
    this.entries = entries;
    if (this.view) this.fill();
  }

  override onResize(): void {
    this.fillStage();
  }

  private onEntryClick({ index }: ItemClick): void {
    PopMenuManager.ins().onMenuHander(this.entries[index].data);
    this.hideImmediately();
  }

  private fill(): void {
    const { m_btnlist, m_gruop } = this.view;
    m_btnlist.numItems = this.entries.length;
    // Three entries give 150 pixels, and none give 0.
    m_btnlist.height = ROW_HEIGHT * this.entries.length;
    m_gruop.setXY(this.menuPosition.x, this.menuPosition.y);
  }
}
