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
import { KillPlayInfo } from './KillPlayInfo';
import { FOUND_PLAYER, FRIEND_REQUEST, LISTED_PLAYER } from './playerFields';

/** Reads a player of the friend list or the blacklist. */
const readPlayer = (payload: GameByteArray) => readFields(payload, LISTED_PLAYER, new FriendVo());
/** Reads a player of the list of enemies. The last number says how often he has killed the own player. */
const readEnemy = (payload: GameByteArray) =>
  Object.assign(readPlayer(payload), { killNum: payload.readInt32() });
/** Reads a player from a search or a recommendation. */
const readFoundPlayer = (payload: GameByteArray) => readFields(payload, FOUND_PLAYER, new FriendVo());

/** Sends requests about friends, enemies and blocked players, and stores the answers in `FriendModel`. */
export class FriendService extends BaseService {
  constructor() {
    super();
    this.listenForFriends();
    this.listenForBlockedPlayers();
    this.listenForEnemies();
    this.regNetMsg(Commands.C1810, this.onRecommendations);
    this.regNetMsg(Commands.C1811, this.onSearchResult);
    this.regNetMsg(Commands.C1812, this.onKilled);
    Observer.ins().register(ChatEvent.PRIVATE_LINE, this.model, this.model.keepLine);
    this.model.restored.add(() => this.askForMissedNews());
  }

  /** Asks for the lists of friends, enemies and blocked players. */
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

  /** Blocks a player. The server finds him by his name; of the id, only the lowest byte is sent. */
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

  /** Asks for the private messages that arrived, and the deaths that happened, while the player was offline. */
  sendlixianData(): void {
    this.sendToServer(Commands.C1809);
  }

  /** Asks for players whom the server recommends as friends. */
  sendTuijian(): void {
    this.sendToServer(Commands.C1810);
  }

  /** Searches for a player by his name. */
  sendSouSuo(keyword: string): void {
    this.sendToServer(Commands.C1811, this.getBytes().writeUTFString(keyword));
  }

  private get model(): FriendModel {
    return FriendModel.ins();
  }

  private askForMissedNews(): void {
    // Ask for the blacklist before the missed messages: messages of blocked players must not be shown.
    this.reqFriendBlackList();
    this.sendlixianData();
    // The chat needs the friends, too: the player can write to them by their names.
    this.reqFriendList();
  }

  /** If `result` is an error (not 0), shows its text and returns true. */
  private showError(command: number, result: number): boolean {
    if (result !== 0) this.showCmdError(command, result);
    return result !== 0;
  }

  private listenForFriends(): void {
    this.regOnce(Commands.C1801, Commands.C1802);
    this.regNetMsg(Commands.C1800, this.onFriends);
    this.regNetMsg(Commands.C1801, this.onFriendAdded);
    this.regNetMsg(Commands.C1802, this.onFriendRemoved);
    this.regNetMsg(Commands.C1813, this.onFriendRequest);
    this.regNetMsg(Commands.C2003, this.onAddedAsFriend);
  }

  private onFriends(_command: number, payload: GameByteArray): void {
    const players = payload.readList(payload.readInt16(), () => readPlayer(payload));
    for (const player of players) this.model.upFriend(player);
    this.notify(FriendEvent.GET_FRIEND_LIST);
  }

  private onFriendAdded(command: number, payload: GameByteArray): void {
    if (this.showError(command, payload.readByte())) return;
    const friend = readPlayer(payload);
    this.model.upFriend(friend);
    this.model.forgetRequests(friend.id);
    notices.tip(Lang.get('tips_1409_1'));
    this.notify(FriendEvent.GET_ADD_FRIEND, 0);
  }

  private onFriendRemoved(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.model.upFriend(null, false, payload.readUint32());
    this.notify(FriendEvent.GET_DELETE_FRIEND, 0);
  }

  /**
   * Another player has added the own player to his friends. Stores this as a friend request, which the player can
   * answer later.
   */
  private onFriendRequest(_command: number, payload: GameByteArray): void {
    this.model.addPlayArr(readFields(payload, FRIEND_REQUEST, new FriendVo()));
  }

  /** Another player has added the own player to his friends: shows a notice with his name. */
  private onAddedAsFriend(_command: number, payload: GameByteArray): void {
    payload.readUint32();
    notices.tip(ZelLang.getLang('err_2003_0', escapeMarkup(payload.readUTFString())));
  }

  private listenForBlockedPlayers(): void {
    this.regOnce(Commands.C1804, Commands.C1805);
    this.regNetMsg(Commands.C1803, this.onBlacklist);
    this.regNetMsg(Commands.C1804, this.onPlayerBlocked);
    this.regNetMsg(Commands.C1805, this.onPlayerUnblocked);
    this.regNetMsg(Commands.C2007, this.onBlockNews);
  }

  private onBlacklist(_command: number, payload: GameByteArray): void {
    const players = payload.readList(payload.readInt16(), () => readPlayer(payload));
    for (const player of players) this.model.upBlack(player);
    this.notify(FriendEvent.GET_BLOCK_LIST);
  }

  private onPlayerBlocked(command: number, payload: GameByteArray): void {
    if (this.showError(command, payload.readByte())) return;
    this.model.upBlack(readPlayer(payload));
    notices.tip(Lang.get('tips_1409_3'));
    this.notify(FriendEvent.GET_ADD_BLOCK_2006, 0);
  }

  private onPlayerUnblocked(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.model.upBlack(null, false, payload.readUint32());
    this.notify(FriendEvent.GET_DELETE_BLOCK, 0);
  }

  /**
   * The server sends news about the blacklist. The event passes the three values on, and the lists draw themselves
   * again.
   */
  private onBlockNews(_command: number, payload: GameByteArray): void {
    const values: [number, number, string] = [
      payload.readUint32(),
      payload.readByte(),
      payload.readUTFString(),
    ];
    this.notify(FriendEvent.GET_ADD_BLOCK_HANDLER_2007, values);
  }

  private listenForEnemies(): void {
    this.regOnce(Commands.C1807, Commands.C1808);
    this.regNetMsg(Commands.C1806, this.onEnemies);
    this.regNetMsg(Commands.C1807, this.onEnemyAdded);
    this.regNetMsg(Commands.C1808, this.onEnemyRemoved);
  }

  private onEnemies(_command: number, payload: GameByteArray): void {
    const players = payload.readList(payload.readUint16(), () => readEnemy(payload));
    for (const player of players) this.model.upEnemy(player);
    this.notify(FriendEvent.GET_ENEMY_LIST);
  }

  private onEnemyAdded(command: number, payload: GameByteArray): void {
    if (this.showError(command, payload.readByte())) return;
    this.model.upEnemy(readEnemy(payload));
    notices.tip(Lang.get('tips_1409_2'));
    this.notify(FriendEvent.GET_ADD_ENEMY_RESULT, 0);
  }

  private onEnemyRemoved(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.model.upEnemy(null, false, payload.readUint32());
    this.notify(FriendEvent.GET_DELETE_ENEMY_RESULT, 0);
  }

  private onRecommendations(_command: number, payload: GameByteArray): void {
    this.model.recommendInfo = payload.readList(payload.readUint32(), () => readFoundPlayer(payload));
    this.notify(FriendEvent.GET_RECOMMEND_INFO);
  }

  private onSearchResult(_command: number, payload: GameByteArray): void {
    this.model.sousuoInfo = [readFoundPlayer(payload)];
    this.notify(FriendEvent.GET_SOUSUO_INFO);
  }

  /** Another player has killed the own player: adds this to the list of deaths. */
  private onKilled(_command: number, payload: GameByteArray): void {
    const kill = new KillPlayInfo();
    kill.time = payload.readUint32();
    kill.mapid = payload.readUint32();
    kill.pname = payload.readUTFString();
    this.model.addKill(kill);
    this.notify(FriendEvent.GET_KILL_INFO);
  }
}
