import { ConfigData } from '../../../core/ConfigData';
import { GameEvent } from '../../../core/events/GameEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { YaoShuangSuitEvent } from '../../../core/events/YaoShuangSuitEvent';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { RimeglowEquipBinder, UI_RimeglowEquip } from '../../../gen/RimeglowEquip';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../../model/item/BagModel';
import { itemOf } from '../../../model/item/SItem';
import type { ItemBigGrid } from '../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { SuitWindow, UPGRADE } from '../suits/SuitWindow';
import { BrandedPage } from './BrandedPage';

const { startIdx, start4Idx } = YaoShuangEquipModel;
/** Id of the effect on a piece that the player has just made. */
const MADE = 82;
/**
 * The reincarnation levels that the window suggests. The first row whose `belowGrade` is above the grade of the
 * player's suit counts.
 */
const GOALS = [
  { belowGrade: 6, reincarnation: 4 },
  { belowGrade: 8, reincarnation: 5 },
];

/** The window of the player's branded pieces: a suit of six, and four more pieces. */
export class RimeglowEquipView extends SuitWindow<UI_RimeglowEquip> {
  private page!: BrandedPage;
  private made!: UiEffect;

  constructor() {
    super(UI_RimeglowEquip);
    RimeglowEquipBinder.bindAll();
  }

  override InitUI(): void {
    this.page = new BrandedPage(this.view, (cell) => this.onCell(cell));
    this.made = new UiEffect(this.view);
    this.view.m_btnUp.onClick(this, this.openReincarnation);
  }

  override onShown(): void {
    super.onShown();
    const { scope } = this;
    scope.on(YaoShuangSuitEvent.MADE, this.onMade);
    scope.on(MyselfEvent.MONEY_CHANGE, this.onCheckYaoShuangRed);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.checkUpBtn);
    scope.on(TaskEvent.TASK_UPDATE, this.checkUpBtn);
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.checkUpBtn);
    TaskGuideManager.ins().openWinNextGuild(GConst.WINDOW_MODULE_YAOSHUANG_EQUIP);
  }

  /** The cell that a guide points at: the first empty slot of the suit. */
  yaoshuangEquipBtn(): ItemBigGrid | undefined {
    if (!this.view) return undefined;
    const suit = this.page.cells.slice(0, start4Idx - startIdx);
    return suit.find(({ info }) => !info) ?? suit[0];
  }

  protected override fill(): void {
    this.page.show(this.worn, (slot) => slot >= start4Idx && !YaoShuangEquipModel.ins().isOpen4(slot));
    this.onCheckYaoShuangRed();
    this.checkUpBtn();
  }

  protected override cellOf(slot: number): ItemBigGrid | undefined {
    return this.page.cells[slot - startIdx];
  }

  /** Shows a red dot on the slot for which the player should make a piece now. */
  private onCheckYaoShuangRed(): void {
    const ready = YaoShuangEquipModel.ins().findReady();
    for (const cell of this.page.cells) cell.m_redIcon.visible = cell.invenSolt === ready;
  }

  /** Suggests the next reincarnation level that allows better pieces. Page 0 suggests nothing. */
  private checkUpBtn(): void {
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_ZHUANSHENG);
    const goal = GOALS.findIndex(({ belowGrade }) => this.page.tier < belowGrade);
    this.view.m_c2.selectedIndex = isOpen ? goal + 1 : 0;
  }

  /** Shows the suggested reincarnation level. */
  private openReincarnation(): void {
    const zhuan = GOALS[this.view.m_c2.selectedIndex - 1]?.reincarnation ?? 0;
    ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG, { zhuan });
  }

  /** Shows the tip of the piece in a slot. If the slot is empty, shows the first piece that can be made for it. */
  private onCell({ invenSolt: slot, info: piece }: ItemBigGrid): void {
    const model = YaoShuangEquipModel.ins();
    if (slot >= start4Idx && !model.isOpen4(slot, true)) return;
    if (piece) {
      TipManager.ins().showPopItemTip(piece, -1, false, false, true, true);
      return;
    }
    const firstPiece = model.firstOf(slot);
    if (firstPiece === 0) return;
    const offered = itemOf(firstPiece);
    offered.containerId = BagModel.ID_PACK;
    TipManager.ins().showPopItemTip(offered, -1, false, false, false, true);
  }

  /** Plays an effect on the piece that the player has just made. He wears it at once. */
  private onMade(itemId: number): void {
    const cell = this.cellOf(ConfigData.ins().ItemCfg[itemId]?.inventorytype ?? 0);
    if (!cell) return;
    const { x, y } = this.view.toLocal(cell.toStage(0, 0));
    this.made.play(MADE, { x: x + 69, y: y + 40 });
    this.fill();
    cell.showGridEff(UPGRADE);
  }
}
