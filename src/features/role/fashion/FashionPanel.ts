import { GConst } from '../../../core/GConst';
import { MovieUIType } from '../../../core/kinds';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { daysAndClockText } from '../../../core/texts/times';
import { type UI_cloth, UI_FashionView } from '../../../gen/Role';
import { type Fashion, FashionModel, FashionState } from '../../../model/role/FashionModel';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemClick, UiObject } from '../../../toolkit';
import type { ItemCostGrid } from '../../../ui/cells/ItemCostGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { TipManager } from '../../../ui/tips/TipManager';
import { FashionService } from './FashionService';
import { fillAttributes } from './fillAttributes';
import { TotalAttrView } from './TotalAttrView';

const { TYPE_1: CLOTH, TYPE_2: WEAPON, TYPE_3: TITLE, TYPE_4: DRAGON } = FashionModel;
const HIDDEN_WHILE_LOCKED = 1;
const MOVING = 1;
const SECOND_MS = 1000;
const TITLE_Y = -290;

/** Those that can be gained come first, then the worn one, the owned and the locked ones. */
const rankOf = ({ state, index, id }: Fashion): number =>
  1_000_000 * (10 - state) + 1_000 * (200 - index) + (200 - id);

/** The fashions of one kind, the figure in the chosen one, and what it gives and takes. */
export class FashionPanel extends UI_FashionView {
  private type = CLOTH;
  private rows: Fashion[] = [];
  private selected = 0;
  private figure!: UiFigure;
  private title!: UiEffect;
  private total: TotalAttrView | null = null;

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_model);
    this.title = new UiEffect(this.m_model, { y: TITLE_Y });
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showRow;
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.select(index));
    this.m_activiteBtn.onClick(this, this.gain);
    this.m_wearBtn.onClick(this, this.wear);
    this.m_totalAttrBtn.onClick(this, () => {
      this.total ??= new TotalAttrView();
      this.total.toggleStatus();
    });
  }

  /** Counts down what ends. */
  onShow(): void {
    TimerManager.loop(SECOND_MS, this, this.countDown);
  }

  onHide(): void {
    TimerManager.clear(this, this.countDown);
    this.figure.clear();
    this.title.clear();
  }

  changeType(tab: number): void {
    this.type = tab + 1;
    this.selected = 0;
    this.updateList();
  }

  selectFashion(id: number): void {
    const at = this.rows.findIndex((row) => row.id === id);
    if (at >= 0) this.select(at);
  }

  updateList(): void {
    const model = FashionModel.ins();
    const isShown = ({ state, show }: Fashion) =>
      this.type === DRAGON || state !== FashionState.locked || show !== HIDDEN_WHILE_LOCKED;
    this.rows = model
      .refreshStates(this.type)
      .filter(isShown)
      .sort((a, b) => rankOf(b) - rankOf(a));
    this.m_list.numItems = this.rows.length;
    const kept = this.rows.findIndex(({ id }) => id === this.selected);
    const worn = this.rows.findIndex(({ state }) => state === FashionState.worn);
    this.select(kept >= 0 ? kept : Math.max(worn, 0));
    model.checkRed();
  }

  private get current(): Fashion | undefined {
    return this.rows.find(({ id }) => id === this.selected);
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_cloth;
    const { id, name, state } = this.rows[index];
    row.m_c1.selectedIndex = state;
    row.icon = ResUrl.getFashionUrl(`fashion_${id}`);
    row.title = name;
    const end = FashionModel.ins().gethasFashVo(id)?.expirttime ?? 0;
    const left = end - GConst.MY_LOGIN_INFO.serverTime;
    row.m_time.text = end > 0 && left > 0 ? daysAndClockText(left) : '';
  }

  private countDown(): void {
    if (this.rows.some(({ id }) => FashionModel.ins().gethasFashVo(id)?.expirttime)) this.m_list.refresh();
  }

  // The chosen fashion

  private select(index: number): void {
    const row = this.rows[index];
    this.selected = row?.id ?? 0;
    if (!row) return;
    this.m_list.selectedIndex = index;
    this.m_list.scrollTo(index);
    const isGained = row.state === FashionState.worn || row.state === FashionState.owned;
    this.m_costctrl.selectedIndex = isGained ? 1 : 0;
    const cost = this.m_activiteCost as ItemCostGrid;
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

  private showTitle({ type, avatar: look, resourceType }: Fashion): void {
    const moves = type === TITLE && resourceType === MOVING;
    this.m_titleIcon.url = type === TITLE && !moves ? ResUrl.getTitleImg(look) : '';
    if (moves) this.title.loop(look, {}, MovieUIType.Title);
    else this.title.clear();
  }

  private gain(): void {
    const { current: row } = this;
    if (!row || (row.state !== FashionState.ready && row.state !== FashionState.locked)) return;
    if (FashionModel.ins().hasFashion(row.id) && row.limit_time <= 0)
      notices.tip('该时装已激活，重复时装可用于交易');
    else if (!(this.m_activiteCost as ItemCostGrid).hasEnough) TipManager.ins().showObtainAlert(row.itemId);
    else FashionService.ins().gain(row.id);
  }

  private wear(): void {
    const { current: row } = this;
    if (!row) return;
    if (row.state === FashionState.locked || row.state === FashionState.ready) notices.tip('请先激活时装');
    else FashionService.ins().wear(row.id);
  }
}
