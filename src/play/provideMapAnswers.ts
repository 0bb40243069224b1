import { provide } from '../core/provide';
import { around } from '../figures/around';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { controllers } from './actions/controllers';
import { ItemPickUpManager } from './auto/ItemPickUpManager';
import { OnHookManager } from './auto/OnHookManager';
import { canAttackTargetByModel } from './battle/attackRules';
import { StealthSkill } from './battle/StealthSkill';
import { manual } from './input/manual';

/** Distance in cells from which the player sees the effect when another player gets onto his mount. */
const MOUNT_EFFECT_REACH = 12;

/**
 * Sets the functions with which the figures ask about the map (`around`), and the controllers that may decide on the
 * own player's next action.
 */
export function provideMapAnswers(): void {
  provide(around, {
    isExecute: () => ActMyseflManager.ins().isExecute(),
    startExecute: (milliseconds) => ActMyseflManager.ins().startExecute(milliseconds),
    canAttack: canAttackTargetByModel,
    canRideMount: () => BaseSceneManager.isLoaded,
    isRiding: () => BaseSceneManager.myPlayer.isRiding(),
    // The effect doesn't show while the figures of a new map appear, nor from afar.
    showsMounting({ logicPos }) {
      const { assets, myPlayer } = BaseSceneManager;
      return assets.showMountEff && ZelMapUtil.getDistance(myPlayer.logicPos, logicPos) <= MOUNT_EFFECT_REACH;
    },
    isMatchScene: () => BaseSceneManager.isMatchScene,
    flagTeam: () => BaseSceneManager.myPlayer.info?.flagteam,
    remove: ({ id, type }) => BaseSceneManager.assets.removeObj(id, type),
    buffOver: (id, buff) => StealthSkill.ins().buffOver(id, buff),
  });
  provide(controllers, {
    manual,
    pickUp: ItemPickUpManager.ins(),
    autoFight: OnHookManager.ins(),
  });
}
