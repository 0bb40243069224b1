import { GConst } from '../core/GConst';

/** How it stands with the tower that the player climbs: its features tell, revival and scenes go by it. */
export const tower = {
  isWuShuang: false,
  isExit: false,
  towerFloor: 0,
  /** The second at which the running attempt at the sky tower is over; 0 when none runs. */
  curEndTime: 0,
  /** The player climbs it alone just now: its scene is the secret realm's, too. */
  get isClimbing(): boolean {
    return tower.curEndTime > 0 && GConst.curSceneId === GConst.SCENE_TOWER;
  },
  /** Revivals left when it is played in teams. */
  reliveTime: 0,
  /** Played in teams, the own one has come past the first floor. */
  hasTeamWon: false,
  /** The player has asked to leave it. */
  isClose: false,
};
