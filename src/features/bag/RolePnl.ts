import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { featurePopups } from '../../core/windows/featurePopups';
import { UI_RolePnl, type UI_TabEquipBtn } from '../../gen/Bag';
import type { EquipPageRow } from '../../model/equipment/RongHunModel';
import { RongHunModel } from '../../model/equipment/RongHunModel';
import { YaoShuangEquipModel } from '../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../model/item/BagModel';
import type { SItem } from '../../model/item/SItem';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { playerLook, UiFigure } from '../../ui/exhibits/UiFigure';
import { linkToWindow } from '../../ui/linkToWindow';
import { equipFlights } from './equipFlights';

/** Index of the page with all equipment. */
const ALL = 99;
/** The first slot of the decorations, which are shown on every page. */
const FIRST_DECORATION = 22;
/** Height of a tab in the list of pages. */
const TAB_HEIGHT = 79;
/** Height of the list's background without any tab. */
const TAB_LIST_BORDER = 62;
/** Milliseconds before the panel shows the soul for which the window was opened. */
const OPEN_SOUL_MS = 200;
/** How long the pieces of a page fly into their soul. */
const FUSION_MS = 800;
/** Number of the first soul (a fused page of equipment) in the list. The numbers of the others follow without gaps. */
const FIRST_SOUL = 9;
/** Distance between two souls in the list. */
const SOUL_WIDTH = 54;
/** Position of the arrow over the first soul, and its distance to the next one. */
const ARROW = { x: 26, step: 50 };
/** What `TurnNoAlert` says about a page: a higher reincarnation level is needed, or more souls. */
const Needs = { reincarnation: 0, souls: 1 } as const;
/** Value of the event `UP_SOUL_EQUIP` when a page was fused. */
const FUSED = 0;

/**
 * The panel with the player's figure and his equipment, in pages. When a page is full, the player can fuse its pieces
 * into a soul.
 */
export class RolePnl extends UI_RolePnl {
  /** Index of the soul whose window opens after the next update; 0 or −1 for none. */
  private _showRongIdx = -1;
  /** Index of the tab that the player saw last. */
  private lasIdx = 0;
  /** Number of the soul whose window is open; 0 for none. */
  private sIndex = 0;
  private tabAry: EquipPageRow[] = [];
  private rongAry: { subtype: number }[] = [];
  /** Whether pieces are flying into their soul. */
  private isPlayEff = false;
  /** Index of the shown page. */
  private currTabIdx = 0;
  private figure!: UiFigure;
  private readonly scope = new Scope(this);

  initPanel(): void {
    this.m_EquipsPnl.initEvents();
    this.m_EquipsPnl.initEquip();
    linkToWindow(this.m_yaoShuangBtn, GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
    linkToWindow(this.m_teJiieBtn, GConst.WINDOW_MODULE_TEJIE);
    this.m_tabList.itemRenderer = (i, button) => this.showTab(i, button);
    this.m_rongList.itemRenderer = (i, button) => {
      button.grayed = !RongHunModel.ins().isRongByIdx(this.rongAry[i].subtype);
    };
    this.m_tabList.listen('clickItem', this, this.onTabItemClick);
    this.m_rongList.listen('clickItem', this, ({ index }) => this.onRongClick(index));
    this.upTabAndRong(true);
  }

  /**
   * Starts to follow changes of the equipment. `soul` is the index of a soul whose window opens soon; 0 or −1 for none.
   */
  addEvents(soul = -1): void {
    this._showRongIdx = soul;
    const { scope } = this;
    scope.release();
    scope.on(MyDetailService.UPDATE_ROLE_ONE_EQUIP, this.onPieceChanged);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.update);
    scope.on(GameEvent.UP_TAB_ROLE, this.upTabAndRong);
    scope.on(GameEvent.UP_SOUL_EQUIP, this.onSoul);
    scope.on(GameEvent.EQUIP_SOULT_CLOSE, this.onSoulClosed);
    this.upRimeRed();
  }

  removeEvents(): void {
    this.scope.release();
    TimerManager.clear(this, this.onShowEquipRong);
    TimerManager.clear(this, this.onFused);
    this.isPlayEff = false;
    this.sIndex = 0;
  }

  /** Shows the player's present look and equipment. With `select`, the panel also turns to the most important page. */
  update(select = false): void {
    const { info } = RoleModel.ins();
    if (!info.id) return;
    this.m_name.text = info.name;
    this.figure.show(playerLook(info));
    this.m_EquipsPnl.updateDecoration();
    this.upTabAndRong(select);
    this.upRimeRed();
  }

  upRimeRed(): void {
    this.m_yaoShuangBtn.m_isRed.selectedIndex = YaoShuangEquipModel.ins().hasYaoShuangRed() ? 1 : 0;
  }

  /** Opens the window of a soul. Without an index, it is the soul that `addEvents` was called with. */
  onShowEquipRong(index = this._showRongIdx): void {
    this._showRongIdx = -1;
    if (!this.rongAry[index]) return;
    this.m_rongList.scrollTo(index);
    this.onRongClick(index);
  }

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_model);
  }

  /** Updates the list of pages, the list of souls, and the shown page. */
  private upTabAndRong(select = false): void {
    this.tabAry = RongHunModel.ins().equipTabAry;
    this.rongAry = RongHunModel.ins().rongList;
    this.m_tabList.numItems = this.tabAry.length;
    this.m_tabBg.visible = this.tabAry.length > 0;
    this.m_tabBg.height = TAB_HEIGHT * this.tabAry.length + TAB_LIST_BORDER;
    this.m_rongList.numItems = this.rongAry.length;
    if (this.tabAry.length > 0) {
      if (select || this.m_tabList.selectedIndex < 0) this.m_tabList.selectedIndex = this.findPage();
      this.showPage();
    } else {
      this.upRoleTabEquip(ALL);
    }
    this.showRongGuide();
    if (this._showRongIdx > 0) TimerManager.once(OPEN_SOUL_MS, this, this.onShowEquipRong);
  }

  /** Index of the page that can be fused or, if there is none, of the highest page that the player can use. */
  private findPage(): number {
    const soul = RongHunModel.ins().currRongIdx;
    const { zslevel } = RoleModel.ins().info;
    const page = soul
      ? this.tabAry.findIndex(({ subType }) => subType === soul)
      : this.tabAry.findLastIndex(({ index }) => index !== ALL && index <= zslevel);
    return Math.max(page, 0);
  }

  private showTab(i: number, button: UI_TabEquipBtn): void {
    const { index, tabName } = this.tabAry[i];
    button.text = tabName;
    button.m_icon1.url = `ui://Bag/tab_bb${index}_1`;
    button.m_icon2.url = `ui://Bag/tab_bb${index}_2`;
    button.m_line.visible = i < this.tabAry.length - 1;
  }

  /** Shows the page of the clicked tab, or says what the player still needs for it. */
  private onTabItemClick(): void {
    const { index } = this.page;
    if (index === ALL) {
      if (RongHunModel.ins().isActAllRong) this.showPage();
      else this.refusePage(Lang.get('eqiupPage_2'), Needs.souls);
    } else if (RoleModel.ins().info.zslevel < index) {
      this.refusePage(Lang.get('eqiupPage_1', index), Needs.reincarnation);
    } else {
      this.showPage();
    }
  }

  /** Returns to the last tab, and shows what is missing. `needs` is a value of `Needs`. */
  private refusePage(text: string, needs: number): void {
    const { index } = this.page;
    notices.tip(text);
    this.m_tabList.selectedIndex = this.lasIdx;
    featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(index, needs, -1));
  }

  /** The page of the selected tab. */
  private get page(): EquipPageRow {
    return this.tabAry[this.m_tabList.selectedIndex] ?? this.tabAry[0];
  }

  private showPage(): void {
    this.lasIdx = this.m_tabList.selectedIndex;
    this.upRoleTabEquip(this.page.index);
  }

  /** Shows the pieces of a page, and how many of them the player can wear if there is a limit. */
  private upRoleTabEquip(page: number): void {
    this.currTabIdx = page;
    const row = ConfigData.ins().EquipPage[page];
    if (row) this.m_EquipsPnl.upInven(row.inventorytypeS, row.inventorytypeE);
    this.m_EquipsPnl.updateAllEquip(RongHunModel.ins().getEquipByTabIndex(page));
    this.m_maxGroup.visible = Boolean(row?.wearMax);
    this.m_num.text = `${row?.wearMax ?? 0}`;
  }

  /** Updates the shown page if the player has put on or taken off one of its pieces. */
  private onPieceChanged(item: unknown): void {
    const slot = (item as SItem).index;
    const page = ConfigData.ins().EquipPage[this.currTabIdx];
    const isOnPage = page !== undefined && slot >= page.inventorytypeS && slot <= page.inventorytypeE;
    if (isOnPage) this.m_EquipsPnl.updateAllEquip(RongHunModel.ins().getEquipByTabIndex(this.currTabIdx));
    else if (slot >= FIRST_DECORATION) this.m_EquipsPnl.updateOwnEquip(slot);
  }

  /** Opens the window of a soul. */
  private onRongClick(index: number): void {
    const { subtype } = this.rongAry[index];
    this.sIndex = subtype;
    this.m_c1.selectedIndex = 0;
    Observer.ins().notify(GameEvent.SHOW_SOUL_ALERT, [subtype]);
  }

  private onSoulClosed(): void {
    this.sIndex = 0;
    this.showRongGuide();
  }

  /** Shows an arrow over the soul whose page can be fused, unless the window of a soul is open. */
  private showRongGuide(): void {
    const soul = this.sIndex > 0 ? 0 : RongHunModel.ins().currRongIdx;
    this.m_c1.selectedIndex = soul > 0 ? 1 : 0;
    if (soul > 0) this.m_guideMc.x = ARROW.x + ARROW.step * Math.max(soul - FIRST_SOUL, 0);
  }

  /** Updates the panel after the list of fused pages has arrived (`result` below 0) or a page was fused (0). */
  private onSoul(result: number): void {
    if (this.isPlayEff) return;
    if (result < 0) this.upTabAndRong();
    if (result !== FUSED) return;
    this.isPlayEff = true;
    TimerManager.once(FUSION_MS, this, this.onFused);
    this.flyIntoSoul();
  }

  /** Lets the pieces of the fused page fly into the soul whose window is open. */
  private flyIntoSoul(): void {
    const souls = RongHunModel.ins();
    const page = souls.getEquipPageByTabIdx(this.sIndex);
    // The player may have closed the window before the answer arrived.
    if (this.sIndex === 0 || !page) return;
    this.upRoleTabEquip(page.index);
    const list = this.m_rongList.toStage(0, 0);
    const goal = { x: list.x + SOUL_WIDTH * (this.sIndex - FIRST_SOUL) - 10, y: list.y - 10 };
    for (const [position, piece] of souls.getEquipByTabIndex(page.index).entries()) {
      const cell = piece && this.m_EquipsPnl.cellOf(position);
      if (!cell) continue;
      const { x, y } = cell.toStage(0, 0);
      equipFlights.playItemEff(piece.configId, x, y, goal);
      cell.setData(null, cell.invenSolt, BagModel.ID_EQUIP);
    }
  }

  private onFused(): void {
    this.isPlayEff = false;
    this.upTabAndRong(true);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_RolePnl.URL]: RolePnl;
  }
}
