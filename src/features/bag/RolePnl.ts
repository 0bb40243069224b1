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
import type { ItemClick } from '../../toolkit';
import { playerLook, UiFigure } from '../../ui/exhibits/UiFigure';
import { linkToWindow } from '../../ui/linkToWindow';
import type { BagEquipsPnl } from './BagEquipsPnl';
import { equipFlights } from './equipFlights';

/** The page of all equipment. */
const ALL = 99;
const PAGE_HEIGHT = 79;
const PAGE_BORDER = 62;
const OPEN_SOUL_MS = 200;
const MELT_MS = 800;
/** Souls are counted from here. */
const FIRST_SOUL = 9;
/** Modes of the dialog that tells what a page asks for. */
const [NEEDS_TURN, NEEDS_SOULS] = [0, 1];

/** Shows the own figure with all that it wears, page by page, and the souls that full pages melt into. */
export class RolePnl extends UI_RolePnl {
  private _showRongIdx = -1;
  private lasIdx = 0;
  /** The soul whose dialog is open. */
  private sIndex = 0;
  private tabAry: EquipPageRow[] = [];
  private rongAry: { subtype: number }[] = [];
  private isPlayEff = false;
  private currTabIdx = 0;
  private figure!: UiFigure;
  private readonly scope = new Scope(this);

  initPanel(): void {
    this.equips.initEvents();
    this.equips.initEquip();
    linkToWindow(this.m_yaoShuangBtn, GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
    linkToWindow(this.m_teJiieBtn, GConst.WINDOW_MODULE_TEJIE);
    this.m_tabList.itemRenderer = (i, button) => this.showTab(i, button as UI_TabEquipBtn);
    this.m_rongList.itemRenderer = (i, button) => {
      button.grayed = !RongHunModel.ins().isRongByIdx(this.rongAry[i].subtype);
    };
    this.m_tabList.listen('clickItem', this, this.onTabItemClick);
    this.m_rongList.listen<ItemClick>('clickItem', this, ({ index }) => this.onRongClick(index));
    this.upTabAndRong(true);
  }

  /** From now on the panel follows what is worn; a soul may be opened on the way. */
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
    TimerManager.clear(this, this.onMelted);
    this.isPlayEff = false;
    this.sIndex = 0;
  }

  update(select = false): void {
    const { info } = RoleModel.ins();
    if (!info.id) return;
    this.m_name.text = info.name;
    this.figure.show(playerLook(info));
    this.equips.updateDecoration();
    this.upTabAndRong(select);
    this.upRimeRed();
  }

  upRimeRed(): void {
    this.m_yaoShuangBtn.m_isRed.selectedIndex = YaoShuangEquipModel.ins().hasYaoShuangRed() ? 1 : 0;
  }

  /** Opens a soul: the one that was asked for before, unless another is named. */
  onShowEquipRong(index = this._showRongIdx): void {
    this._showRongIdx = -1;
    if (!this.rongAry[index]) return;
    this.m_rongList.scrollTo(index);
    this.onRongClick(index);
  }

  get equips(): BagEquipsPnl {
    return this.m_EquipsPnl as BagEquipsPnl;
  }

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_model);
  }

  // Pages

  private upTabAndRong(select = false): void {
    this.tabAry = RongHunModel.ins().equipTabAry;
    this.rongAry = RongHunModel.ins().rongList;
    this.m_tabList.numItems = this.tabAry.length;
    this.m_tabBg.visible = this.tabAry.length > 0;
    this.m_tabBg.height = PAGE_HEIGHT * this.tabAry.length + PAGE_BORDER;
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

  /** The page that can melt, else the highest that the player's turn allows. */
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

  private onTabItemClick(): void {
    const { index } = this.page;
    const refuse = (text: string, mode: number) => {
      notices.tip(text);
      this.m_tabList.selectedIndex = this.lasIdx;
      featurePopups.open('TurnNoAlert', (alert) => alert.upAlert(index, mode, -1));
    };
    if (index === ALL && !RongHunModel.ins().isActAllRong) {
      refuse(Lang.get('eqiupPage_2'), NEEDS_SOULS);
    } else if (index !== ALL && RoleModel.ins().info.zslevel < index) {
      refuse(Lang.get('eqiupPage_1', index), NEEDS_TURN);
    } else this.showPage();
  }

  private get page(): EquipPageRow {
    return this.tabAry[this.m_tabList.selectedIndex] ?? this.tabAry[0];
  }

  private showPage(): void {
    this.lasIdx = this.m_tabList.selectedIndex;
    this.upRoleTabEquip(this.page.index);
  }

  private upRoleTabEquip(page: number): void {
    this.currTabIdx = page;
    const row = ConfigData.ins().EquipPage[page];
    if (row) this.equips.upInven(row.inventorytypeS, row.inventorytypeE);
    this.equips.updateAllEquip(RongHunModel.ins().getEquipByTabIndex(page));
    this.m_maxGroup.visible = Boolean(row?.wearMax);
    this.m_num.text = `${row?.wearMax ?? 0}`;
  }

  private onPieceChanged(item: unknown): void {
    const { index } = item as SItem;
    const { inventorytypeS: first = 1, inventorytypeE: last = 0 } =
      ConfigData.ins().EquipPage[this.currTabIdx] ?? {};
    if (index >= first && index <= last)
      this.equips.updateAllEquip(RongHunModel.ins().getEquipByTabIndex(this.currTabIdx));
    else if (index >= 22) this.equips.updateOwnEquip(index);
  }

  // Souls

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

  private showRongGuide(): void {
    const soul = this.sIndex > 0 ? 0 : RongHunModel.ins().currRongIdx;
    this.m_c1.selectedIndex = soul > 0 ? 1 : 0;
    if (soul > 0) this.m_guideMc.x = 26 + 50 * Math.max(soul - FIRST_SOUL, 0);
  }

  /** −1 brings the list of lit souls; 0 lights one, and the page's pieces fly into it. */
  private onSoul(result: number): void {
    if (this.isPlayEff) return;
    if (result < 0) this.upTabAndRong();
    if (result !== 0) return;
    this.isPlayEff = true;
    TimerManager.once(MELT_MS, this, this.onMelted);
    const page = RongHunModel.ins().getEquipPageByTabIdx(this.sIndex);
    // Its dialog was closed before the answer came.
    if (this.sIndex === 0 || !page) return;
    this.upRoleTabEquip(page.index);
    const list = this.m_rongList.toStage(0, 0);
    const goal = { x: list.x + 54 * (this.sIndex - FIRST_SOUL) - 10, y: list.y - 10 };
    for (const [position, piece] of RongHunModel.ins().getEquipByTabIndex(page.index).entries()) {
      const cell = piece && this.equips.cellOf(position);
      if (!cell) continue;
      const { x, y } = cell.toStage(0, 0);
      equipFlights.playItemEff(piece.configId, x, y, goal);
      cell.setData(null, cell.invenSolt, BagModel.ID_EQUIP);
    }
  }

  private onMelted(): void {
    this.isPlayEff = false;
    this.upTabAndRong(true);
  }
}
