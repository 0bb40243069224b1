/*
 * Connects the action code with the managers for pickup, hunting, input and skills at run time.
 * Functions that the action code calls by name are copied into the shared objects `ARRIVALS` and
 * `whatNext`; the rest are added as listeners.
 */
import { ActExecuter } from './actions/ActExecuter';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { ARRIVALS } from './actions/arrivals';
import { whatNext } from './actions/whatNext';
import { AUTO_GOALS } from './auto/goals';
import { ItemPickUpManager } from './auto/ItemPickUpManager';
import { OnHookManager } from './auto/OnHookManager';
import { KeyboardManager } from './input/KeyboardManager';
import { Rocker } from './input/Rocker';
import { AutoSkills } from './skill/AutoSkills';
import { NewSkillManager } from './skill/NewSkillManager';
import { TargetSelectManager } from './target/TargetSelectManager';

/**
 * Who leads the own player is built on what runs its doings, and so can't be called from there: here each joins
 * in where it is asked or told. Nobody else makes them.
 */
export function joinIn(): void {
  // Fills the existing object in place, so modules that already imported `ARRIVALS` see the goals
  // too.
  Object.assign(ARRIVALS, AUTO_GOALS);
  // `satisfies` makes the compiler reject a missing or mistyped member, which `Object.assign`
  // alone would accept.
  Object.assign(whatNext, {
    pickUnderFeet: (x, y) => ItemPickUpManager.ins.autoPickUnderFeet(x, y),
    joystick: () => Rocker.lead(),
    keys: () => KeyboardManager.ins().checkMoveContinue(),
    pickUp: () => ItemPickUpManager.ins.autoOnHookPick(),
    hunt: () => OnHookManager.ins.checkContinuDo(),
    isKillMonster: () => OnHookManager.ins.isKillMonster(),
    isCanAttTarget: () => OnHookManager.ins.isCanAttTarget(),
    onForcePos: (isCleared) => OnHookManager.ins.onForcePos(isCleared),
  } satisfies typeof whatNext);
  // Like the functions above, these listeners read `ins` only when they run, so joining in fetches
  // no manager.
  ActMyseflManager.mapReady.add(() => OnHookManager.ins.onMapLoaded());
  AutoSkills.due.add(() => ActExecuter.ins().useAutoSkill());
  TargetSelectManager.dropClicked.add((drop) => ItemPickUpManager.ins.clickDropItem(drop));
  // Passes on only the fighter's `logicPos`, not the fighter.
  TargetSelectManager.fighterClicked.add(({ logicPos }) => NewSkillManager.ins.checkUseActSkill(logicPos));
  TargetSelectManager.released.add((id) => OnHookManager.ins.unlock(id));
}
