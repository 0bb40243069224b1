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
import { addOnce, remove } from './TeamModel';
import { TeamRequests } from './TeamRequests';

/** Codes that aren't refusals. */
const APPLIED = 7;
const DECLINED = 1;
const CALLED = 2;
const OWN_TEAM_TAB = 1;

const RENAMING: Record<number, string> = {
  1: '名字过长',
  2: '非法名字',
  3: '不是队长',
  4: '名字重复',
};

type Answer = (payload: GameByteArray) => void;

/** Says what the configuration has to say to a result. */
function tellResult(command: Commands, result: number): void {
  notices.tip(Lang.get(`team_${command}_${result}`));
}

/** Makes, joins, leads and leaves teams, and hears what becomes of them. */
export class TeamService extends TeamRequests {
  /** What each command brings. */
  private readonly answers: Record<number, Answer> = {
    [Commands.C1830]: (payload) => {
      const result = payload.readUint8();
      this.awaitTeam();
      if (result === 0) this.role.group = 1;
      else tellResult(Commands.C1830, result);
      this.notify(TeamEvent.GET_TEAM_CREATE_RESULT, Commands.C1830, result);
    },
    [Commands.C1831]: (payload) => {
      if (this.model.myTeamList) this.model.myTeamList.mode = payload.readUint8();
    },
    [Commands.C1832]: (payload) => this.onJoined(payload.readUint8()),
    [Commands.C1833]: () => {
      if (!this.model.isMyleader()) return;
      this.model.showApplications(true);
      this.askForApplicants();
    },
    [Commands.C1834]: (payload) => {
      const result = payload.readUint8();
      if (result === 0) this.sendTeamList();
      if (result === DECLINED) {
        remove(this.model.applyId, payload.readUint32());
        this.notify(TeamEvent.GET_TEAM_JOIN_REQ_RESULT);
      }
      tellResult(Commands.C1834, result);
      this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1834);
    },
    [Commands.C1835]: (payload) => {
      const id = payload.readUint32();
      if (id === this.role.id) {
        this.showCmdError(Commands.C1835, 1);
        this.model.quitTheTeam();
      }
      this.model.getRemoveMember(id);
      this.notify(TeamEvent.GET_TEAM_LEAVE_RESULT, Commands.C1835, id);
      this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1835);
    },
    [Commands.C1836]: (payload) => {
      const result = payload.readUint8();
      const { model } = this;
      const invited = this.InviteSend.answeredSubject;
      if (result === 0) {
        this.sendTeamList();
        if (invited !== undefined) addOnce(model.InviteId, invited);
      }
      this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
      tellResult(Commands.C1836, result);
    },
    [Commands.C1837]: (payload) => this.model.setinvitePlyaData(readInvitation(payload)),
    [Commands.C1838]: (payload) => {
      const result = payload.readUint8();
      if (result === DECLINED) {
        remove(this.model.InviteId, payload.readUint32());
        this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
        return;
      }
      if (result === 0) {
        this.awaitTeam();
        this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1838);
      }
      tellResult(Commands.C1838, result);
    },
    [Commands.C1839]: (payload) => {
      const result = payload.readUint8();
      if (result === 0) this.model.quitTheTeam();
      this.notify(TeamEvent.GET_TEAM_DISMISS_RESULT, Commands.C1839, result, this.model.myTeamList);
      this.tellRefusal(Commands.C1839, result);
    },
    [Commands.C1840]: (payload) => {
      const result = payload.readUint8();
      this.notify(TeamEvent.GET_TEAM_KICKED_OUT_RESULT, result);
      this.tellRefusal(Commands.C1840, result);
    },
    [Commands.C1841]: (payload) => this.onTeam(payload),
    [Commands.C1842]: (payload) => this.tellRefusal(Commands.C1842, payload.readUint32()),
    [Commands.C1843]: (payload) => {
      const id = payload.readUint32();
      this.model.setLeader(id);
      // What was asked of the old captain, or by him, is over.
      notices.withdraw(this.model);
      this.notify(TeamEvent.GET_TEAM_NEW_CAPTAIN, Commands.C1843, id);
      const leads = id === this.role.id;
      this.role.group = leads ? 1 : 0;
      if (!leads) this.model.dropApplications();
      this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1843);
    },
    [Commands.C1844]: () => {
      this.model.quitTheTeam();
      this.showCmdError(Commands.C1844, 0);
    },
    [Commands.C1845]: (payload) => this.onMemberJoined(payload),
    [Commands.C1846]: (payload) => {
      const page = new NearbyTeamListVo();
      page.num = payload.readUint16();
      page.page = payload.readUint8();
      const teams = payload.readList(payload.readUint16(), () => readTeam(payload));
      const own = teams.find(({ members }) => members.some(({ id }) => id === this.role.id));
      if (own) this.role.groupid = own.teamId;
      this.model.teamList = teams;
      this.notify(TeamEvent.GET_NEARBY_TEAM_LIST, Commands.C1846, page);
    },
    [Commands.C1847]: (payload) => {
      const page = new NearbyPlayerListVo();
      page.num = payload.readUint16();
      page.page = payload.readUint8();
      page.players = payload.readList(payload.readUint16(), () => readNearbyPlayer(payload));
      this.notify(TeamEvent.GET_NEARBY_PLAYER_LIST, Commands.C1847, page);
    },
    [Commands.C1848]: (payload) => {
      const result = payload.readUint32();
      if (result !== 0) this.notify(TeamEvent.GET_TEAM_LEAVE_FAIL_RESULT, Commands.C1848, result);
    },
    [Commands.C1849]: (payload) => {
      const mates = new TeammateListVo();
      mates.teammates = payload.readList(payload.readUint16(), () => readTeammate(payload));
      this.notify(TeamEvent.GET_TEAMMATE_LIST, Commands.C1849, mates);
    },
    [Commands.C1851]: (payload) => {
      const result = payload.readByte();
      if (result !== 0) notices.tip(Lang.get(`guild_boss${result === 3 ? 4 : result}`));
    },
    [Commands.C1852]: (payload) => {
      const [result, map] = [payload.readUint8(), payload.readInt32()];
      if (result === CALLED) this.model.isAcceptCall(map);
      else tellResult(Commands.C1852, result);
    },
    [Commands.C1854]: (payload) => {
      const result = payload.readUint8();
      if (result === 0) {
        notices.tip('修改成功');
        WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_TEAM_EDIT);
      } else if (result in RENAMING) notices.tip(RENAMING[result]);
    },
    [Commands.C1855]: (payload) => {
      this.model.setTeamName(payload.readUTFString());
      this.notify(TeamEvent.GET_TEAM_NAME_UPDATE, Commands.C1855);
    },
    [Commands.C1856]: (payload) => this.notify(operationEvents.SHOW_TEAMMATE_POS, payload.readUTFString()),
    [Commands.C1857]: (payload) => tellResult(Commands.C1857, payload.readUint8()),
    [Commands.C1858]: (payload) => {
      this.model.applyPlyaArr = payload.readList(payload.readUint32(), () => readApplication(payload));
      this.notify(TeamEvent.UPDATA_APPLY_PLAY);
      if (this.model.isMyleader()) this.model.showApplications(this.model.applyPlyaArr.length > 0);
    },
    [Commands.C1859]: (payload) => {
      const [id, name] = [payload.readUint32(), escapeMarkup(payload.readUTFString())];
      const agree = { label: '同 意', run: () => this.sendTeamChangeCaptain(id) };
      const refuse = { label: '拒 绝', run: () => this.refuseLead(id) };
      notices.whenCalm({}, () => {
        if (this.model.isMyleader()) notices.choose(`${name}申请成为队长`, this.model, agree, refuse);
      });
    },
    [Commands.C1860]: () => notices.whenCalm({}, () => notices.alert('队长拒绝了你的申请')),
    [Commands.C1861]: (payload) => this.model.getRemoveApplyID(payload.readUint32()),
    [Commands.C2620]: (payload) => {
      const one = parseObject(payload.readUTFString());
      if (!one) return;
      const [id, health, maxHealth] = [one.id, one.health, one.maxHealth].map(Number);
      this.model.updateMenmber({ id, health, maxHealth });
      this.notify(TeamEvent.GET_TEAM_LIST, Commands.C2620, this.model.myTeamList);
    },
  };

  constructor() {
    super();
    for (const command of Object.keys(this.answers)) this.regNetMsg(Number(command), this.onAnswer);
    this.model.callFollowed.add(() => this.followCaptain());
  }

  private onAnswer(command: number, payload: GameByteArray): void {
    this.answers[command](payload);
  }

  private tellRefusal(command: Commands, result: number): void {
    if (result !== 0) this.showCmdError(command, result);
  }

  /** The player is in a new team: asks for it. */
  private awaitTeam(): void {
    this.model.isCreate = true;
    this.sendTeamList();
  }

  private onJoined(result: number): void {
    const { model } = this;
    if (result === 0) {
      this.awaitTeam();
      this.role.group = 0;
    }
    tellResult(Commands.C1832, result);
    // A captain's yes comes unasked, long after the answer to the request.
    const team = result === 0 ? undefined : this.applySend.answeredSubject;
    if (result !== APPLIED || team === undefined) return;
    addOnce(model.applyId, team);
    this.notify(TeamEvent.GET_TEAM_JOIN_REQ_RESULT);
  }

  private onTeam(payload: GameByteArray): void {
    const { model } = this;
    model.setTeam(readTeam(payload));
    if (model.isCreate) {
      model.isCreate = false;
      this.notify(GameEvent.CHANGE_TEAM_OR_TASK_PANEL, model.getTeamPanelType(0), 1);
    }
    if (model.teamId > 0) for (const { id } of [...model.invitePlyaArr]) model.removeInvitePlya(id);
    model.InviteId = model.InviteId.filter((id) => !model.isTeamMember(id));
    // In the attack mode for teams, members' names have another colour.
    this.notify(operationEvents.PK_MODE_CHANGED);
    this.notify(TeamEvent.GET_TEAM_INVITE_REQ_RESULT);
    this.notify(TeamEvent.GET_TEAM_LIST, Commands.C1841, model.myTeamList);
  }

  private onMemberJoined(payload: GameByteArray): void {
    const { model } = this;
    const { id, name } = readMember(payload);
    if (!model.isTeamMember(id)) {
      notices.tip(`${escapeMarkup(name)}加入了队伍`);
      if (id === this.role.id) this.showOwnTeam();
    }
    this.sendTeamList();
    this.notify(TeamEvent.GET_TEAM_MEMBER_UPDATE, Commands.C1845);
  }

  /** A captain may say yes at any time: what the player looks at stays until he has closed it. */
  private showOwnTeam(): void {
    const { WINDOW_MODULE_TEAM } = GConst;
    if (WindowManager.ins().isShow(WINDOW_MODULE_TEAM)) {
      this.notify(TeamEvent.ENTRY_TEAM, OWN_TEAM_TAB);
      return;
    }
    notices.whenCalm({}, () => {
      if (this.model.teamId > 0) ViewOpenManager.ins().openWindow(WINDOW_MODULE_TEAM, [OWN_TEAM_TAB]);
    });
  }
}
