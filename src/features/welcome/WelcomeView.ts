import { BaseView } from '../../core/windows/BaseView';
import { UI_WelcomeView, WelcomeBinder } from '../../gen/Welcome';
import { MainTaskManager } from '../task/MainTaskManager';

/** The window closes by itself after this time. */
const OPEN_MS = 5000;

/** Greets a new player when he enters the game for the first time. When it closes, his first main task begins. */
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
    this.scope.once(OPEN_MS, this.hide);
  }

  override onClickOutside(): void {
    this.hide();
  }

  override onHide(): void {
    MainTaskManager.ins().onWelComHide();
  }
}
