import { GOperation } from '../../core/GOperation';
import { Panel } from '../../core/windows/Panel';
import { UI_View3 } from '../../gen/Benefits';
import { GameCardService } from './GameCardService';

/** Where the player enters the code of a gift. */
export class ExchargePanel extends Panel(UI_View3) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_exchage.onClick(this, this.exchange);
  }

  private exchange(): void {
    const { m_txtExcharge } = this;
    if (m_txtExcharge.text === '') {
      GOperation.showErrorMsg('reward_other1', true);
      return;
    }
    GameCardService.ins().sendActivityUseGameCard(m_txtExcharge.text);
    m_txtExcharge.text = '';
  }
}
