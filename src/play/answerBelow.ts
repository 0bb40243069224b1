import { provide } from '../core/provide';
import { around } from '../figures/around';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { whatNext } from './actions/whatNext';
import { ItemPickUpManager } from './auto/ItemPickUpManager';
import { OnHookManager } from './auto/OnHookManager';
import { canAttackTargetByModel } from './battle/attackRules';
import { StealthSkill } from './battle/StealthSkill';
import { hands } from './input/hands';

/** Cells from which somebody is seen getting onto a mount. */
const MOUNT_EFFECT_REACH = 12;

/** Answers what figures ask of the map that they stand on, and the own player's actions of who leads him on. */
export function answerBelow(): void {
  provide(around, {
    isExecute: () => ActMyseflManager.ins().isExecute(),
    startExecute: (milliseconds) => ActMyseflManager.ins().startExecute(milliseconds),
    canAttack: canAttackTargetByModel,
    canRideMount: () => BaseSceneManager.isLoaded,
    isRiding: () => BaseSceneManager.myPlayer.isRiding(),
    // Not while everybody comes into view, and not from afar.
    showsMounting({ logicPos }) {
      const { assets, myPlayer } = BaseSceneManager;
      return assets.showMountEff && ZelMapUtil.getDistance(myPlayer.logicPos, logicPos) <= MOUNT_EFFECT_REACH;
    },
    isMatchScene: () => BaseSceneManager.isMatchScene,
    flagTeam: () => BaseSceneManager.myPlayer.info?.flagteam,
    remove: ({ id, type }) => BaseSceneManager.assets.removeObj(id, type),
    buffOver: (id, buff) => StealthSkill.ins().buffOver(id, buff),
  });
  provide(whatNext, {
    hands,
    gatherer: ItemPickUpManager.ins(),
    hunter: OnHookManager.ins(),
  });
}
