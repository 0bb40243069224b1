import { Scope } from '../../../core/Scope';
import { featurePopups } from '../../../core/windows/featurePopups';
import { UI_MyTeamPanel } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TeamMemberVo, TeamVo } from '../../../model/team/records';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { Commands } from '../../../net/Commands';
import { FriendVo } from '../friends/FriendVo';
import { PlayInfoTipView, TipsBtnItem } from '../friends/PlayInfoTipView';
import { createOwnTeam } from './createOwnTeam';

/** The pages of the panel. They depend on whether the own player has no team, is a member or is the captain. */
const Page = { noTeam: 0, member: 1, captain: 2 } as const;

/** Converts a team member's record to the type that the pop-up `PlayInfoTipView` needs. */
function asFriend({ id, name, level, job, sex, faction }: TeamMemberVo): FriendVo {
  return Object.assign(new FriendVo(), { id, name, level, job, sex, faction, online: 1 });
}

/** The tab with the own team. Free places have a button that invites other players. */
export class MyTeamPanel extends UI_MyTeamPanel {
  /** The members in order. Free places in the team are null. */
  private places: (TeamMemberVo | null)[] = [];
  private playerInfo: PlayInfoTipView | null = null;
  private readonly scope = new Scope(this);

  show(): void {
    const { scope } = this;
    scope.on(TeamEvent.GET_TEAM_LIST, this.onTeamChange);
    scope.on(TeamEvent.GET_TEAM_MEMBER_UPDATE, this.draw);
    scope.on(TeamEvent.QUITTHETEAM, this.onTeamLeft);
    scope.listen(this.m_btnCreate, 'click', createOwnTeam);
    scope.listen(this.m_escbtn, 'click', () => TeamService.ins().sendTeamLeave());
    scope.listen(this.m_applyBtn, 'click', () => featurePopups.open('ApplyPlyaList'));
    scope.listen(this.m_chatBtn, 'click', this.recruit);
    this.draw();
  }

  hide(): void {
    this.scope.release();
    this.m_playList.numItems = 0;
  }

  protected override onConstruct(): void {
    this.m_playList.itemRenderer = (i, cell) => cell.setData(this.places[i]);
    this.m_playList.listen('clickItem', this, ({ index }) => this.openPlace(this.places[index]));
  }

  private onTeamChange(command: number, _team: TeamVo | null): void {
    // C2620 only changes the members' health, which this panel doesn't show. Drawing would restart the animations of
    // the figures.
    if (command !== Commands.C2620) this.draw();
  }

  private onTeamLeft(): void {
    this.playerInfo?.hide();
    this.draw();
  }

  private draw(): void {
    const model = TeamModel.ins();
    if (!model.teamId) {
      this.m_c1.selectedIndex = Page.noTeam;
      return;
    }
    model.isUnseen = false;
    this.m_c1.selectedIndex = model.isMyleader() ? Page.captain : Page.member;
    const members = model.getTeamMembers() ?? [];
    const freePlaces = Array.from({ length: Math.max(model.size - members.length, 0) }, () => null);
    this.places = [...members, ...freePlaces];
    this.m_playList.numItems = this.places.length;
  }

  /** Opens the menu for a member. On a free place, opens the list of players whom the player can invite. */
  private openPlace(member: TeamMemberVo | null): void {
    if (!member) {
      featurePopups.open('InviteTeamTips');
      return;
    }
    if (member.id === RoleModel.ins().info.id) return;
    this.playerInfo ??= new PlayInfoTipView();
    this.playerInfo.open([asFriend(member), TipsBtnItem.TYPE5]);
  }

  private recruit(): void {
    featurePopups.open('TeamChatTips');
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_MyTeamPanel.URL]: MyTeamPanel;
  }
}
