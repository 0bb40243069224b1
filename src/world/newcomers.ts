import { PrivilegeCardModel } from '../model/role/PrivilegeCardModel';
import { RoleModel } from '../model/role/RoleModel';

/** Below this level drops out of reach come by themselves. */
export const newPlayLV = 70;
/** Pixels that count as reach. */
export const maxPos = 300;

/** Those who are new to the game need not walk to what lies about. */
export const isNewcomer = (): boolean =>
  RoleModel.ins().info.level < newPlayLV && !PrivilegeCardModel.ins().checkAutoPick();
