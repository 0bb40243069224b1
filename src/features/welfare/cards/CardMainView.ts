import { ConfigData } from '../../../core/ConfigData';
import { ItemConst } from '../../../core/constants/ItemConst';
import { TaskEvent } from '../../../core/events/TaskEvent';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import type { PointerInfo } from '../../../engine';
import { CardBinder, UI_CardMainView, UI_CardSubItem, type UI_CardTypeItem } from '../../../gen/Card';
import { ItemEvent } from '../../../model/item/events';
import { CardModel, type CardRow, cardOf, setOf } from '../../../model/role/CardModel';
import { isCurTaskArrow } from '../../../model/task/firstFinds';
import { M2666Server } from '../../../net/M2666Server';
import { type ItemClick, Packages } from '../../../toolkit';
import { canPay } from '../../../ui/costs';
import { UiFigure } from '../../../ui/exhibits/UiFigure';
import { helpOnClick } from '../../../ui/helpOnClick';
import { MsgTipManager } from '../../messages/MsgTipManager';
import { CardEvent } from './CardEvent';
import { CardService } from './CardService';
import { CardSubItem, cardPicture } from './CardSubItem';
import { showSetValues } from './setValues';

/** The pages of the layout for the selected card. They depend on whether it is worn or activated. */
const State = { worn: 0, activated: 1, notActivated: 2 } as const;
/** The pages of the layout for the arrow that shows new players what to click. */
const Guide = { none: 0, activate: 1, wear: 2 } as const;
/** Guide of the main task that tells the player to activate a card. */
const ACTIVATE_GUIDE = 54;
/** Guide of the main task that tells the player to wear a card. */
const WEAR_GUIDE = 55;
/** Message to the server that the player has opened a window. */
const WINDOW_OPENED = { type: 27, sub: 1 };
/** Row of `CommonParams` with the price in ingots of the second slot, in which the player can wear another card. */
const SECOND_SLOT_PRICE = 50;
/** Position and size of the player's figure. It must be small enough for the picture behind it. */
const STANCE = { y: 110, scaleX: 0.7, scaleY: 0.7 };
/** Tells the pop-up `showGetPreView` that it presents a card. */
const CARD = 11;
/** The player can wear a card in each of the two slots. */
const Slot = { first: 1, second: 2 } as const;

/** The window of the card collection, with a tab for each set of cards. The player can activate cards and wear them. */
export class CardMainView extends BaseView<UI_CardMainView> {
  /** Number of the shown set; 0 for all cards. */
  private tab = 0;
  /** Id of the selected card; 0 for none. */
  private selected = 0;
  /** How far the mouse wheel was turned since the tab last changed. 1 is one notch. */
  private wheelTurns = 0;
  /** The listed cards. */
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
    view.m_listType.renderOwner = this;
    view.m_listType.itemRenderer = this.fillTab;
    view.m_listType.listen('clickItem', this, this.onTabClick);
    view.m_listType.listen('wheel', this, this.onWheel);
    view.m_listItem.renderOwner = this;
    view.m_listItem.itemRenderer = this.fillCard;
    view.m_listItem.listen('clickItem', this, ({ index }) => this.select(this.rows[index].entry));
    view.m_btnPrev.onClick(this, () => this.showTab(this.tab - 1));
    view.m_btnNext.onClick(this, () => this.showTab(this.tab + 1));
    view.m_futiBtn.onClick(this, this.wearSelected);
    view.m_btnBuy.onClick(this, this.buySecondSlot);
    helpOnClick(view.m_btnTips);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(CardEvent.CARD_DATA_CALLBACK, this.refresh);
    scope.on(CardEvent.CARD_ACTIVATE_SUCCESS, this.onActivated);
    scope.on(CardEvent.CARD_SELECT, this.refresh);
    scope.on(ItemEvent.GET_ITEM_CHANGE, ([{ configId }]) => this.onItem(configId));
    scope.on(TaskEvent.MAIN_TASK_CHANGE, this.showGuide);
    M2666Server.ins().ask(WINDOW_OPENED.type, WINDOW_OPENED.sub, GConst.WINDOW_MODULE_CARD_MAIN);
    this.tab = 0;
    this.refresh();
    this.view.m_listItem.scrollTo(0);
    this.showGuide();
  }

  override onHide(): void {
    this.view.m_listType.numItems = 0;
    this.figure.clear();
  }

  private refresh(): void {
    this.view.m_c3.selectedIndex = CardModel.ins().getIsActiveSecond() ? 0 : 1;
    this.showTab(this.tab);
  }

  /** Shows which cards the player can activate, after he has got or lost an item that activates one. */
  private onItem(activeItem: number): void {
    if (firstBy(ConfigData.ins().CardCfg, { activeItem })) this.refresh();
  }

  /** Shows an arrow if the main task tells the player to activate or wear a card. */
  private showGuide(): void {
    let guide: number = Guide.none;
    if (this.tab === 0) {
      if (isCurTaskArrow(ACTIVATE_GUIDE)) guide = Guide.activate;
      else if (isCurTaskArrow(WEAR_GUIDE)) guide = Guide.wear;
    }
    this.view.m_guide.selectedIndex = guide;
  }

  private onTabClick({ index }: ItemClick): void {
    this.selected = 0;
    this.showTab(index);
    this.showGuide();
  }

  /**
   * Each notch of the mouse wheel shows the previous or the next tab. A touchpad sends small parts of a notch, which
   * are added up.
   */
  private onWheel({ turns }: PointerInfo): void {
    this.wheelTurns += turns;
    const wholeTurns = Math.trunc(this.wheelTurns);
    if (wholeTurns === 0) return;
    this.wheelTurns -= wholeTurns;
    this.showTab(this.tab + wholeTurns);
  }

  private showTab(tab: number): void {
    const { view } = this;
    const lastTab = CardModel.ins().getCardType().length - 1;
    const previousTab = this.tab;
    this.tab = Math.min(Math.max(tab, 0), lastTab);
    view.m_listType.numItems = lastTab + 1;
    view.m_listType.selectedIndex = this.tab;
    view.m_listType.scrollTo(this.tab);
    view.m_btnPrev.enabled = this.tab > 0;
    view.m_btnNext.enabled = this.tab < lastTab;
    this.listCards();
    if (this.tab !== previousTab) view.m_listItem.scrollTo(0);
  }

  private fillTab(index: number, tab: UI_CardTypeItem): void {
    const model = CardModel.ins();
    const { group, cardBtn } = model.getCardType()[index];
    const [up, over = up, down = up] = cardBtn.split(',').map(cardPicture);
    tab.m_imgUp.url = up;
    tab.m_imgOver.url = over;
    tab.m_imgDown.url = down;
    tab.m_imgFlag.visible = group > 0 && model.isSameGroup(group);
    // `getCardCanActivateBy` expects −1 for all sets.
    tab.m_imgRpt.visible = model.getCardCanActivateBy(group > 0 ? group : -1);
  }

  private listCards(): void {
    const { tab, view } = this;
    const model = CardModel.ins();
    const rows = model.getCardCfgByGroup(tab);
    this.rows = tab === 0 ? model.onSort(rows) : model.disposeSort(rows);
    view.m_c2.selectedIndex = tab === 0 ? 0 : 1;
    this.showSkills();
    if (tab > 0) this.showSet(rows.length);
    if (this.selected === 0) this.selected = this.rows[0]?.entry ?? 0;
    this.showSelected();
    view.m_listItem.numItems = this.rows.length;
  }

  /** Shows the name of the set, how many of its cards are activated, and the bonus for the complete set. */
  private showSet(cardCount: number): void {
    const activatedCount = CardModel.ins().getCardActNum(this.tab);
    const color = activatedCount >= cardCount ? '#EEAA00' : '#FF0000';
    const name = setOf(this.tab)?.cardName ?? '';
    this.view.m_txtActSum.text = `${name}卡组（已激活：<font color='${color}'>${activatedCount}</font>/${cardCount}）`;
    showSetValues(this.view, this.tab);
  }

  /** Shows the skills that the player has from the cards that he wears. */
  private showSkills(): void {
    const { m_txtPropName, m_txtOtherPropName } = this.view;
    const model = CardModel.ins();
    const [first = 0, second = 0] = model.useCardIdS;
    const textOf = (entry: number) => `当前附体技能：${cardOf(entry)?.describeDown ?? '无'}`;
    m_txtPropName.text = textOf(first);
    m_txtOtherPropName.text = textOf(second);
    m_txtOtherPropName.visible = second > 0 || model.getIsActiveSecond();
  }

  private fillCard(index: number, item: CardSubItem): void {
    const row = this.rows[index];
    item.setData(row, { isSelected: row.entry === this.selected });
    item.m_btnAct.setClick(this, () => CardService.ins().reqCardActive(row.entry));
  }

  private select(entry: number): void {
    this.selected = entry;
    this.view.m_listItem.refresh();
    this.showSelected();
  }

  private showSelected(): void {
    const row = cardOf(this.selected);
    this.view.m_c1.selectedIndex = getState(this.selected);
    if (row) this.figure.show({ soul: row }, STANCE);
    else this.figure.clear();
  }

  /**
   * Presents a card that the player has just activated. If its set is complete now, another window shows the set's
   * bonus.
   */
  private onActivated(entry: number): void {
    const row = cardOf(entry);
    if (!row) return;
    const { name, ghostId: iconId, changeId } = row;
    const then = () => {
      if (isSetComplete(row.group))
        ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CARD_SUBACT, [entry]);
    };
    MsgTipManager.ins().showGetPreView({ type: CARD, name, iconId, changeId, then });
  }

  private wearSelected(): void {
    const { selected } = this;
    const model = CardModel.ins();
    const service = CardService.ins();
    const wornCount = model.getTotalCardIds();
    const isSameKindWorn = model.getCardSameTypePos(selected) > 0;
    if (wornCount === 0) service.reqCardSkill(selected, Slot.first);
    else if (isSameKindWorn) this.offerReplacement();
    else if (wornCount > 1)
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_CARD_REPLACE, { selectEntry: selected });
    else service.reqCardSkill(selected, model.getIsActiveSecond() ? Slot.second : Slot.first);
  }

  /**
   * The player can't wear two cards of the same kind. If the selected card is better than the worn one, replaces it
   * after a question. Otherwise says that the worn one is better.
   */
  private offerReplacement(): void {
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

  private buySecondSlot(): void {
    if (CardModel.ins().getIsActiveSecond()) return;
    const price = ConfigData.ins().CommonParams[SECOND_SLOT_PRICE]?.Params?.[0] ?? 0;
    if (!canPay([[ItemConst.YUAN_BAO, price]])) return;
    notices.confirm(Lang.get('card_buy', price), this, () => CardService.ins().reqActiveSecondCard());
  }
}

function getState(entry: number): number {
  const model = CardModel.ins();
  if (model.getIsUsing(entry)) return State.worn;
  return model.getCardActivated(entry) ? State.activated : State.notActivated;
}

/** Whether the player has activated all cards of a set. */
function isSetComplete(group: number): boolean {
  const model = CardModel.ins();
  const cardCount = model.getGroupData(group).length;
  return cardCount > 0 && model.getCardActNum(group) === cardCount;
}
