import { Hook } from '../../core/Hook';
import { BaseView } from '../../core/windows/BaseView';
import { UI_WelcomeView, WelcomeBinder } from '../../gen/Welcome';

const STAYS_MS = 5000;

/** The welcome is over: the main task takes the player by the hand. */
export const welcomeOver = new Hook();

/** Greets a new character at the first entry. */
export class WelcomeView extends BaseView<UI_WelcomeView> {
  constructor() {
    super(UI_WelcomeView);
    this.modal = true;
    this.isClearPackRes = true;
    this.center(true);
    WelcomeBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_startbtn.onClick(this, this.hide);
  }

  override onShown(): void {
    this.scope.once(STAYS_MS, this.hide);
  }

  override onClickOutside(): void {
    this.hide();
  }

  override onHide(): void {
    welcomeOver.run();
  }
}
