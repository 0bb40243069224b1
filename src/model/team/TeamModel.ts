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

/** Health of a team member. */
interface Health {
  hp: number;
  maxHp: number;
}

/** Number of the main window's icon for invitations to other teams. */
const INVITATIONS = 1;
/** Number of the main window's icon for applications to the player's team. */
const APPLICATIONS = 2;
/** `group` and `isleader` of a captain. It is 0 for all others. */
export const CAPTAIN = 1;

/** Adds an id to a list unless the list contains it already. */
export function addOnce(list: number[], id: number): void {
  if (!list.includes(id)) list.push(id);
}

export function remove(list: number[], id: number): void {
  const at = list.indexOf(id);
  if (at >= 0) list.splice(at, 1);
}

/** The player's team, the teams nearby, and all invitations and applications that wait for an answer. */
export class TeamModel extends TeamGoals {
  /** Number of teams on a page of the list of nearby teams. */
  static readonly EACH_NUM = 8;
  /** Seconds between two messages in which the player looks for members. */
  static readonly INTERVAL_RECRUIT = 30;

  /** The player's team; null or with id 0 if he isn't in one. */
  myTeamList: TeamVo | null = null;
  /** Teams nearby. */
  teamList: TeamVo[] = [];
  /** Players who want to join the player's team. */
  applyPlyaArr: ApplyPlyaVo[] = [];
  /** Players who have invited the player to their team. */
  readonly invitePlyaArr: InvitePlyaVo[] = [];
  /** Ids of the teams that the player has asked to join, until their captains answer. */
  applyId: number[] = [];
  /** Ids of the players whom the player has invited, until they answer. */
  InviteId: number[] = [];
  /** Server second at which the player last looked for members in the chat. */
  chatCD = 0;
  /** Whether the next data about the player's team belongs to a new team. */
  isCreate = false;
  /** Whether the player has joined his team, and hasn't looked at it yet. */
  isUnseen = false;
  /** The page of the side panel that the player has chosen in the town: tasks or team. */
  recordIndex = 0;
  /** The player has agreed to follow the captain's call. */
  readonly callFollowed = new Hook();
  /** Health of the team members by id. */
  readonly teamHp = new Map<number, Health>();

  /** Id of the player's team; 0 for none. */
  get teamId(): number {
    return this.myTeamList?.teamId ?? 0;
  }

  /** Id of the captain; 0 without a team. */
  get leader(): number {
    return this.myTeamList?.leader ?? 0;
  }

  isTeamMember(id: number): boolean {
    return this.member(id) !== undefined;
  }

  /** Whether the player is the captain. */
  isMyleader(): boolean {
    return this.member(RoleModel.ins().info.id)?.isleader === CAPTAIN;
  }

  /** All members except the player himself. */
  getTeamAry(): TeamMemberVo[] {
    const own = RoleModel.ins().info.id;
    return this.teamId > 0 ? (this.getTeamMembers() ?? []).filter(({ id }) => id !== own) : [];
  }

  getTeamMembers(): TeamMemberVo[] | undefined {
    return this.myTeamList?.members;
  }

  /** Health of a team member. */
  getTeamMemberVo(id: number): Health | undefined {
    return this.teamHp.get(id);
  }

  /** Removes a member from the team. */
  getRemoveMember(id: number): void {
    const team = this.myTeamList;
    if (team) team.members = team.members.filter((member) => member.id !== id);
  }

  setTeamName(name: string): void {
    if (this.myTeamList) this.myTeamList.teamName = name;
  }

  /** Sets the health of a member. */
  updateMenmber({ id, health, maxHealth }: { id: number; health: number; maxHealth: number }): void {
    this.teamHp.set(id, { hp: health, maxHp: maxHealth });
  }

  /** The player isn't in a team any more: clears everything that belonged to it. */
  quitTheTeam(): void {
    const wasInTeam = this.teamId > 0;
    this.isUnseen = false;
    this.applyId = [];
    this.InviteId = [];
    this.myTeamList ??= new TeamVo();
    const team = this.myTeamList;
    team.teamName = '暂无队伍';
    team.leader = 0;
    team.members = [];
    team.type = -1;
    team.teamId = 0;
    team.leaderMap = 0;
    const { info } = RoleModel.ins();
    info.group = 0;
    info.groupid = 0;
    this.dropApplications();
    if (!wasInTeam) return;
    notices.withdraw(this);
    // The names of the former members no longer have the colour of team members.
    Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
    Observer.ins().notify(TeamEvent.QUITTHETEAM);
  }

  /** Seconds until the player may look for members in the chat again. */
  getChatCD(): number {
    return Math.max(this.chatCD + TeamModel.INTERVAL_RECRUIT - serverNow(), 0);
  }

  /** Another player has invited the player. */
  setinvitePlyaData(invitation: InvitePlyaVo): void {
    const isKnown = this.invitePlyaArr.some(({ id }) => id === invitation.id);
    if (this.teamId === 0 && !isKnown) this.invitePlyaArr.push(invitation);
    this.upDataInvite();
  }

  removeInvitePlya(id: number): void {
    const at = this.invitePlyaArr.findIndex((invitation) => invitation.id === id);
    if (at >= 0) this.invitePlyaArr.splice(at, 1);
    this.upDataInvite();
  }

  /** Shows the icon for invitations as long as there are any. */
  upDataInvite(): void {
    pendingMessages.setWaiting(this.invitePlyaArr.length > 0, MessageKind.Team, INVITATIONS);
  }

  /** Removes the application of a player. */
  getRemoveApplyID(player: number): void {
    this.applyPlyaArr = this.applyPlyaArr.filter(({ playID }) => playID !== player);
    if (this.applyPlyaArr.length === 0) this.dropApplications();
    else Observer.ins().notify(TeamEvent.UPDATA_APPLY_PLAY);
  }

  /** Removes all applications to the player's team. */
  dropApplications(): void {
    this.applyPlyaArr = [];
    this.showApplications(false);
    Observer.ins().notify(TeamEvent.UPDATA_APPLY_PLAY);
  }

  /** Shows or hides the icon for applications. */
  showApplications(hasAny: boolean): void {
    pendingMessages.setWaiting(hasAny, MessageKind.Team, APPLICATIONS);
  }

  /** The captain calls the player to another map: asks him whether he wants to follow, as soon as he isn't busy. */
  isAcceptCall(map: number): void {
    const place = ConfigData.ins().WorldMapInfo[map];
    if (!place || map === GConst.curSceneId) return;
    notices.whenCalm(this, () => {
      const isStillNeeded = RoleModel.ins().info.groupid > 0 && map !== GConst.curSceneId;
      if (isStillNeeded)
        notices.confirm(`队伍将前往 [${place.areaName}]， 是否前往？`, this, this.okCallBack);
    });
  }

  /** The player has agreed to follow the captain. */
  okCallBack(): void {
    if (RoleModel.ins().info.groupid > 0) this.callFollowed.run();
    else notices.tip('你已不在队伍中，无法前往该场景');
  }

  /** Sets the player's team to the data that the server has sent. */
  setTeam(team: TeamVo): void {
    const { info } = RoleModel.ins();
    if (this.teamId > 0 && team.teamId !== this.teamId) this.quitTheTeam();
    info.groupid = team.teamId;
    info.group = team.teamId > 0 && team.leader === info.id ? CAPTAIN : 0;
    this.myTeamList = team;
    this.setLeader(team.leader);
  }

  /** Sets the captain of the player's team, and puts him first in the list of members. */
  setLeader(id: number): void {
    const team = this.myTeamList;
    if (!team) return;
    team.leader = id;
    team.members = captainFirst(team.members, id);
    for (const member of team.members) member.isleader = member.id === id ? CAPTAIN : 0;
    team.leaderMap = this.member(id)?.mapId ?? 0;
  }

  private member(id: number): TeamMemberVo | undefined {
    return this.getTeamMembers()?.find((entry) => entry.id === id);
  }
}
