import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { textLinks } from '../../../core/textLinks';
import { Lang } from '../../../core/texts/Lang';
import { Panel } from '../../../core/windows/Panel';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_DragonSoulPanel } from '../../../gen/ZhuanSheng';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { helpOnClick } from '../../../ui/helpOnClick';
import { requireRoomFor, showRewards } from '../../../ui/rewards';
import { DragonSoulModel, type DragonSoulRow } from './DragonSoulModel';
import { DragonSoulService } from './DragonSoulService';

/** Effect on the button for a gift that can be claimed. */
const DUE_LIGHT = 2;
/** Position of the button that claims a gift, relative to the figure. */
const GIFT_BUTTON = { x: 732, y: 50 };
/** Pixels between two items that fly into the bag. */
const GIFT_STEP = 85;
/** Link to the bosses that a burst makes drop more. */
const BOSSES = 'operate,320,0,5';

/** The page of the dragon soul: its levels with their gifts, and its bursts. */
export class DragonSoulPanel extends Panel(UI_DragonSoulPanel) {
  private rows: readonly DragonSoulRow[] = [];
  /** The level and the claimed gifts for which the panel last selected a tab. */
  private chosenFor = '';
  private figure!: UiFigure;
  private light!: UiEffect;

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_model);
    this.light = new UiEffect(this.m_model, GIFT_BUTTON);
    helpOnClick(this.m_tipsBtn);
    const tabs = this.m_tabList;
    tabs.itemProvider = (i) => `ui://ZhuanSheng/DragTabBtn${i === 0 ? 1 : 2}`;
    tabs.itemRenderer = (i, tab) => {
      tab.title = this.rows[i].tab;
      tab.m_isRed.selectedIndex = DragonSoulModel.ins().isGiftDue(this.rows[i].level) ? 1 : 0;
    };
    tabs.listen('clickItem', this, this.onTabClick);
    this.m_getBtn.onClick(this, this.takeGift);
    this.m_autoBtn.onClick(this, this.setAuto);
    this.m_goBtn.onClick(this, this.goToBosses);
  }

  override onShown(): void {
    this.upDargonPanel();
  }

  override onHide(): void {
    this.chosenFor = '';
    this.figure.clear();
    this.light.clear();
  }

  /**
   * Shows the present state. If the level or the claimed gifts have changed, this also selects the first level whose
   * gift can be claimed, or else the next level.
   */
  upDargonPanel(): void {
    const model = DragonSoulModel.ins();
    this.rows = model.getTabList(model.dragonLv);
    this.m_tabList.numItems = this.rows.length;
    const state = `${model.dragonLv}: ${model.dragFlags}`;
    if (state !== this.chosenFor) {
      this.chosenFor = state;
      this.selectTab();
    }
    this.m_autoBtn.selected = model.isAutoBao;
    this.onTabClick();
    this.setProValue();
  }

  private selectTab(): void {
    const model = DragonSoulModel.ins();
    const tabs = this.m_tabList;
    const withGift = this.rows.findIndex(({ level }) => model.isGiftDue(level));
    const next = this.rows.findIndex(({ level }) => level === model.dragonLv + 1);
    tabs.selectedIndex = [withGift, next].find((index) => index >= 0) ?? this.rows.length - 1;
    tabs.scrollTo(tabs.selectedIndex);
  }

  private get row(): DragonSoulRow | undefined {
    return this.rows[this.m_tabList.selectedIndex];
  }

  /** Shows the selected level. */
  private onTabClick(): void {
    const { row } = this;
    if (!row) return;
    const model = DragonSoulModel.ins();
    const { threshold, baoNum } = model;
    const isTaken = model.dragFlags[row.level - 1];
    this.m_c1.selectedIndex = isTaken ? 1 : 0;
    if (threshold !== undefined) this.m_dragBar.max = threshold;
    this.m_dragBar.value = model.dragonBaoValue;
    this.m_dragBar.m_c1.selectedIndex = baoNum === 0 ? 1 : 0;
    this.m_goBtn.m_isred.selectedIndex = model.isMaxRed() ? 1 : 0;
    this.setGetBtn(model.isGiftDue(row.level));
    showRewards(this.m_goodList, row.awardGift);
    const name = TurnModel.ins().numeral(row.level);
    this.m_tipsTxt.text = Lang.get('DragonSoul_tips1', name);
    this.m_timsTxt.text = Lang.get('DragonSoul_tips2', baoNum);
    this.updateRoleShow(row.modelId);
  }

  /** Enables the button that claims the gift. */
  private setGetBtn(isOn: boolean): void {
    this.m_getBtn.enabled = isOn;
    this.m_getBtn.grayed = !isOn;
    if (isOn) this.light.loop(DUE_LIGHT);
    else this.light.clear();
  }

  /** Shows the player's figure with a dragon; −1 hides the figure. */
  private updateRoleShow(dragon: number): void {
    const { clothtid: cloth, swordid: weapon } = RoleModel.ins().info;
    if (dragon === -1) this.figure.clear();
    else this.figure.show({ cloth, weapon, dragon });
  }

  /** Shows the progress towards the next level. */
  private setProValue(): void {
    const { dragonLv, dragonSoulValue } = DragonSoulModel.ins();
    const need = this.rows.find(({ level }) => level === dragonLv + 1)?.soulUpgrade ?? 0;
    this.m_c2.selectedIndex = need === 0 ? 1 : 0;
    this.m_materBar.max = need || 1;
    this.m_materBar.value = need === 0 ? 1 : dragonSoulValue;
    this.m_materPar.text = `升星进度：${dragonSoulValue}/${need}`;
  }

  private takeGift(): void {
    const { row } = this;
    if (!row || row.level <= 0) return;
    if (!requireRoomFor(row.awardGift)) return;
    if (!DragonSoulService.ins().getDragonReward(row.level)) return;
    const { x, y } = this.m_goodList.toStage(0, 0);
    for (const [i, [item]] of row.awardGift.entries()) notices.flyItem(item, x + i * GIFT_STEP, y);
  }

  private goToBosses(): void {
    textLinks.follow(BOSSES);
    WindowManager.ins().closeWindow(GConst.WINDOW_ZHUANSHENG);
  }

  private setAuto(): void {
    DragonSoulService.ins().sendSetAutoBao(this.m_autoBtn.selected ? 1 : 0);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_DragonSoulPanel.URL]: DragonSoulPanel;
  }
}
