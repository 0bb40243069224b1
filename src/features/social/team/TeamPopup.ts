import { BaseView, type BinderClass } from '../../../core/BaseView';
import { GConst } from '../../../core/GConst';
import { TeamBinder } from '../../../gen/Team';
import type { Component } from '../../../toolkit';
import { TeamBinderEx } from './TeamBinderEx';

/** A small window about a team; a click beside it closes it. */
export class TeamPopup<View extends Component> extends BaseView<View> {
  constructor(binder: BinderClass<View>) {
    super(binder);
    TeamBinder.bindAll();
    TeamBinderEx.bindAll();
    this.modal = true;
    this.isClearRes = false;
    this.name = GConst.POPKEY;
  }

  override InitUI(): void {
    this.center();
  }
}
