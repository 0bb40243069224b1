import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { escapeMarkup } from '../../../toolkit';
import { ChatEvent } from '../../chat/ChatEvent';
import { FriendEvent } from './FriendEvent';
import { FriendModel } from './FriendModel';
import { FriendVo } from './FriendVo';
import { ADMIRER, KNOWN, STRANGER } from './fields';
import { KillPlayInfo } from './KillPlayInfo';

const readPlayer = (payload: GameByteArray) => readFields(payload, KNOWN, new FriendVo());
const readEnemy = (payload: GameByteArray) =>
  Object.assign(readPlayer(payload), { killNum: payload.readInt32() });
const readStranger = (payload: GameByteArray) => readFields(payload, STRANGER, new FriendVo());

type Answer = (payload: GameByteArray) => void;

/** Asks for friends, enemies and blocked players, and hears what becomes of them. */
export class FriendService extends BaseService {
  /** What each command brings. */
  private readonly answers: Record<number, Answer> = {
    [Commands.C1800]: (payload) => {
      for (const one of payload.readList(payload.readInt16(), () => readPlayer(payload)))
        this.model.upFriend(one);
      this.notify(FriendEvent.GET_FRIEND_LIST);
    },
    [Commands.C1801]: (payload) => {
      if (this.isRefused(Commands.C1801, payload.readByte())) return;
      this.model.upFriend(readPlayer(payload));
      notices.tip(Lang.get('tips_1409_1'));
      this.notify(FriendEvent.GET_ADD_FRIEND, 0);
    },
    [Commands.C1802]: (payload) => {
      if (payload.readByte() !== 0) return;
      this.model.upFriend(null, false, payload.readUint32());
      this.notify(FriendEvent.GET_DELETE_FRIEND, 0);
    },
    [Commands.C1803]: (payload) => {
      for (const one of payload.readList(payload.readInt16(), () => readPlayer(payload)))
        this.model.upBlack(one);
      this.notify(FriendEvent.GET_BLOCK_LIST);
    },
    [Commands.C1804]: (payload) => {
      if (this.isRefused(Commands.C1804, payload.readByte())) return;
      this.model.upBlack(readPlayer(payload));
      notices.tip(Lang.get('tips_1409_3'));
      this.notify(FriendEvent.GET_ADD_BLOCK_2006, 0);
    },
    [Commands.C1805]: (payload) => {
      if (payload.readByte() !== 0) return;
      this.model.upBlack(null, false, payload.readUint32());
      this.notify(FriendEvent.GET_DELETE_BLOCK, 0);
    },
    [Commands.C1806]: (payload) => {
      for (const one of payload.readList(payload.readUint16(), () => readEnemy(payload)))
        this.model.upEnemy(one);
      this.notify(FriendEvent.GET_ENEMY_LIST);
    },
    [Commands.C1807]: (payload) => {
      if (this.isRefused(Commands.C1807, payload.readByte())) return;
      this.model.upEnemy(readEnemy(payload));
      notices.tip(Lang.get('tips_1409_2'));
      this.notify(FriendEvent.GET_ADD_ENEMY_RESULT, 0);
    },
    [Commands.C1808]: (payload) => {
      if (payload.readByte() !== 0) return;
      this.model.upEnemy(null, false, payload.readUint32());
      this.notify(FriendEvent.GET_DELETE_ENEMY_RESULT, 0);
    },
    [Commands.C1810]: (payload) => {
      this.model.recommendInfo = payload.readList(payload.readUint32(), () => readStranger(payload));
      this.notify(FriendEvent.GET_RECOMMEND_INFO);
    },
    [Commands.C1811]: (payload) => {
      this.model.sousuoInfo = [readStranger(payload)];
      this.notify(FriendEvent.GET_SOUSUO_INFO);
    },
    [Commands.C1812]: (payload) => {
      const [time, mapid, pname] = [payload.readUint32(), payload.readUint32(), payload.readUTFString()];
      this.model.addKill(Object.assign(new KillPlayInfo(), { time, mapid, pname }));
      this.notify(FriendEvent.GET_KILL_INFO);
    },
    [Commands.C1813]: (payload) => {
      this.model.addPlayArr(readFields(payload, ADMIRER, new FriendVo()));
    },
    [Commands.C2003]: (payload) => {
      payload.readUint32();
      notices.tip(ZelLang.getLang('err_2003_0', escapeMarkup(payload.readUTFString())));
    },
    [Commands.C2007]: (payload) => {
      const values: [number, number, string] = [
        payload.readUint32(),
        payload.readByte(),
        payload.readUTFString(),
      ];
      this.notify(FriendEvent.GET_ADD_BLOCK_HANDLER_2007, values);
    },
  };

  constructor() {
    super();
    for (const command of Object.keys(this.answers)) this.regNetMsg(Number(command), this.onAnswer);
    this.regOnce(
      Commands.C1801,
      Commands.C1802,
      Commands.C1804,
      Commands.C1805,
      Commands.C1807,
      Commands.C1808,
    );
    Observer.ins().register(ChatEvent.PRIVATE_LINE, this.model, this.model.keepLine);
    this.model.restored.add(() => {
      // What was whispered meanwhile comes at once: whom the player doesn't want to hear must be known by then.
      this.reqFriendBlackList();
      this.sendlixianData();
      // Friends can be whispered to by their names.
      this.reqFriendList();
    });
  }

  reqGlobalData(): void {
    this.reqFriendList();
    this.reqEnemyList();
    this.reqFriendBlackList();
  }

  reqFriendList(): void {
    this.sendToServer(Commands.C1800);
  }

  reqFriendAdd(name: string, id: number): void {
    this.sendToServer(Commands.C1801, this.getBytes().writeUTFString(name).writeUint32(id));
  }

  reqFriendDelete(id: number): void {
    this.sendToServer(Commands.C1802, this.getBytes().writeUint32(id));
  }

  reqFriendBlackList(): void {
    this.sendToServer(Commands.C1803);
  }

  /** Only the lowest byte of the id travels: the server goes by the name. */
  reqFriendAddBlackName(name: string, id: number): void {
    this.sendToServer(Commands.C1804, this.getBytes().writeUTFString(name).writeByte(id));
  }

  reqFriendDeleteBlackName(id: number): void {
    this.sendToServer(Commands.C1805, this.getBytes().writeUint32(id));
  }

  reqEnemyList(): void {
    this.sendToServer(Commands.C1806);
  }

  reqEnemyAdd(name: string): void {
    this.sendToServer(Commands.C1807, this.getBytes().writeUTFString(name));
  }

  reqEnemyDelete(id: number): void {
    this.sendToServer(Commands.C1808, this.getBytes().writeUint32(id));
  }

  /** Asks for what happened while the player was away. */
  sendlixianData(): void {
    this.sendToServer(Commands.C1809);
  }

  sendTuijian(): void {
    this.sendToServer(Commands.C1810);
  }

  sendSouSuo(keyword: string): void {
    this.sendToServer(Commands.C1811, this.getBytes().writeUTFString(keyword));
  }

  private get model(): FriendModel {
    return FriendModel.ins();
  }

  private onAnswer(command: number, payload: GameByteArray): void {
    this.answers[command](payload);
  }

  private isRefused(command: Commands, result: number): boolean {
    if (result !== 0) this.showCmdError(command, result);
    return result !== 0;
  }
}
