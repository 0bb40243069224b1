import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { parseObject } from '../../core/parseJson';
import { Lang } from '../../core/texts/Lang';
import { WindowManager } from '../../core/windows/WindowManager';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { escapeMarkup } from '../../toolkit';
import {
  readApplication,
  readInvitation,
  readMember,
  readNearbyPlayer,
  readTeam,
  readTeammate,
} from './readTeam';
import { NearbyPlayerListVo, NearbyTeamListVo, TeammateListVo } from './records';
import { TeamEvent } from './TeamEvent';
import { addOnce, CAPTAIN, remove } from './TeamModel';
import { TeamRequests } from './TeamRequests';

/** Most answers begin with a result. This one means that the request was granted. */
const GRANTED = 0;
/** Result of `C1832`: the captain must still agree. */
const APPLIED = 7;
/** Result of `C1834` and `C1838`: another player has refused. */
const DECLINED = 1;
/** Result of `C1852`: the captain calls the player. */
const CALLED = 2;
/** Tab of the team window with the player's own team. */
const OWN_TEAM_TAB = 1;

/** Messages for the reasons why a team can't be renamed. */
const RENAMING: Record<number, string> = {
  1: '名字过长',
  2: '非法名字',
  3: '不是队长',
  4: '名字重复',
};

type Handler = (payload: GameByteArray) => void;

/** Shows the text for a result, if the tables contain one. */
function showResult(command: Commands, result: number): void {
  notices.tip(Lang.get(`team_${command}_${result}`));
}

/** Receives everything that the server sends about teams. The requests are in `TeamRequests`. */
export class TeamService extends TeamRequests {
  private readonly handlers: Record<number, Handler> = {
    // Answers to the player's own requests
    [Commands.C1830]: (payload) => this.onCreated(payload.readUint8()),
    [Commands.C1832]: (payload) => this.onApplied(payload.readUint8()),
    [Commands.C1834]: (payload) => this.onApplicationAnswered(payload),
    [Commands.C1836]: (payload) => this.onInvited(payload.readUint8()),
    [Commands.C1838]: (payload) => this.onInvitationAnswered(payload),
    [Commands.C1840]: (payload) => this.onMemberRemoved(payload.readUint8()),
    [Commands.C1842]: (payload) => this.showRefusal(Commands.C1842, payload.readUint32()),
    [Commands.C1848]: (payload) => this.onLeaveRefused(payload.readUint32()),
    [Commands.C1851]: (payload) => this.onDungeonAnswer(payload.readByte()),
    [Commands.C1854]: (payload) => this.onRenameAnswer(payload.readUint8()),
    [Commands.C1857]: (payload) => showResult(Commands.C1857, payload.readUint8()),
    [Commands.C1860]: () => this.onLeadRefused(),
    // Invitations and applications of other players
    [Commands.C1833]: () => this.onApplication(),
    [Commands.C1837]: (payload) => this.model.setinvitePlyaData(readInvitation(payload)),
    [Commands.C1858]: (payload) => this.onApplications(payload),
    [Commands.C1859]: (payload) => this.onLeadWanted(payload),
    [Commands.C1861]: (payload) => this.model.getRemoveApplyID(payload.readUint32()),
    // Changes of the player's team
    [Commands.C1831]: (payload) => this.onMode(payload),
    [Commands.C1835]: (payload) => this.onMemberLeft(payload.readUint32()),
    [Commands.C1839]: (payload) => this.onDismissed(payload.readUint8()),
    [Commands.C1841]: (payload) => this.onTeam(payload),
    [Commands.C1843]: (payload) => this.onNewCaptain(payload.readUint32()),
    [Commands.C1844]: () => this.onRemoved(),
    [Commands.C1845]: (payload) => this.onMemberJoined(payload),
    [Commands.C1849]: (payload) => this.onTeammates(payload),
    [Commands.C1852]: (payload) => this.onCall(payload),
    [Commands.C1855]: (payload) => this.onRenamed(payload.readUTFString()),
    [Commands.C1856]: (payload) => this.notify(operationEvents.SHOW_TEAMMATE_POS, payload.readUTFString()),
    [Commands.C2620]: (payload) => this.onHealth(payload.readUTFString()),
    // Teams and players nearby
    [Commands.C1846]: (payload) => this.onNearbyTeams(payload),
    [Commands.C1847]: (payload) => this.onNearbyPlayers(payload),
  };

  constructor() {
    super();
    for (const command of Object.keys(this.handlers)) this.regNetMsg(Number(command), this.onCommand);
    this.model.callFollowed.add(() => this.followCaptain());
  }

  private onCommand(command: number, payload: GameByteArray): void {
    this.handlers[command](payload);
  }

  private showRefusal(command: Commands, result: number): void {
    if (result !== GRANTED) this.showCmdError(command, result);
  }

  /** The player has a new team: asks for its data. */
  private askForNewTeam(): void {
    this.model.isCreate = true;
    this.sendTeamList();
  }

  private onCreated(result: number): void {
    this.askForNewTeam();
    if (result === GRANTED) this.role.group = CAPTAIN;
    else showResult(Commands.C1830, result);
    this.notify(TeamEvent.GET_TEAM_CREATE_RESULT, Commands.C1830, result);
  }

  /**
   * The answer to the player's application to a team. If the captain must still agree, a second answer with `GRANTED`
   * follows when he does.
   */
  private onApplied(result: number): void {
    if (result === GRANTED) {
      this.askForNewTeam();
      this.role.group = 0;
    }
    showResult(Commands.C1832, result);
    const team = this.applySend.answeredSubject;
    if (result !== APPLIED || team === undefined) return;
    addOnce(this.model.applyId, team);
    this.notify(TeamEvent.GET_TEAM_JOIN_REQ_RESULT);
  }

  /** The player has answered an application to his team, or a captain has refused the player's own one. */
  private onApplicationAnswered(payload: GameByteArray): void {
    const result = payload.readUint8();
    if (result === GRANTED) this.sendTeamList();
    if (result === DECLINED) {
      remove(this.model.applyId, payload.readUint32());
      this.notify(TeamEvent.GET_TEAM_JOIN_REQ_RESULT);
    }
    showResult(Commands.C1834, result);
    this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1834);
  }

  private onInvited(result: number): void {
    const invited = this.InviteSend.answeredSubject;
    if (result === GRANTED) {
      this.sendTeamList();
      if (invited !== undefined) addOnce(this.model.InviteId, invited);
    }
    this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
    showResult(Commands.C1836, result);
  }

  /** The player has answered an invitation, or another player has refused the player's own one. */
  private onInvitationAnswered(payload: GameByteArray): void {
    const result = payload.readUint8();
    if (result === DECLINED) {
      remove(this.model.InviteId, payload.readUint32());
      this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
      return;
    }
    if (result === GRANTED) {
      this.askForNewTeam();
      this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1838);
    }
    showResult(Commands.C1838, result);
  }

  private onMemberRemoved(result: number): void {
    this.notify(TeamEvent.GET_TEAM_KICKED_OUT_RESULT, result);
    this.showRefusal(Commands.C1840, result);
  }

  private onLeaveRefused(result: number): void {
    if (result !== GRANTED) this.notify(TeamEvent.GET_TEAM_LEAVE_FAIL_RESULT, Commands.C1848, result);
  }

  /**
   * The answer to the request to enter the team's dungeon. The texts for refusals are shared with the guild's boss,
   * where the text for result 3 has number 4.
   */
  private onDungeonAnswer(result: number): void {
    if (result !== GRANTED) notices.tip(Lang.get(`guild_boss${result === 3 ? 4 : result}`));
  }

  private onRenameAnswer(result: number): void {
    if (result === GRANTED) {
      notices.tip('修改成功');
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_TEAM_EDIT);
    } else if (result in RENAMING) notices.tip(RENAMING[result]);
  }

  private onLeadRefused(): void {
    notices.whenCalm({}, () => notices.alert('队长拒绝了你的申请'));
  }

  private onApplication(): void {
    if (this.model.isMyleader()) this.model.showApplications(true);
    // Also without the data of the player's team, which may arrive later: `onApplications` then shows the icon.
    this.askForApplicants();
  }

  private onApplications(payload: GameByteArray): void {
    const { model } = this;
    model.applyPlyaArr = payload.readList(payload.readUint32(), () => readApplication(payload));
    this.notify(TeamEvent.UPDATA_APPLY_PLAY);
    if (model.isMyleader()) model.showApplications(model.applyPlyaArr.length > 0);
  }

  /** A member wants to become the captain: asks the player, if he is still the captain by then. */
  private onLeadWanted(payload: GameByteArray): void {
    const id = payload.readUint32();
    const name = escapeMarkup(payload.readUTFString());
    const agree = { label: '同 意', run: () => this.sendTeamChangeCaptain(id) };
    const refuse = { label: '拒 绝', run: () => this.refuseLead(id) };
    notices.whenCalm({}, () => {
      if (this.model.isMyleader()) notices.choose(`${name}申请成为队长`, this.model, agree, refuse);
    });
  }

  private onMode(payload: GameByteArray): void {
    if (this.model.myTeamList) this.model.myTeamList.mode = payload.readUint8();
  }

  private onMemberLeft(id: number): void {
    if (id === this.role.id) {
      this.showCmdError(Commands.C1835, 1);
      this.model.quitTheTeam();
    }
    this.model.getRemoveMember(id);
    this.notify(TeamEvent.GET_TEAM_LEAVE_RESULT, Commands.C1835, id);
    this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1835);
  }

  private onDismissed(result: number): void {
    if (result === GRANTED) this.model.quitTheTeam();
    this.notify(TeamEvent.GET_TEAM_DISMISS_RESULT, Commands.C1839, result, this.model.myTeamList);
    this.showRefusal(Commands.C1839, result);
  }

  /** The captain has removed the player from the team. */
  private onRemoved(): void {
    this.model.quitTheTeam();
    this.showCmdError(Commands.C1844, 0);
  }

  private onTeam(payload: GameByteArray): void {
    const { model } = this;
    model.setTeam(readTeam(payload));
    if (model.isCreate) {
      model.isCreate = false;
      this.notify(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, model.getTeamPanelType(0), 1);
    }
    if (model.teamId > 0) {
      for (const { id } of [...model.invitePlyaArr]) model.removeInvitePlya(id);
    }
    model.InviteId = model.InviteId.filter((id) => !model.isTeamMember(id));
    // In the attack mode for teams, the names of members have another colour.
    this.notify(operationEvents.PK_MODE_CHANGED);
    this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
    this.notify(TeamEvent.GET_TEAM_LIST, Commands.C1841, model.myTeamList);
    if (model.teamId === 0) model.isUnseen = false;
    if (model.isUnseen) this.showOwnTeam();
  }

  private onNewCaptain(id: number): void {
    this.model.setLeader(id);
    // Questions to the old captain, and his own questions, have no meaning any more.
    notices.withdraw(this.model);
    this.notify(TeamEvent.GET_TEAM_NEW_CAPTAIN, Commands.C1843, id);
    const isOwnPlayer = id === this.role.id;
    this.role.group = isOwnPlayer ? CAPTAIN : 0;
    if (!isOwnPlayer) this.model.dropApplications();
    this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1843);
  }

  private onMemberJoined(payload: GameByteArray): void {
    const { id, name } = readMember(payload);
    if (!this.model.isTeamMember(id)) {
      notices.tip(`${escapeMarkup(name)}加入了队伍`);
      if (id === this.role.id) this.model.isUnseen = true;
    }
    this.sendTeamList();
    this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1845);
  }

  /** Shows the player's new team. A captain may agree at any time, so this waits until the player isn't busy. */
  private showOwnTeam(): void {
    const { WINDOW_MODULE_TEAM } = GConst;
    const { model } = this;
    if (WindowManager.ins().isShow(WINDOW_MODULE_TEAM)) {
      model.isUnseen = false;
      this.notify(TeamEvent.ENTRY_TEAM, OWN_TEAM_TAB);
      return;
    }
    notices.whenCalm(this, () => {
      // He may have looked at his team himself, or have left it.
      if (!model.isUnseen) return;
      model.isUnseen = false;
      ViewOpenManager.ins().openWindow(WINDOW_MODULE_TEAM, [OWN_TEAM_TAB]);
    });
  }

  private onTeammates(payload: GameByteArray): void {
    const mates = new TeammateListVo();
    mates.teammates = payload.readList(payload.readUint16(), () => readTeammate(payload));
    this.notify(TeamEvent.GET_TEAMMATE_LIST, Commands.C1849, mates);
  }

  /** The captain calls the player to a map. Other results answer the player's own call. */
  private onCall(payload: GameByteArray): void {
    const result = payload.readUint8();
    const map = payload.readInt32();
    if (result === CALLED) this.model.isAcceptCall(map);
    else showResult(Commands.C1852, result);
  }

  private onRenamed(name: string): void {
    this.model.setTeamName(name);
    this.notify(TeamEvent.GET_TEAM_NAME_UPDATE, Commands.C1855);
  }

  private onHealth(text: string): void {
    const member = parseObject(text);
    if (!member) return;
    const id = Number(member.id);
    const health = Number(member.health);
    const maxHealth = Number(member.maxHealth);
    this.model.updateMenmber({ id, health, maxHealth });
    this.notify(TeamEvent.GET_TEAM_LIST, Commands.C2620, this.model.myTeamList);
  }

  private onNearbyTeams(payload: GameByteArray): void {
    const page = new NearbyTeamListVo();
    page.num = payload.readUint16();
    page.page = payload.readUint8();
    const teams = payload.readList(payload.readUint16(), () => readTeam(payload));
    const ownTeam = teams.find(({ members }) => members.some(({ id }) => id === this.role.id));
    if (ownTeam) this.role.groupid = ownTeam.teamId;
    this.model.teamList = teams;
    this.notify(TeamEvent.GET_NEARBY_TEAM_LIST, Commands.C1846, page);
  }

  private onNearbyPlayers(payload: GameByteArray): void {
    const page = new NearbyPlayerListVo();
    page.num = payload.readUint16();
    page.page = payload.readUint8();
    page.players = payload.readList(payload.readUint16(), () => readNearbyPlayer(payload));
    this.notify(TeamEvent.GET_NEARBY_PLAYER_LIST, Commands.C1847, page);
  }
}
