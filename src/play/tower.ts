import { GConst } from '../core/GConst';

/**
 * The state of the towers. The features of the towers write it; the revival window and the windows of new maps read
 * it.
 */
export const tower = {
  /** Whether the player is on a floor of the peerless tower (无双). */
  isWuShuang: false,
  /** The player has died in the peerless tower and doesn't go on: its result shows on the next map. */
  isExit: false,
  /** The floor of the peerless tower that the player has reached. */
  towerFloor: 0,
  /** Server time, in seconds, at which the present attempt at the sky tower ends; 0 for no attempt. */
  curEndTime: 0,
  /** Whether the player is in the sky tower alone. The secret realm uses the same map, so the map's id isn't enough. */
  get isClimbing(): boolean {
    return tower.curEndTime > 0 && GConst.curSceneId === GConst.SCENE_TOWER;
  },
  /** How often the player can still be revived in the team tower. */
  reliveTime: 0,
  /** Whether the player's team has passed the first floor of the team tower. */
  hasTeamWon: false,
  /** Whether the player has asked to leave the team tower. */
  isClose: false,
};
