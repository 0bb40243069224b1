import { JobEnum } from '../../core/enums';
import { GConst } from '../../core/GConst';

/** What the length of a pause depends on; the map knows it. */
export const ownPace = {
  /** Strikes a second. */
  attackSpeed: (): number => 0,
};

/** Milliseconds for which all skills rest after one was used; warriors go on at once. */
export function sharedPause(): number {
  if (GConst.MYJOB === JobEnum.Warrior) return 0;
  const speed = ownPace.attackSpeed();
  return speed > 0 ? GConst.TIME_SKILL_PUBLIC / speed : GConst.TIME_SKILL_PUBLIC;
}
