import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import type { PointerInfo } from '../../../engine';
import { CardBinder, UI_CardMainView, UI_CardSubItem, type UI_CardTypeItem } from '../../../gen/Card';
import { BagEvent } from '../../../model/item/events';
import { CardModel, type CardRow, cardOf, setOf } from '../../../model/role/CardModel';
import { isCurTaskArrow } from '../../../model/task/firstFinds';
import { M2666Server } from '../../../net/M2666Server';
import { type ItemClick, Packages, type UiObject } from '../../../toolkit';
import { canPay } from '../../../ui/costs';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { helpOnClick } from '../../../ui/helpOnClick';
import { MsgTipManager } from '../../messages/MsgTipManager';
import { CardEvent } from './CardEvent';
import { CardService } from './CardService';
import { CardSubItem, cardPicture } from './CardSubItem';
import { showSetValues } from './cardTexts';

const State = { worn: 0, active: 1, closed: 2 } as const;
const Guide = { none: 0, activate: 1, wear: 2 } as const;
/** Arrows of the main tasks that lead here. */
const ARROWS: readonly (readonly [arrow: number, guide: number])[] = [
  [54, Guide.activate],
  [55, Guide.wear],
];
const OPENED = { type: 27, sub: 1 };
const PRICE = 50;
/** The lights round the figure stay within the hall. */
const STANCE = { y: 110, scaleX: 0.7, scaleY: 0.7 };
/** Kind of what is revealed. */
const CARD = 11;
const FIRST = 1;
const SECOND = 2;

/** The collection of cards: a tab for each set, and what can be done with the chosen card. */
export class CardMainView extends BaseView<UI_CardMainView> {
  /** The set that shows; 0 for all cards. */
  private tab = 0;
  private selected = 0;
  private turned = 0;
  private rows: CardRow[] = [];
  private figure!: UiFigure;

  constructor() {
    super(UI_CardMainView);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    CardBinder.bindAll();
    Packages.bind(UI_CardSubItem.URL, CardSubItem);
  }

  override InitUI(): void {
    const { view } = this;
    this.figure = new UiFigure(view.m_avacom);
    view.m_listType.renderOwner = view.m_listItem.renderOwner = this;
    view.m_listType.itemRenderer = this.showTab;
    view.m_listType.listen<ItemClick>('clickItem', this, ({ index }) => {
      this.selected = 0;
      this.turnTo(index);
      this.checkGuide();
    });
    view.m_listType.listen<PointerInfo>('wheel', this, this.onWheel);
    view.m_listItem.itemRenderer = this.showCard;
    view.m_listItem.listen<ItemClick>('clickItem', this, ({ index }) => this.select(this.rows[index].entry));
    view.m_btnPrev.onClick(this, () => this.turnTo(this.tab - 1));
    view.m_btnNext.onClick(this, () => this.turnTo(this.tab + 1));
    view.m_futiBtn.onClick(this, this.wear);
    view.m_btnBuy.onClick(this, this.buySecond);
    helpOnClick(view.m_btnTips);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(CardEvent.CARD_DATA_CALLBACK, this.refresh);
    scope.on(CardEvent.CARD_ACTIVATE_SUCCESS, this.onActivated);
    scope.on(CardEvent.CARD_SELECT, this.refresh);
    scope.on(BagEvent.BAG_DATA_UPDATE, () => {
      if (CardModel.ins().checkGetNewCard()) this.refresh();
    });
    scope.on(TaskEvent.MAIN_TASK_CHANGE, this.checkGuide);
    M2666Server.ins().ask(OPENED.type, OPENED.sub, GConst.WINDOW_MODULE_CARD_MAIN);
    this.tab = 0;
    this.refresh();
    this.view.m_listItem.scrollTo(0);
    this.checkGuide();
  }

  override onHide(): void {
    this.view.m_listType.numItems = 0;
    this.figure.clear();
  }

  // Sets

  private refresh(): void {
    this.view.m_c3.selectedIndex = CardModel.ins().getIsActiveSecond() ? 0 : 1;
    this.turnTo(this.tab);
  }

  private turnTo(tab: number): void {
    const { view } = this;
    const last = CardModel.ins().getCardType().length - 1;
    const before = this.tab;
    this.tab = Math.min(Math.max(tab, 0), last);
    view.m_listType.numItems = last + 1;
    view.m_listType.selectedIndex = this.tab;
    view.m_listType.scrollTo(this.tab);
    view.m_btnPrev.enabled = this.tab > 0;
    view.m_btnNext.enabled = this.tab < last;
    this.showSet();
    if (this.tab !== before) view.m_listItem.scrollTo(0);
  }

  /** Each notch of the wheel goes on by a set; a touchpad turns by far less at a time. */
  private onWheel({ turns }: PointerInfo): void {
    this.turned += turns;
    const sets = Math.trunc(this.turned);
    if (sets === 0) return;
    this.turned -= sets;
    this.turnTo(this.tab + sets);
  }

  private showTab(index: number, cell: UiObject): void {
    const model = CardModel.ins();
    const { group, cardBtn } = model.getCardType()[index];
    const tab = cell as UI_CardTypeItem;
    const [up, over = up, down = up] = cardBtn.split(',').map(cardPicture);
    tab.m_imgUp.url = up;
    tab.m_imgOver.url = over;
    tab.m_imgDown.url = down;
    tab.m_imgFlag.visible = group > 0 && model.isSameGroup(group);
    tab.m_imgRpt.visible = model.getCardCanActivateBy(group > 0 ? group : -1);
  }

  private showSet(): void {
    const { tab, view } = this;
    const model = CardModel.ins();
    const rows = model.getCardCfgByGroup(tab);
    this.rows = tab === 0 ? model.onSort(rows) : model.disposeSort(rows);
    view.m_c2.selectedIndex = tab === 0 ? 0 : 1;
    this.showSkills();
    if (tab > 0) this.showTitle(rows.length);
    if (this.selected === 0) this.selected = this.rows[0]?.entry ?? 0;
    this.showSelected();
    view.m_listItem.numItems = this.rows.length;
  }

  private showTitle(count: number): void {
    const active = CardModel.ins().getCardActNum(this.tab);
    const color = active >= count ? '#EEAA00' : '#FF0000';
    const name = setOf(this.tab)?.cardName ?? '';
    this.view.m_txtActSum.text = `${name}卡组（已激活：<font color='${color}'>${active}</font>/${count}）`;
    showSetValues(this.view, this.tab);
  }

  private showSkills(): void {
    const { m_txtPropName, m_txtOtherPropName } = this.view;
    const model = CardModel.ins();
    const [first = 0, second = 0] = model.useCardIdS;
    const textOf = (entry: number) => `当前附体技能：${cardOf(entry)?.describeDown ?? '无'}`;
    m_txtPropName.text = textOf(first);
    m_txtOtherPropName.text = textOf(second);
    m_txtOtherPropName.visible = second > 0 || model.getIsActiveSecond();
  }

  // Cards

  private showCard(index: number, cell: UiObject): void {
    const item = cell as CardSubItem;
    const row = this.rows[index];
    item.setData(row, row.entry === this.selected);
    item.m_btnAct.setClick(this, () => CardService.ins().reqCardActive(row.entry));
  }

  private select(entry: number): void {
    this.selected = entry;
    this.view.m_listItem.refresh();
    this.showSelected();
  }

  private showSelected(): void {
    const row = cardOf(this.selected);
    const model = CardModel.ins();
    const isActive = model.getCardActivated(this.selected);
    this.view.m_c1.selectedIndex = model.getIsUsing(this.selected)
      ? State.worn
      : isActive
        ? State.active
        : State.closed;
    if (row) this.figure.show({ soul: row }, STANCE);
    else this.figure.clear();
  }

  private onActivated(entry: number): void {
    const model = CardModel.ins();
    const group = model.getCardGroupByCardId(entry);
    const all = model.getGroupData(group).length;
    const then = () => {
      if (all > 0 && model.getCardActNum(group) === all)
        ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CARD_SUBACT, [entry]);
    };
    const row = cardOf(entry);
    if (!row) return;
    const { name, ghostId: iconId, changeId } = row;
    MsgTipManager.ins().showGetPreView({ type: CARD, name, iconId, changeId, then });
  }

  // Wearing them

  private wear(): void {
    const { selected } = this;
    const model = CardModel.ins();
    const service = CardService.ins();
    const isSameKind = model.getCardSameTypePos(selected) > 0;
    const worn = model.getTotalCardIds();
    if (worn === 0) service.reqCardSkill(selected, FIRST);
    else if (isSameKind) this.offerReplace();
    else if (worn > 1)
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CARD_REPLACE, { selectEntry: selected });
    else if (model.getIsActiveSecond()) service.reqCardSkill(selected, SECOND);
    else service.reqCardSkill(selected, FIRST);
  }

  /** Two cards of a kind can't be worn together: the better one stays. */
  private offerReplace(): void {
    const { selected } = this;
    const model = CardModel.ins();
    const better = model.getSameTypeHighLvCard(selected);
    const slot = model.getSameTypeHighLvIdx(selected);
    const row = cardOf(better);
    const name = `${row?.name ?? ''}(${Lang.get(`card_quality_${row?.quality ?? 0}`)})`;
    notices.confirm(Lang.get('card_replace_tips', name), this, () => {
      if (better === selected) CardService.ins().reqCardSkill(selected, slot);
    });
  }

  private buySecond(): void {
    if (CardModel.ins().getIsActiveSecond()) return;
    const price = ConfigData.ins().CommonParams[PRICE]?.Params?.[0] ?? 0;
    if (canPay([[ItemConst.YUAN_BAO, price]]))
      notices.confirm(Lang.get('card_buy', price), this, () => CardService.ins().reqActiveSecondCard());
  }

  private checkGuide(): void {
    const found = this.tab === 0 ? ARROWS.find(([arrow]) => isCurTaskArrow(arrow)) : undefined;
    this.view.m_guide.selectedIndex = found?.[1] ?? Guide.none;
  }
}
