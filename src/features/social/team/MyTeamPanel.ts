import { Scope } from '../../../core/Scope';
import { featurePopups } from '../../../core/windows/featurePopups';
import type { PointerInfo } from '../../../engine';
import { UI_MyTeamPanel } from '../../../gen/Team';
import { RoleModel } from '../../../model/role/RoleModel';
import type { TeamMemberVo } from '../../../model/team/records';
import { TeamEvent } from '../../../model/team/TeamEvent';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { Commands } from '../../../net/Commands';
import type { ItemClick, UiObject } from '../../../toolkit';
import { FriendVo } from '../friends/FriendVo';
import { PlayInfoTipView, TipsBtnItem } from '../friends/PlayInfoTipView';
import { createOwnTeam } from './createOwnTeam';
import type { PlayItem } from './PlayItem';

const Page = { none: 0, member: 1, captain: 2 } as const;

/** The member as the small window about players knows people. */
function asFriend({ id, name, level, job, sex, faction }: TeamMemberVo): FriendVo {
  return Object.assign(new FriendVo(), { id, name, level, job, sex, faction, online: 1 });
}

/** The own team: who is in it, and room for others. */
export class MyTeamPanel extends UI_MyTeamPanel {
  private places: (TeamMemberVo | null)[] = [];
  private playerTip: PlayInfoTipView | null = null;
  private readonly scope = new Scope(this);

  show(): void {
    const { scope } = this;
    scope.on(TeamEvent.GET_TEAM_LIST, (command, _team) => {
      // Health isn't shown here, and new figures would begin to move anew.
      if (command !== Commands.C2620) this.draw();
    });
    scope.on(TeamEvent.GET_TEAM_MEMBER_UPDATE, this.draw);
    scope.on(TeamEvent.QUITTHETEAM, () => {
      this.playerTip?.hide();
      this.draw();
    });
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
    this.m_playList.itemRenderer = (i, cell) => this.showPlace(this.places[i], cell);
    this.m_playList.listen<ItemClick>('clickItem', this, ({ index }) => this.openMember(this.places[index]));
  }

  private draw(): void {
    const model = TeamModel.ins();
    if (!model.teamId) {
      this.m_c1.selectedIndex = Page.none;
      return;
    }
    this.m_c1.selectedIndex = model.isMyleader() ? Page.captain : Page.member;
    const members = model.getTeamMembers() ?? [];
    const free = Array.from({ length: Math.max(model.size - members.length, 0) }, () => null);
    this.places = [...members, ...free];
    this.m_playList.numItems = this.places.length;
  }

  private showPlace(member: TeamMemberVo | null, cell: UiObject): void {
    const card = cell as PlayItem;
    card.setData(member);
    card.m_addBtn.setClick(this, (info: PointerInfo) => {
      info.stop();
      featurePopups.open('InviteTeamTips');
    });
  }

  private openMember(member: TeamMemberVo | null): void {
    if (!member || member.id === RoleModel.ins().info.id) return;
    this.playerTip ??= new PlayInfoTipView();
    this.playerTip.open([asFriend(member), TipsBtnItem.TYPE5]);
  }

  private recruit(): void {
    featurePopups.open('TeamChatTips');
  }
}
