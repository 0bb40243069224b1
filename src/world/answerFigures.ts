import { around } from '../figures/around';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { BaseSceneManager } from './BaseSceneManager';

/** Cells from which somebody is seen getting onto a mount. */
const MOUNT_EFFECT_REACH = 12;

/** Answers what figures ask of the map that they stand on. */
export function answerFigures(): void {
  Object.assign(around, {
    canRideMount: () => BaseSceneManager.isLoaded,
    isRiding: () => BaseSceneManager.myPlayer.isRiding(),
    isMatchScene: () => BaseSceneManager.isMatchScene,
    flagTeam: () => BaseSceneManager.myPlayer.info?.flagteam,
    remove: ({ id, type }) => BaseSceneManager.assets.removeObj(id, type),
    // Not while everybody comes into view, and not from afar.
    showsMounting({ logicPos }) {
      const { assets, myPlayer } = BaseSceneManager;
      return assets.showMountEff && ZelMapUtil.getDistance(myPlayer.logicPos, logicPos) <= MOUNT_EFFECT_REACH;
    },
  } satisfies Partial<typeof around>);
}
