/*
 * Shows the two worn cards side by side and lets the player pick which one gives way to the new
 * card. A click only sends a request through `CardService`; the pop-up stays open until the
 * server's consent arrives as `CARD_SELECT`, then shows a tip and closes.
 */
import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { CardBinder, UI_CardReplaceView, UI_CardSubItem } from '../../../gen/Card';
import { CardModel, cardOf } from '../../../model/role/CardModel';
import { Packages } from '../../../toolkit';
import { CardEvent } from './CardEvent';
import { CardService } from './CardService';
import { CardSubItem } from './CardSubItem';

/**
 * The pop-up in which the player chooses which of the two worn cards he replaces. `selectEntry` in the data is the
 * new card.
 */
export class CardReplaceView extends BaseView<UI_CardReplaceView> {
  constructor() {
    super(UI_CardReplaceView);
    this.modal = true;
    CardBinder.bindAll();
    Packages.bind(UI_CardSubItem.URL, CardSubItem);
  }

  override InitUI(): void {
    // Slots count from 1, but `useCardIdS` counts from 0: this button replaces the card from index
    // 0, which `m_card1` shows.
    this.view.m_btnReplace1.onClick(this, () => this.replaceCard(1));
    this.view.m_btnReplace2.onClick(this, () => this.replaceCard(2));
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(CardEvent.CARD_SELECT, this.onReplaced);
    const { m_card1, m_card2 } = this.view;
    for (const [i, cell] of [m_card1, m_card2].entries()) {
      const row = cardOf(CardModel.ins().useCardIdS[i] ?? 0);
      if (row) cell.setData(row);
    }
  }

  private onReplaced(): void {
    notices.tip(Lang.get('card_replace_tips_2'));
    this.hide();
  }

  private replaceCard(slot: number): void {
    // Without a new card in the data this gives 0, and no request is sent.
    const selectEntry = (this.data as { selectEntry?: number } | null)?.selectEntry ?? 0;
    if (selectEntry > 0) CardService.ins().reqCardSkill(selectEntry, slot);
  }
}
