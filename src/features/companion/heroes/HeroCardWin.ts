import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_HeroCardView } from '../../../gen/Hero';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { getHeroByType } from '../../../model/companion/heroLists';
import type { HeroInfoRow } from '../../../model/companion/heroTables';
import { AttKind, HeroAttTips } from './HeroAttTips';
import { bindHeroWindows } from './HeroBinderEx';
import type { HeroCardNode } from './HeroCardNode';
import { HeroCardUpAlert } from './HeroCardUpAlert';

/** Milliseconds before the list scrolls to the next card. */
const SCROLL_MS = 100;

/** The book of cards. Each companion has a card; active cards give attributes to the player. */
export class HeroCardWin extends BaseView<UI_HeroCardView> {
  private rows: HeroInfoRow[] = [];
  /** Id of the companion whose card the pop-up shows; −1 for none. */
  private heroId = -1;
  /** The star that the pop-up's card had when it was last shown. */
  private seenStar = -1;
  /** Whether the server has granted a new star, but hasn't sent the new cards yet. */
  private isAwaitingCards = false;
  private alert: HeroCardUpAlert | null = null;
  private attTips: HeroAttTips | null = null;

  constructor() {
    super(UI_HeroCardView);
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_cardList.itemRenderer = (i, cell) => this.showCard(this.rows[i], cell);
    view.m_c1.listen('change', this, this.showPage);
    view.m_attrBtn.onClick(this, this.showAttributes);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(HeroEvent.ON_HERO_TUJIAN_INFO, this.onCards);
    this.scope.on(HeroEvent.ON_HERO_TUJIAN_UP_OK, this.onRaised);
    this.onReopened();
  }

  override onReopened(): void {
    this.view.m_c1.selectedIndex = 0;
    this.showPage();
  }

  override onHide(): void {
    TimerManager.clearAll(this);
    this.alert?.dispose();
    this.alert = null;
    this.attTips?.dispose();
    this.attTips = null;
    this.heroId = -1;
  }

  /** Shows the cards of the chosen kind. */
  private showPage(): void {
    const { m_c1, m_cardList } = this.view;
    this.rows = getHeroByType(m_c1.selectedIndex);
    m_cardList.numItems = this.rows.length;
    this.scrollToNext();
  }

  private showCard(row: HeroInfoRow, card: HeroCardNode): void {
    card.setData(row);
    for (const button of [card.m_kong, card.m_actBtn, card.m_upBtn])
      button.setClick(this, () => this.openCard(row.index));
  }

  private openCard(id: number): void {
    this.heroId = id;
    this.seenStar = HeroModel.ins().getCardStarValue(id);
    this.isAwaitingCards = false;
    this.alert ??= new HeroCardUpAlert();
    this.alert.upCard(id);
    this.alert.show();
  }

  /** Shows what all cards give together. */
  private showAttributes(): void {
    this.attTips ??= new HeroAttTips();
    this.attTips.upAttData(AttKind.cards);
    this.attTips.show();
  }

  /** Shows the cards that the server has sent. They may arrive before or after the answer to a request. */
  private onCards(): void {
    this.view.m_cardList.refresh();
    if (this.isAwaitingCards) this.onRaised();
    else if (this.alert?.isShowing) this.alert.upCard(this.heroId);
  }

  /** The server has granted a new star. Shows it as soon as the new cards are there. */
  private onRaised(): void {
    if (this.heroId <= 0) return;
    const star = HeroModel.ins().getCardStarValue(this.heroId);
    this.isAwaitingCards = star === this.seenStar;
    if (this.isAwaitingCards) return;
    this.seenStar = star;
    const canRaiseAgain = HeroModel.ins().getHeroCardActType(this.heroId) > 0;
    if (canRaiseAgain) {
      this.alert?.upCard(this.heroId);
      return;
    }
    this.alert?.dispose();
    this.alert = null;
    this.findCard(this.heroId)?.playEffect();
    this.scrollToNext();
  }

  private findCard(id: number): HeroCardNode | undefined {
    const { m_cardList } = this.view;
    const cards = this.rows.map((_row, i) => m_cardList.getItem(i));
    return cards.find((card) => card?.data === id) ?? undefined;
  }

  /** Scrolls to the first card that the player can activate or raise. */
  private scrollToNext(): void {
    const next = this.rows.findIndex(({ index }) => HeroModel.ins().getHeroCardActType(index) > 0);
    if (next > 0) TimerManager.once(SCROLL_MS, this, this.scrollTo, [next]);
  }

  private scrollTo(index: number): void {
    this.view.m_cardList.scrollTo(index, { animated: true });
  }
}
