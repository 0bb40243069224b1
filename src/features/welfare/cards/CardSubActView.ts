import { BaseView } from '../../../core/windows/BaseView';
import { CardBinder, UI_CardSubActView } from '../../../gen/Card';
import { cardOf, setOf } from '../../../model/role/CardModel';
import { showSetValues } from './setValues';

/**
 * Pop-up that shows the bonus for a complete set of cards. Its data is a list with one entry: the card that completed
 * the set.
 */
export class CardSubActView extends BaseView<UI_CardSubActView> {
  constructor() {
    super(UI_CardSubActView);
    this.modal = true;
    CardBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_btnOk.onClick(this, this.hide);
    this.center(true);
  }

  override onShown(): void {
    const [entry = 0] = (this.data as readonly number[] | null) ?? [];
    const group = cardOf(entry)?.group ?? 0;
    this.view.m_txtContent.setVar('name', setOf(group)?.cardName ?? '');
    showSetValues(this.view, group);
  }

  override onReopened(): void {
    this.onShown();
  }
}
