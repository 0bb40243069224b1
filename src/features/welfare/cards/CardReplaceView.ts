import { notices } from '../../../core/notices';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { CardBinder, UI_CardReplaceView, UI_CardSubItem } from '../../../gen/Card';
import { CardModel, cardOf } from '../../../model/role/CardModel';
import { Packages } from '../../../toolkit';
import { CardEvent } from './CardEvent';
import { CardService } from './CardService';
import { CardSubItem } from './CardSubItem';

/** Lets the player choose which of the two worn cards makes room for another. */
export class CardReplaceView extends BaseView<UI_CardReplaceView> {
  constructor() {
    super(UI_CardReplaceView);
    this.modal = true;
    CardBinder.bindAll();
    Packages.bind(UI_CardSubItem.URL, CardSubItem);
  }

  override InitUI(): void {
    const { m_btnReplace1, m_btnReplace2 } = this.view;
    for (const [i, button] of [m_btnReplace1, m_btnReplace2].entries())
      button.onClick(this, () => this.replace(i + 1));
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(CardEvent.CARD_SELECT, () => {
      notices.tip(Lang.get('card_replace_tips_2'));
      this.hide();
    });
    const { m_card1, m_card2 } = this.view;
    for (const [i, cell] of [m_card1, m_card2].entries()) {
      const row = cardOf(CardModel.ins().useCardIdS[i] ?? 0);
      if (row) (cell as CardSubItem).setData(row);
    }
  }

  private replace(slot: number): void {
    const { selectEntry = 0 } = (this.data as { selectEntry?: number } | null) ?? {};
    if (selectEntry > 0) CardService.ins().reqCardSkill(selectEntry, slot);
  }
}
