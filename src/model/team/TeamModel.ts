import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Hook } from '../../core/Hook';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { MessageKind, pendingMessages } from '../../core/pendingMessages';
import { serverNow } from '../../core/serverDate';
import { RoleModel } from '../role/RoleModel';
import { type ApplyPlyaVo, captainFirst, type InvitePlyaVo, type TeamMemberVo, TeamVo } from './records';
import { TeamEvent } from './TeamEvent';
import { TeamGoals } from './TeamGoals';

interface Health {
  hp: number;
  maxHp: number;
}

/** The icons on the main window: somebody invites the player, somebody wants to join his team. */
const [INVITATIONS, APPLICATIONS] = [1, 2];
const CAPTAIN = 1;

/** Adds a number to a list that holds each once. */
export function addOnce(list: number[], id: number): void {
  if (!list.includes(id)) list.push(id);
}

export function remove(list: number[], id: number): void {
  const at = list.indexOf(id);
  if (at >= 0) list.splice(at, 1);
}

/** The own team, what teams are near, and who still waits for whose answer. */
export class TeamModel extends TeamGoals {
  /** Teams on a page of nearby ones. */
  static readonly EACH_NUM = 8;
  /** Seconds between two calls for members. */
  static readonly INTERVAL_RECRUIT = 30;

  myTeamList: TeamVo | null = null;
  teamList: TeamVo[] = [];
  applyPlyaArr: ApplyPlyaVo[] = [];
  readonly invitePlyaArr: InvitePlyaVo[] = [];
  /** Teams whose captains have yet to answer the player, and people who have yet to answer his invitation. */
  applyId: number[] = [];
  InviteId: number[] = [];
  chatCD = 0;
  /** The next news of the own team is about a new one. */
  isCreate = false;
  recordIndex = 0;
  /** The player goes where the captain called it. */
  readonly callFollowed = new Hook();
  readonly teamHp = new Map<number, Health>();

  // The own team

  get teamId(): number {
    return this.myTeamList?.teamId ?? 0;
  }

  get leader(): number {
    return this.myTeamList?.leader ?? 0;
  }

  isTeamMember(id: number): boolean {
    return this.member(id) !== undefined;
  }

  isMyleader(): boolean {
    return this.member(RoleModel.ins().info.id)?.isleader === 1;
  }

  /** All members but the player. */
  getTeamAry(): TeamMemberVo[] {
    const own = RoleModel.ins().info.id;
    return this.teamId > 0 ? (this.getTeamMembers() ?? []).filter(({ id }) => id !== own) : [];
  }

  getTeamMembers(): TeamMemberVo[] | undefined {
    return this.myTeamList?.members;
  }

  getTeamMemberVo(id: number): Health | undefined {
    return this.teamHp.get(id);
  }

  getRemoveMember(id: number): void {
    const { myTeamList: team } = this;
    if (team) team.members = team.members.filter((one) => one.id !== id);
  }

  setTeamName(name: string): void {
    if (this.myTeamList) this.myTeamList.teamName = name;
  }

  updateMenmber({ id, health, maxHealth }: { id: number; health: number; maxHealth: number }): void {
    this.teamHp.set(id, { hp: health, maxHp: maxHealth });
  }

  /** The player is in no team any more: what hung on it ends everywhere. */
  quitTheTeam(): void {
    const wasInTeam = this.teamId > 0;
    this.applyId = [];
    this.InviteId = [];
    this.myTeamList ??= new TeamVo();
    Object.assign(this.myTeamList, {
      teamName: '暂无队伍',
      leader: 0,
      members: [],
      type: -1,
      teamId: 0,
      leaderMap: 0,
    });
    const { info } = RoleModel.ins();
    info.group = 0;
    info.groupid = 0;
    this.dropApplications();
    if (!wasInTeam) return;
    notices.withdraw(this);
    // Former members' names lose the colour of the team.
    Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
    Observer.ins().notify(TeamEvent.QUITTHETEAM);
  }

  // Seconds until something may be done again

  getChatCD(): number {
    return Math.max(this.chatCD + TeamModel.INTERVAL_RECRUIT - serverNow(), 0);
  }

  // Invitations and applications

  setinvitePlyaData(invitation: InvitePlyaVo): void {
    const isKnown = this.invitePlyaArr.some(({ id }) => id === invitation.id);
    if (this.teamId === 0 && !isKnown) this.invitePlyaArr.push(invitation);
    this.upDataInvite();
  }

  removeInvitePlya(id: number): void {
    const at = this.invitePlyaArr.findIndex((one) => one.id === id);
    if (at >= 0) this.invitePlyaArr.splice(at, 1);
    this.upDataInvite();
  }

  upDataInvite(): void {
    pendingMessages.setWaiting(this.invitePlyaArr.length > 0, MessageKind.Team, INVITATIONS);
  }

  getRemoveApplyID(player: number): void {
    this.applyPlyaArr = this.applyPlyaArr.filter(({ playID }) => playID !== player);
    if (this.applyPlyaArr.length === 0) this.dropApplications();
    else Observer.ins().notify(TeamEvent.UPDATA_APPLY_PLAY);
  }

  dropApplications(): void {
    this.applyPlyaArr = [];
    this.showApplications(false);
    Observer.ins().notify(TeamEvent.UPDATA_APPLY_PLAY);
  }

  showApplications(areThere: boolean): void {
    pendingMessages.setWaiting(areThere, MessageKind.Team, APPLICATIONS);
  }

  // The captain calls

  isAcceptCall(map: number): void {
    const place = ConfigData.ins().WorldMapInfo[map];
    if (!place || map === GConst.curSceneId) return;
    notices.whenCalm(this, () => {
      if (RoleModel.ins().info.groupid > 0 && map !== GConst.curSceneId)
        notices.confirm(`队伍将前往 [${place.areaName}]， 是否前往？`, this, this.okCallBack);
    });
  }

  okCallBack(): void {
    if (RoleModel.ins().info.groupid > 0) this.callFollowed.run();
    else notices.tip('你已不在队伍中，无法前往该场景');
  }

  /** Takes the own team as the server tells it. */
  setTeam(team: TeamVo): void {
    const { info } = RoleModel.ins();
    if (this.teamId > 0 && team.teamId !== this.teamId) this.quitTheTeam();
    info.groupid = team.teamId;
    info.group = team.teamId > 0 && team.leader === info.id ? CAPTAIN : 0;
    this.myTeamList = team;
    this.setLeader(team.leader);
  }

  /** Another member leads the own team, and stands first in it. */
  setLeader(id: number): void {
    const { myTeamList: team } = this;
    if (!team) return;
    team.leader = id;
    team.members = captainFirst(team.members, id);
    for (const member of team.members) member.isleader = member.id === id ? CAPTAIN : 0;
    team.leaderMap = this.member(id)?.mapId ?? 0;
  }

  private member(id: number): TeamMemberVo | undefined {
    return this.getTeamMembers()?.find((one) => one.id === id);
  }
}
