/*
 * Shows the privilege cards in a list and the number of super bursts on a button. A purchase or
 * claim starts in a cell and goes through the service; the server's reply updates the model, and
 * `UPDATE_PRIVILEGE_CARD` then makes this window draw again. It keeps no card data of its own.
 */
import { DragonSoulEvent } from '../../../core/events/DragonSoulEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { featurePopups } from '../../../core/windows/featurePopups';
import { PrivilegeCardBinder, UI_PrivilegeCardCell, UI_PrivilegeCardView } from '../../../gen/PrivilegeCard';
import { PrivilegeCardModel } from '../../../model/role/PrivilegeCardModel';
import { Packages } from '../../../toolkit';
import { DragonSoulModel } from '../../growth/dragon/DragonSoulModel';
import { PrivilegeCardCell } from './PrivilegeCardCell';

/** The window in which the player buys privilege cards and claims their rewards. */
export class PrivilegeCardWin extends BaseView<UI_PrivilegeCardView> {
  constructor() {
    super(UI_PrivilegeCardView);
    this.modal = true;
    PrivilegeCardBinder.bindAll();
    // Makes the toolkit build the list's items as `PrivilegeCardCell`. Without this they would
    // lack the `setData` that the renderer calls.
    Packages.bind(UI_PrivilegeCardCell.URL, PrivilegeCardCell);
  }

  override InitUI(): void {
    this.view.m_cardList.itemRenderer = (i, cell) =>
      cell.setData(PrivilegeCardModel.ins().getPrivilegeCardData()[i]);
    this.view.m_dabaoBtn.onClick(this, () => featurePopups.open('DragonAlert', (alert) => alert.upData()));
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(GameEvent.UPDATE_PRIVILEGE_CARD, this.draw);
    this.scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, this.showSuperBursts);
    this.draw();
  }

  private draw(): void {
    // Assigning the count is what makes the renderer fill the cells, so it is needed even when the
    // number of cards hasn't changed.
    this.view.m_cardList.numItems = PrivilegeCardModel.ins().getPrivilegeCardData().length;
    this.showSuperBursts();
  }

  /** Shows how many super bursts (drops of especially valuable items) the player has left. */
  private showSuperBursts(): void {
    this.view.m_dabaoBtn.m_msgTxt.text = `${DragonSoulModel.ins().SuperbaoNum ?? 0}次`;
  }
}
