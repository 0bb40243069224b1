import { JobEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';

/** Functions that the world (the code that draws the map) sets, because the models don't know the player's figure. */
export const ownPace = {
  /** The player's attacks in a second; 0 while it isn't known. */
  attackSpeed: (): number => 0,
};

/** Milliseconds after a cast during which no other skill can be cast. Warriors have no such pause. */
export function sharedPause(): number {
  if (GConst.MYJOB === JobEnum.Warrior) return 0;
  const speed = ownPace.attackSpeed();
  return speed > 0 ? GConst.TIME_SKILL_PUBLIC / speed : GConst.TIME_SKILL_PUBLIC;
}
