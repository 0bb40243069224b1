import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Logger } from '../../core/Logger';
import { eventName } from '../../core/Observer';
import { parseList } from '../../core/parseJson';
import { TimerManager } from '../../core/TimerManager';
import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import type { GameByteArray } from '../../net/GameByteArray';
import { LONGEST_ANSWER_MS } from '../../net/Question';
import { ContainerId } from '../item/ItemContainer';
import { readItem } from '../item/readItem';
import type { SItem } from '../item/SItem';
import { onCounterChanged, onCounterReceived } from './counters';
import { PlayerMedal } from './PlayerMedal';
import { RoleModel } from './RoleModel';
import { RoleVo } from './RoleVo';
import { roleHooks } from './roleHooks';
import { SMyPersonal } from './SMyPersonal';
import { TurnModel } from './TurnModel';

/** The `flag` of gained experience that is shown flying to the experience bar. */
const FLYING = 1;
/** Milliseconds that gained experience needs to fly to the experience bar. The bar grows after this time. */
const EXP_EFFECT_MS = 1000;
/** Milliseconds after a claimed reward before the player can claim the next one. */
const REWARD_LOCK_MS = 1300;

export const RankEvent = {
  GET_OTHER_USER_INFO: eventName<[roles: RoleVo[]]>('getOtherUserinfo'),
  /** The server has sent a ranking. */
  GET_SENDRY: eventName('getSendry'),
};

/**
 * Handles the server's messages about the own player's data and about other players, and sends the requests for them.
 */
export class MyDetailService extends BaseService {
  static readonly MYDETAIL_INFO_UPDATE = eventName('mydetail_info_update');
  static readonly UPDATE_EXP = eventName<[flag?: number]>('update_exp');
  static readonly GET_ROLE_EQUIP = eventName<[items: Map<number, SItem>]>('getRoleEquip');
  static readonly UPDATE_ROLE_EQUIP = eventName('updateRoleEquip');
  static readonly UPDATE_ROLE_ONE_EQUIP = eventName<[item: unknown]>('update_role_one_equip');

  readonly myPersonalInfo = new SMyPersonal();
  readonly medal = new PlayerMedal();
  /** Whether the client has begun to load the player's first map. */
  isLoadScene = false;
  /** The battle power that the server has sent last; 0 until then. */
  lastPower = 0;
  /** Requests to claim the gift of a reincarnation level. */
  private readonly giftClaims = this.question<number>(Commands.C2363, 'oncePerSubject');

  constructor() {
    super();
    this.regOnce(Commands.C2361, Commands.C2362);
    this.regNetMsg(Commands.C1400, this.onOwnRole);
    this.regNetMsg(Commands.C1401, this.onRoleChanged);
    this.regNetMsg(Commands.C1402, this.onOtherRoles);
    this.regNetMsg(Commands.C1403, this.onOtherEquipment);
    this.regNetMsg(Commands.C1404, this.onExperience);
    this.regNetMsg(Commands.C1406, this.onCounterChange);
    this.regNetMsg(Commands.C1480, this.onCounters);
    this.regNetMsg(Commands.C1610, this.onCooldowns);
    this.regNetMsg(Commands.C1416, this.onServerLog);
    this.regNetMsg(Commands.C2565, this.onOnlineTime);
    this.regNetMsg(Commands.C2360, this.onZhuanInfo);
    this.regNetMsg(Commands.C2361, this.onZhuanShengRe);
    this.ignoreReplies(Commands.C2362);
    this.regNetMsg(Commands.C2363, this.onGetLiBaoBack);
  }

  // Requests to the server

  reqServerOnEnter(): void {
    this.sendToServer(Commands.C1307);
  }

  /** Asks for all of the own player's data. */
  askForRole(): void {
    this.sendToServer(Commands.C1400);
  }

  reqOtherUserInfo(ids: readonly number[]): void {
    const bytes = this.getBytes().writeInt16(ids.length);
    for (const id of ids) bytes.writeInt32(id);
    this.sendToServer(Commands.C1402, bytes);
  }

  /** Asks for the equipment of another player. */
  getEquip(roleId = 0): void {
    this.sendToServer(Commands.C1403, this.getBytes().writeInt32(roleId).writeInt32(0));
  }

  /** Claims the reward of a reincarnation task. Returns whether the request was sent. */
  getTurnReward(task: number): boolean {
    if (!this.sendToServer(Commands.C2361, this.getBytes().writeInt32(task))) return false;
    const turn = TurnModel.ins();
    turn.isSendReward = true;
    turn.isClickReward = true;
    // If the answer never arrives, the player must still be able to claim other rewards.
    TimerManager.once(LONGEST_ANSWER_MS, turn, turn.unlockReward);
    return true;
  }

  /** Raises the player to the next reincarnation level. */
  onsendZhuanSheng(): void {
    this.sendToServer(Commands.C2362);
  }

  /** Claims the gift of a reincarnation level. */
  claimTurnGift(level: number): void {
    this.sendToServer(this.giftClaims, this.getBytes().writeInt32(level), level);
  }

  /** Tells the server whether the player is an adult, and asks how long he has been online. */
  reqFcm(): void {
    this.sendToServer(Commands.C2565, this.getBytes().writeUint32(GConst.loginParams.isAdult() ? 1 : 0));
  }

  // Handlers for the own player's data

  /** The server has sent all of the own player's data. */
  private onOwnRole(command: number, payload: GameByteArray): void {
    if (!RoleModel.ins().parser(payload, command)) return;
    const { info } = RoleModel.ins();
    GConst.MYJOB = info.job;
    roleHooks.jobChanged.run();
    this.lastPower = info.power;
    if (!this.isLoadScene) {
      this.isLoadScene = true;
      roleHooks.enterMap.run(info.sceneid, info.x, info.y);
    }
    this.notify(MyDetailService.MYDETAIL_INFO_UPDATE);
    this.notify(MyDetailService.UPDATE_EXP);
    this.notify(MyselfEvent.MY_INFO_BACK);
  }

  /** The server has sent changes of the own player's data. */
  private onRoleChanged(command: number, payload: GameByteArray): void {
    const { info } = RoleModel.ins();
    const { level: levelBefore, zslevel: turnBefore } = info;
    if (!RoleModel.ins().parser(payload, command)) return;
    if (info.job !== GConst.MYJOB) {
      GConst.MYJOB = info.job;
      roleHooks.jobChanged.run();
    }
    if (info.level !== levelBefore) this.notifyLevel(levelBefore);
    if (info.zslevel !== turnBefore) this.notifyTurn();
    if (info.power !== this.lastPower && this.lastPower !== 0) {
      roleHooks.powerChanged.run(info.power, info.power - this.lastPower);
    }
    this.lastPower = info.power;
    this.notify(MyDetailService.MYDETAIL_INFO_UPDATE);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** Tells windows and other features that the player has a new level. */
  private notifyLevel(levelBefore: number): void {
    if (levelBefore !== 0) this.notify(operationEvents.EXCEPT_PLAYER_LEVEL_UP, levelBefore);
    roleHooks.medalProgress.run('level');
    this.notify(operationEvents.PLAYER_LEVEL_UP, levelBefore);
    roleHooks.findBetterEquipment.run();
    this.notify(GameEvent.SDK_SUB_USER);
  }

  /**
   * Tells windows and other features that the player has a new reincarnation level. The server sends it in two messages,
   * in any order. Only the first of them changes the level, so the player is told once.
   */
  private notifyTurn(): void {
    // Until all of the player's data has arrived, he is only logging in, and his level isn't new.
    if (RoleModel.ins().info.isinit) return;
    const turn = TurnModel.ins();
    turn.isStopRefReward = turn.isClickReward;
    this.notify(GameEvent.PLAYER_TURN_LEVEL_UP);
    roleHooks.findBetterEquipment.run();
  }

  private onExperience(_command: number, payload: GameByteArray): void {
    RoleModel.ins().info.exp = Number(payload.readUTFString());
    const gain = Number(payload.readUTFString());
    const flag = payload.readInt32();
    if (!(gain > 0)) return;
    // `false` starts a new timer for each gain, so that a later gain doesn't cancel this one.
    if (flag === FLYING) TimerManager.once(EXP_EFFECT_MS, this, this.showExpChange, [flag], false);
    else this.notify(MyDetailService.UPDATE_EXP, flag);
    roleHooks.experienceGained.run(gain, flag);
  }

  private showExpChange(flag: number): void {
    this.notify(MyDetailService.UPDATE_EXP, flag);
  }

  private onCounterChange(_command: number, payload: GameByteArray): void {
    const index = payload.readUint16();
    const value = payload.readUint32();
    this.myPersonalInfo.setData(index, value);
    onCounterChanged(index, value);
  }

  private onCounters(_command: number, payload: GameByteArray): void {
    for (let left = payload.readUint16(); left > 0; left--) {
      const index = payload.readUint16();
      this.myPersonalInfo.setData(index, payload.readUint32());
      onCounterReceived(index);
    }
  }

  private onCooldowns(_command: number, payload: GameByteArray): void {
    for (let left = payload.readUint32(); left > 0; left--) {
      roleHooks.skillCooldown.run(payload.readUint32(), payload.readInt32());
    }
  }

  private onServerLog(_command: number, payload: GameByteArray): void {
    Logger.info(payload.readUTFString());
  }

  private onOnlineTime(_command: number, payload: GameByteArray): void {
    GConst.MY_LOGIN_INFO.onlineTime = payload.readUint32();
    GConst.MY_LOGIN_INFO.totalOnlineTime = payload.readUint32();
    this.notify(GameEvent.SDK_SUB_TIME);
  }

  // Handlers for the data of other players

  private onOtherRoles(_command: number, payload: GameByteArray): void {
    const records = parseList(payload.readUTFString());
    if (!records) return;
    const roles = records.map((record) => {
      const role = new RoleVo();
      role.setDetail(record as Record<string, unknown>);
      return role;
    });
    this.notify(RankEvent.GET_OTHER_USER_INFO, roles);
  }

  /** The server has sent the equipment or the jewels of another player. Jewels are listed by id, equipment by slot. */
  private onOtherEquipment(_command: number, payload: GameByteArray): void {
    const playId = payload.readUint32();
    const containerId = payload.readUint8();
    const read = () => Object.assign(readItem(payload, containerId), { playId });
    const items = payload.readList(payload.readUint16(), read);
    const areJewels = containerId === ContainerId.jewel;
    const byKey = new Map(items.map((item) => [areJewels ? item.id : item.index, item]));
    if (containerId === ContainerId.equip) this.notify(MyDetailService.GET_ROLE_EQUIP, byKey);
    else if (areJewels) roleHooks.otherContainer.run(playId, containerId, byKey);
  }

  // Handlers for data about reincarnation

  /**
   * The server has sent the player's reincarnation level, the bosses that he has killed for it, and the claimed gifts.
   */
  private onZhuanInfo(_command: number, payload: GameByteArray): void {
    const turn = TurnModel.ins();
    const { info } = RoleModel.ins();
    // The server may leave out all fields after the level.
    const readOptional = () => (payload.bytesAvailable > 0 ? payload.readInt32() : undefined);
    const level = payload.readInt32();
    const kills = readOptional() ?? 0;
    readOptional();
    const gifts = readOptional();
    const hasNewGifts = gifts !== undefined && turn.saveTurnRe(gifts);
    if (level !== info.zslevel) {
      info.zslevel = level;
      this.notifyTurn();
    }
    if (kills !== turn.killBossNum) {
      turn.killBossNum = kills;
      this.notify(GameEvent.UP_ZHUAN_TASK_KILL_NUM);
    }
    if (hasNewGifts) this.notify(GameEvent.TURN_GIFTS_CHANGED);
    this.notify(operationEvents.ACTIVITY_RED_UPDATE);
  }

  /** The server has sent the tasks whose rewards the player has claimed. */
  private onZhuanShengRe(_command: number, payload: GameByteArray): void {
    const turn = TurnModel.ins();
    const before = turn.turnReward.length;
    turn.turnReward = payload.readList(payload.readInt32(), () => payload.readInt32());
    // The claim was refused. Without this call, the window would show the effect of a success.
    if (turn.turnReward.length <= before) turn.unlockReward();
    this.notify(GameEvent.UPDATE_ZS_REWARD_BACK);
    TimerManager.once(REWARD_LOCK_MS, turn, turn.unlockReward);
  }

  /** The server has answered a request to claim the gift of a reincarnation level. */
  private onGetLiBaoBack(_command: number, payload: GameByteArray): void {
    const level = this.giftClaims.answeredSubject ?? 0;
    if (payload.readUint8() !== 0) return;
    const turn = TurnModel.ins();
    turn.isStopRefReward = false;
    turn.isClickReward = false;
    this.notify(GameEvent.PLAYER_TURN_GET_REWARD_UP, level);
  }
}
