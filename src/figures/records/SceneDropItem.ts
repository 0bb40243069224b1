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
    /** 1 for equipment. */
    type: number;
    subtype: number;
  }
}

/** An item on the ground: what it is and who may have it. */
export class SceneDropItem extends SceneBasePro {
  itemId: number | undefined = undefined;
  num = 0;
  effId: number | undefined = undefined;
  level: number | undefined = undefined;
  /** Role that owns it; 0 for nobody. */
  belong: number | undefined = undefined;
  /** Server's second from which anybody may take it. */
  belongTime: number | undefined = undefined;
  /** Server, guild and team whose people may take it before. */
  serverId: number | undefined = undefined;
  guildId: number | undefined = undefined;
  groupId: number | undefined = undefined;
  /** 0 for one that can be traded. */
  bindTag: number | undefined = undefined;
  private row: ItemCfgRow | undefined;

  constructor() {
    super(AnimaType.Monster);
  }

  /** Its row of the item table. */
  get item(): ItemCfgRow | undefined {
    this.row ??= ConfigData.ins().ItemCfg[this.itemId ?? 0];
    return this.row;
  }

  /** It fell for the own player. */
  get isOwn(): boolean {
    return this.belong === RoleModel.ins().info.id;
  }

  /** Whether the own player may take it now; one that it asks for itself may be its team's too. */
  canPickRightNow(onlyOwn = true): boolean {
    const { serverTime } = GConst.MY_LOGIN_INFO;
    const { belong = 0, belongTime = 0, serverId = 0, guildId = 0, groupId = 0 } = this;
    const isFree = serverTime >= belongTime;
    const me = RoleModel.ins().info;
    if (belong > 0) {
      const isOurs = !onlyOwn && me.groupid > 0 && me.groupid === groupId;
      if (isFree || belong === me.id || isOurs) return true;
      Logger.log('SceneDropItem.canPickRightNow 失败了', belong, serverTime, belongTime);
      return false;
    }
    if (serverId <= 0) {
      if (!isFree) Logger.log('SceneDropItem.canPickRightNow', serverTime, belongTime);
      return isFree;
    }
    return isFree || serverId === GConst.loginParams.server_id || (guildId > 0 && guildId === me.guildid);
  }

  override reset(): void {
    super.reset();
    this.level = this.itemId = this.effId = this.belong = this.num = this.belongTime = 0;
    this.row = undefined;
  }
}
