/*
 * Sends a typed code through GameCardService, or shows a tip if the field is empty.
 */
import { notices } from '../../core/notices';
import { ZelLang } from '../../core/texts/ZelLang';
import { Panel } from '../../core/windows/Panel';
import { UI_View3 } from '../../gen/Benefits';
import { GameCardService } from './GameCardService';

/** The page on which the player types a gift code. */
export class ExchargePanel extends Panel(UI_View3) {
  protected override onConstruct(): void {
    super.onConstruct();
    this.m_exchage.onClick(this, this.sendCode);
  }

  private sendCode(): void {
    const field = this.m_txtExcharge;
    if (field.text === '') {
      notices.tip(ZelLang.getLang('reward_other1'));
      return;
    }
    GameCardService.ins().sendActivityUseGameCard(field.text);
    // The field is emptied without waiting for an answer, so a second click shows the tip instead
    // of sending the same code again.
    field.text = '';
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_View3.URL]: ExchargePanel;
  }
}
