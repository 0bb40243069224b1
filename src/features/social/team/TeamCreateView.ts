import { BaseView } from '../../../core/windows/BaseView';
import { UI_TeamCreateView } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { Packages } from '../../../toolkit';
import { createOwnTeam } from './createOwnTeam';

/**
 * The window in which the player creates a team. It closes when the server has answered, even if the server refuses.
 */
export class TeamCreateView extends BaseView<UI_TeamCreateView> {
  constructor() {
    super(UI_TeamCreateView);
    this.modal = true;
    this.isClearRes = false;
    Packages.bind(UI_TeamCreateView.URL, UI_TeamCreateView);
  }

  override InitUI(): void {
    this.view.m_btnCreate.onClick(this, createOwnTeam);
    this.center(true);
  }

  override onShown(): void {
    this.view.m_tfTeamName.text = RoleModel.ins().info.name;
    this.scope.on(TeamEvent.GET_TEAM_CREATE_RESULT, this.hide);
  }
}
