import { notices } from '../../core/notices';
import { ZelLang } from '../../core/texts/ZelLang';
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
      notices.tip(ZelLang.getLang('reward_other1'));
      return;
    }
    GameCardService.ins().sendActivityUseGameCard(m_txtExcharge.text);
    m_txtExcharge.text = '';
  }
}
