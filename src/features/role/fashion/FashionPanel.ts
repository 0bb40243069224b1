import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { daysAndClockText } from '../../../core/texts/times';
import { type UI_cloth, UI_FashionView } from '../../../gen/Role';
import { type Fashion, FashionModel, FashionState } from '../../../model/role/FashionModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { TipManager } from '../../../ui/tips/TipManager';
import { FashionService } from './FashionService';
import { fillAttributes } from './fillAttributes';
import { TotalAttrView } from './TotalAttrView';

const { TYPE_1: CLOTH, TYPE_2: WEAPON, TYPE_3: TITLE, TYPE_4: DRAGON } = FashionModel;
/** Value of `show` for fashions that aren't listed until the player can activate them. */
const HIDDEN_WHILE_LOCKED = 1;
/** Value of `resourceType` for titles with an animation. */
const ANIMATED = 1;
const SECOND_MS = 1000;
/** Vertical position of an animated title above the figure. */
const TITLE_Y = -290;

/**
 * Key for sorting the list, the highest first: fashions that the player can activate, then the worn one, those that he
 * has, and the locked ones.
 */
const sortKeyOf = ({ state, index, id }: Fashion): number =>
  1_000_000 * (10 - state) + 1_000 * (200 - index) + (200 - id);

/**
 * Lists the fashions of one kind. The chosen one is shown on the player's figure, with its attributes and its price.
 */
export class FashionPanel extends UI_FashionView {
  /** The kind: one of the `TYPE_…` constants of `FashionModel`. */
  private type = CLOTH;
  private rows: Fashion[] = [];
  /** Id of the chosen fashion; 0 for none. */
  private selected = 0;
  private figure!: UiFigure;
  private title!: UiEffect;
  private total: TotalAttrView | null = null;

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_model);
    this.title = new UiEffect(this.m_model, { y: TITLE_Y });
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showRow;
    this.m_list.listen('clickItem', this, ({ index }) => this.select(index));
    this.m_activiteBtn.onClick(this, this.activate);
    this.m_wearBtn.onClick(this, this.wear);
    this.m_totalAttrBtn.onClick(this, this.toggleTotal);
  }

  onShow(): void {
    TimerManager.loop(SECOND_MS, this, this.updateTimes);
  }

  onHide(): void {
    TimerManager.clear(this, this.updateTimes);
    this.figure.clear();
    this.title.clear();
  }

  /** Shows another kind. `tab` is the number of its tab, from 0. */
  changeType(tab: number): void {
    this.type = tab + 1;
    this.selected = 0;
    this.updateList();
  }

  selectFashion(id: number): void {
    const index = this.rows.findIndex((row) => row.id === id);
    if (index >= 0) this.select(index);
  }

  /**
   * Shows the list again. The chosen fashion stays chosen; without one, the worn fashion or the first one is chosen.
   */
  updateList(): void {
    const model = FashionModel.ins();
    const isListed = ({ state, show }: Fashion) =>
      this.type === DRAGON || state !== FashionState.locked || show !== HIDDEN_WHILE_LOCKED;
    this.rows = model
      .refreshStates(this.type)
      .filter(isListed)
      .sort((a, b) => sortKeyOf(b) - sortKeyOf(a));
    this.m_list.numItems = this.rows.length;
    const chosen = this.rows.findIndex(({ id }) => id === this.selected);
    const worn = this.rows.findIndex(({ state }) => state === FashionState.worn);
    this.select(chosen >= 0 ? chosen : Math.max(worn, 0));
    model.checkRed();
  }

  private get current(): Fashion | undefined {
    return this.rows.find(({ id }) => id === this.selected);
  }

  private showRow(index: number, row: UI_cloth): void {
    const { id, name, state } = this.rows[index];
    row.m_c1.selectedIndex = state;
    row.icon = ResUrl.getFashionUrl(`fashion_${id}`);
    row.title = name;
    const end = FashionModel.ins().gethasFashVo(id)?.expirttime ?? 0;
    const left = end - GConst.MY_LOGIN_INFO.serverTime;
    row.m_time.text = end > 0 && left > 0 ? daysAndClockText(left) : '';
  }

  /** Runs every second: shows how long the player's fashions last, if any of them expires. */
  private updateTimes(): void {
    if (this.rows.some(({ id }) => FashionModel.ins().gethasFashVo(id)?.expirttime)) this.m_list.refresh();
  }

  /** Opens or closes the window with the attributes of all fashions. */
  private toggleTotal(): void {
    this.total ??= new TotalAttrView();
    this.total.toggleStatus();
  }

  private select(index: number): void {
    const row = this.rows[index];
    this.selected = row?.id ?? 0;
    if (!row) return;
    this.m_list.selectedIndex = index;
    this.m_list.scrollTo(index);
    this.m_costctrl.selectedIndex = isOwned(row) ? 1 : 0;
    const cost = this.m_activiteCost;
    cost.setData(row.itemId, row.itemNum);
    this.m_activiteBtn.grayed = !cost.hasEnough;
    this.m_s0.text = `${row.battle}`;
    this.m_fashionName.text = row.name;
    this.m_img.url = row.showWords ? ResUrl.getUiImageUrl(`art_words_${row.showWords}`, 'fashion') : '';
    this.m_wearBtn.title = row.state === FashionState.worn ? '卸下' : '穿戴';
    fillAttributes(this.m_baseAttrList, row);
    this.showFigure(row);
    this.showTitle(row);
  }

  private showFigure({ type, avatar: look }: Fashion): void {
    const { info } = RoleModel.ins();
    this.figure.show({
      cloth: type === CLOTH ? look : info.clothtid,
      weapon: type === WEAPON ? look : info.swordid,
      dragon: type === DRAGON ? look : 0,
    });
  }

  /** Shows a title above the figure, as an animation or as a picture. For other kinds, removes the last title. */
  private showTitle({ type, avatar: look, resourceType }: Fashion): void {
    const isTitle = type === TITLE;
    const isAnimated = isTitle && resourceType === ANIMATED;
    this.m_titleIcon.url = isTitle && !isAnimated ? ResUrl.getTitleImg(look) : '';
    if (isAnimated) this.title.loop(look, {}, MovieUIType.Title);
    else this.title.clear();
  }

  /** Asks the server to activate the chosen fashion, or says why that isn't possible. */
  private activate(): void {
    const row = this.current;
    if (!row || isOwned(row)) return;
    const isPermanent = row.limit_time <= 0;
    if (FashionModel.ins().hasFashion(row.id) && isPermanent) notices.tip('该时装已激活，重复时装可用于交易');
    else if (!this.m_activiteCost.hasEnough) TipManager.ins().showObtainAlert(row.itemId);
    else FashionService.ins().activate(row.id);
  }

  /** Puts the chosen fashion on, or takes it off. */
  private wear(): void {
    const row = this.current;
    if (!row) return;
    if (isOwned(row)) FashionService.ins().wear(row.id);
    else notices.tip('请先激活时装');
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FashionView.URL]: FashionPanel;
  }
}

/** Whether the player has activated a fashion. */
const isOwned = ({ state }: Fashion): boolean => state === FashionState.worn || state === FashionState.owned;
