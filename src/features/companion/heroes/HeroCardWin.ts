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

const SCROLL_MS = 100;

/** The book of cards: one for each companion, and what all active ones give together. */
export class HeroCardWin extends BaseView<UI_HeroCardView> {
  private rows: HeroInfoRow[] = [];
  /** Whose card is being looked at. */
  private heroId = -1;
  /** The star that its card had when it was last shown. */
  private seenStar = -1;
  /** A card was raised, but the new cards are still on their way. */
  private isAwaited = false;
  private alert: HeroCardUpAlert | null = null;
  private attTips: HeroAttTips | null = null;

  constructor() {
    super(UI_HeroCardView);
    this.modal = true;
    bindHeroWindows();
  }

  override InitUI(): void {
    const { view } = this;
    view.m_cardList.itemRenderer = (i, cell) => this.showCard(this.rows[i], cell as HeroCardNode);
    view.m_c1.listen('change', this, this.showPage);
    view.m_attrBtn.onClick(this, () => {
      this.attTips ??= new HeroAttTips();
      this.attTips.upAttData(AttKind.cards);
      this.attTips.show();
    });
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
    for (const popup of [this.alert, this.attTips]) popup?.dispose();
    this.alert = this.attTips = null;
    this.heroId = -1;
  }

  private get cards(): HeroCardNode[] {
    const { m_cardList } = this.view;
    return this.rows.flatMap((_row, i) => (m_cardList.getItem(i) as HeroCardNode | null) ?? []);
  }

  private showPage(): void {
    const { m_c1, m_cardList } = this.view;
    this.rows = getHeroByType(m_c1.selectedIndex);
    m_cardList.numItems = this.rows.length;
    this.findNext();
  }

  private showCard(row: HeroInfoRow, card: HeroCardNode): void {
    card.setData(row);
    for (const button of [card.m_kong, card.m_actBtn, card.m_upBtn])
      button.setClick(this, () => this.look(row.index));
  }

  private look(id: number): void {
    this.heroId = id;
    this.seenStar = HeroModel.ins().getCardStarValue(id);
    this.isAwaited = false;
    this.alert ??= new HeroCardUpAlert();
    this.alert.upCard(id);
    this.alert.show();
  }

  /** The answer to a request may have come before them. */
  private onCards(): void {
    this.view.m_cardList.refresh();
    if (this.isAwaited) this.onRaised();
    else if (this.alert?.isShowing) this.alert.upCard(this.heroId);
  }

  private onRaised(): void {
    if (this.heroId <= 0) return;
    const star = HeroModel.ins().getCardStarValue(this.heroId);
    this.isAwaited = star === this.seenStar;
    if (this.isAwaited) return;
    this.seenStar = star;
    if (HeroModel.ins().getHeroCardActType(this.heroId) > 0) {
      this.alert?.upCard(this.heroId);
      return;
    }
    this.alert?.dispose();
    this.alert = null;
    this.cards.find(({ data }) => data === this.heroId)?.celebrate();
    this.findNext();
  }

  /** Brings the first card into view with which something can be done. */
  private findNext(): void {
    const next = this.rows.findIndex(({ index }) => HeroModel.ins().getHeroCardActType(index) > 0);
    if (next > 0) TimerManager.once(SCROLL_MS, this, this.scrollTo, [next]);
  }

  private scrollTo(index: number): void {
    this.view.m_cardList.scrollTo(index, { animated: true });
  }
}
