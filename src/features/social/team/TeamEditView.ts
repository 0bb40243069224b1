/*
 * Lets the captain type a team name and sends it to the server. The placeholder is ordinary text
 * in the field, so the handlers for focus, blur and the button all compare with the same constant.
 * Leaving the team closes the window.
 */
import { notices } from '../../../core/notices';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_TeamEditView } from '../../../gen/Team';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { Packages } from '../../../toolkit';

/** Text that the input field shows while it is empty. */
const PLACEHOLDER = '请输入名字';

/** The window in which the captain renames the team. */
export class TeamEditView extends BaseView<UI_TeamEditView> {
  constructor() {
    super(UI_TeamEditView);
    this.isClearRes = false;
    Packages.bind(UI_TeamEditView.URL, UI_TeamEditView);
  }

  override InitUI(): void {
    const { m_tfTeamName: field, m_btnCreate } = this.view;
    field.listen('focus', this, this.removePlaceholder);
    field.listen('blur', this, this.showPlaceholder);
    m_btnCreate.onClick(this, this.rename);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(TeamEvent.QUITTHETEAM, this.hide);
    // With `||`, an empty team name leads to the placeholder too, not just a missing team.
    this.view.m_tfTeamName.text = TeamModel.ins().myTeamList?.teamName || PLACEHOLDER;
  }

  private removePlaceholder(): void {
    const field = this.view.m_tfTeamName;
    if (field.text === PLACEHOLDER) field.text = '';
  }

  private showPlaceholder(): void {
    const field = this.view.m_tfTeamName;
    if (!field.text) field.text = PLACEHOLDER;
  }

  private rename(): void {
    const { text } = this.view.m_tfTeamName;
    // An empty field and the placeholder both mean that no name was entered, so neither is sent.
    if (text && text !== PLACEHOLDER) TeamService.ins().sendTeamEditInfo(text);
    else notices.tip('请输入队伍名称！');
  }
}
