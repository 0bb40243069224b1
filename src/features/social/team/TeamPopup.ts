/*
 * Creating a team pop-up binds the generated classes first and then the team's own classes.
 */
import type { BinderClass } from '../../../core/windows/BaseView';
import { Popup } from '../../../core/windows/Popup';
import { TeamBinder } from '../../../gen/Team';
import type { Component } from '../../../toolkit';
import { TeamBinderEx } from './TeamBinderEx';

/** The base class of pop-ups about teams. */
export class TeamPopup<View extends Component> extends Popup<View> {
  constructor(binder: BinderClass<View>) {
    super(binder);
    TeamBinder.bindAll();
    TeamBinderEx.bindAll();
  }

  /**
   * Lets a pop-up without setup, such as `TeamChatTips`, leave this method out.
   */
  override InitUI(): void {}
}
