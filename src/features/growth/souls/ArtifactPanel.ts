/*
 * Shows one of three artifacts with its level, experience and the price of its next level, and
 * asks the server to raise it. Choosing a page sets the artifact's id and redraws everything from
 * the model; the panel changes no level itself. A raise goes out through the service, which asks
 * for all levels again when the server accepts it, and the events that follow redraw the page and
 * start the celebration.
 */
import { ItemConst } from '../../../core/constants/ItemConst';
import { ArtifactEvent } from '../../../core/events/ArtifactEvent';
import { MovieUIType } from '../../../core/kinds';
import { Panel } from '../../../core/windows/Panel';
import { type UI_ArterNode, UI_ArtifactView } from '../../../gen/Grow';
import type { Cost } from '../../../model/item/cost';
import { BagEvent } from '../../../model/item/events';
import { itemOf } from '../../../model/item/SItem';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { canPay, showNeed } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { ARTIFACT_STATE, ArtifactModel, type ArtifactRow, costsOf } from './ArtifactModel';
import { ArtifactService } from './ArtifactService';
import { askedPlace } from './openData';
import { Upgrade } from './Upgrade';

/** Colours of the price in gold: enough, and too little. */
const GOLD_COLORS = ['#00FF00', '#FF0000'] as const;

/** The page on which the player unlocks three artifacts and raises their levels. */
export class ArtifactPanel extends Panel(UI_ArtifactView) {
  /** The chosen artifact; 0 before the player has chosen one. */
  private seleId = 0;
  /** Items that the next level costs. */
  private mateAry: readonly Cost[] = [];
  private effMov!: UiEffect;
  private upgrade!: Upgrade;

  protected override onConstruct(): void {
    this.effMov = new UiEffect(this.m_model);
    this.upgrade = new Upgrade(this);
    this.m_icon2.setData(itemOf(ItemConst.JIN_BI));
    this.m_materList.itemRenderer = (i, cell) => this.showMaterial(i, cell);
    this.m_activationBtn.onClick(this, this.onUpBtn);
    this.m_c2.listen('change', this, this.choose);
  }

  override onShown(data?: unknown): void {
    const { scope } = this;
    scope.on(ArtifactEvent.ARTIFACT_DATA_REFRESH, this.redraw);
    scope.on(ArtifactEvent.ARTIFACT_LEVEL_UPDATE, () => this.upgrade.celebrate());
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.redraw);
    scope.on(BagEvent.BAG_DATA_UPDATE, this.onBag);
    // The requested page may already be selected, and then there is no change to listen for. That
    // is why `choose` is also called directly.
    this.m_c2.selectedIndex = askedPlace(data);
    this.choose();
    // The request comes after the listeners are set, so that the answer redraws the page. Until
    // then it shows what the model knows, with level 0 for an unknown artifact.
    ArtifactService.ins().askForLevels();
  }

  override onHide(): void {
    this.effMov.clear();
    this.upgrade.stop();
  }

  /**
   * A change in the bag affects amounts and red dots but not levels, so the list of materials
   * stays valid and no full redraw is needed.
   */
  private onBag(): void {
    this.m_materList.refresh();
    this.showMarks();
  }

  /** The next level of the chosen artifact; `undefined` if there is none. */
  private get next(): ArtifactRow | undefined {
    // Read afresh each time, so it follows the level in the model. At level 0 it is the row of
    // level 1, whose price unlocks the artifact.
    return ArtifactModel.ins().getConfig(this.seleId, ArtifactModel.ins().getLvById(this.seleId) + 1);
  }

  private choose(): void {
    // Pages count from 0 and ids from 1: page 2 is artifact 3.
    this.seleId = this.m_c2.selectedIndex + 1;
    if (this.isShown) this.redraw();
  }

  private redraw(): void {
    const { seleId, next } = this;
    const model = ArtifactModel.ins();
    const level = model.getLvById(seleId);
    const now = model.getConfig(seleId, level);
    // Name, figure and needed experience come from the next level. At level 3 the label says 3,
    // but the rest is from row 4. At the highest level the current row takes over.
    const row = next ?? now;
    this.showMarks();
    this.m_c1.selectedIndex = model.getState(seleId);
    this.showFigure(model.getModeRes(seleId, row?.level ?? 0));
    if (!row) return;
    const exp = model.getExpById(seleId);
    this.m_pbVal.max = row.exp;
    this.m_pbVal.value = exp;
    this.m_txtBossnum.text = `${exp}/${row.exp}`;
    this.m_nameLab.text = row.artifactName;
    this.m_lvLab.text = `${level}级`;
    // This must be set before `numItems`, because the list fills its cells through `showMaterial`,
    // which reads this array. At the highest level it is empty.
    this.mateAry = next?.costItem1 ?? [];
    this.m_materList.numItems = this.mateAry.length;
    const gold = next?.goldCost ?? 0;
    this.m_icon2.visible = gold > 0;
    this.m_tcost1.visible = gold > 0;
    showNeed(this.m_tcost1, [ItemConst.JIN_BI, gold], { needOnly: true, colors: GOLD_COLORS });
    this.upgrade.showAttributes(now, next);
  }

  /** Shows the artifact. Until the player has unlocked it, it is grey and doesn't move. */
  private showFigure(effect: number): void {
    const isLocked = ArtifactModel.ins().getState(this.seleId) === ARTIFACT_STATE.UN_ACT;
    this.m_model.grayed = isLocked;
    if (effect === 0) this.effMov.clear();
    else if (isLocked) this.effMov.showFirstFrame(effect, {}, MovieUIType.Showa);
    else this.effMov.loop(effect, {}, MovieUIType.Showa);
  }

  private showMaterial(index: number, cell: UI_ArterNode): void {
    const cost = this.mateAry[index];
    cell.m_c1.selectedIndex = this.m_c2.selectedIndex > 0 ? 1 : 0;
    cell.m_item.setData(itemOf(cost[0]));
    showNeed(cell.m_numTxt, cost);
    showNeed(cell.m_numTxt1, cost);
  }

  /** Updates the red dots. */
  private showMarks(): void {
    const model = ArtifactModel.ins();
    this.upgrade.showMarks((id) => model.canRaise(id), model.canRaise(this.seleId));
  }

  private onUpBtn(): void {
    const { seleId, next } = this;
    // Asking with `true` tells the player why the artifact is still closed. At the highest level a
    // click does nothing.
    if (!ArtifactModel.ins().isOpen(seleId, true) || !next) return;
    if (canPay(costsOf(next))) ArtifactService.ins().raise(seleId);
  }
}

/**
 * This affects types only. `GrowBinderEx` binds the class at run time.
 */
declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_ArtifactView.URL]: ArtifactPanel;
  }
}
