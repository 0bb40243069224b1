import { PrivilegeCardModel } from '../model/role/PrivilegeCardModel';
import { RoleModel } from '../model/role/RoleModel';

/** Below this level players are new: they get drops that lie far away without walking there. */
export const newPlayLV = 70;
/** A drop is far away when it is more than this many pixels from the player. */
export const maxPos = 300;

/**
 * Whether the own player is new. A player with the pick-up privilege doesn't count: all drops fly to him
 * anyway.
 */
export const isNewcomer = (): boolean =>
  RoleModel.ins().info.level < newPlayLV && !PrivilegeCardModel.ins().checkAutoPick();
