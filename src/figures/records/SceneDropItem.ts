import { ConfigData } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import type { ItemCfgRow } from '../../core/ResUrl';
import { RoleModel } from '../../model/role/RoleModel';
import { SceneBasePro } from './SceneBaseVO';

declare module '../../core/ResUrl' {
  interface ItemCfgRow {
    quality: number;
    /** Kind of the item; 1 for equipment. */
    type: number;
    subtype: number;
  }
}

/** The data of a drop: which item it is, and who may pick it up. */
export class SceneDropItem extends SceneBasePro {
  itemId: number | undefined = undefined;
  /** How many pieces of the item lie in this drop. */
  num = 0;
  effId: number | undefined = undefined;
  level: number | undefined = undefined;
  /** Id of the player who owns the drop; 0 for none. */
  belong: number | undefined = undefined;
  /** Server time in seconds from which anybody may pick the drop up. */
  belongTime: number | undefined = undefined;
  /** Id of the server whose players may pick the drop up before `belongTime`. */
  serverId: number | undefined = undefined;
  /** Id of the guild whose members may pick the drop up before `belongTime`. */
  guildId: number | undefined = undefined;
  /** Id of the team whose members may pick the drop up before `belongTime`. */
  groupId: number | undefined = undefined;
  /** 0 when the item can be traded. */
  bindTag: number | undefined = undefined;
  private row: ItemCfgRow | undefined;

  constructor() {
    super(AnimaType.Monster);
  }

  get item(): ItemCfgRow | undefined {
    this.row ??= ConfigData.ins().ItemCfg[this.itemId ?? 0];
    return this.row;
  }

  /** Whether the drop belongs to the own player. */
  get isOwn(): boolean {
    return this.belong === RoleModel.ins().info.id;
  }

  /**
   * Whether the own player may pick it up now. With `onlyOwn`, drops of his team mates don't count: he leaves them to
   * their owner unless he has clicked them.
   */
  canPickRightNow(onlyOwn = true): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    const { belong = 0, belongTime = 0, serverId = 0, guildId = 0, groupId = 0 } = this;
    const isFree = serverTime >= belongTime;
    const me = RoleModel.ins().info;
    if (belong > 0) {
      const isForTeam = !onlyOwn && me.groupid > 0 && me.groupid === groupId;
      if (isFree || belong === me.id || isForTeam) return true;
      Logger.log('SceneDropItem.canPickRightNow 失败了', belong, serverTime, belongTime);
      return false;
    }
    if (serverId > 0) {
      const isForServer = serverId === GConst.loginParams.server_id;
      const isForGuild = guildId > 0 && guildId === me.guildid;
      return isFree || isForServer || isForGuild;
    }
    if (!isFree) Logger.log('SceneDropItem.canPickRightNow', serverTime, belongTime);
    return isFree;
  }

  override reset(): void {
    super.reset();
    this.level = 0;
    this.itemId = 0;
    this.effId = 0;
    this.belong = 0;
    this.num = 0;
    this.belongTime = 0;
    this.row = undefined;
  }
}
