import { ConfigData } from '../../../core/ConfigData';
import { AnimaType } from '../../../core/kinds';
import { Monster } from '../../../figures/avatar/Monster';
import type { SceneMonsterPro } from '../../../figures/records';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

/** The data of the player's own cart, if it is in sight. On the map, carts are monsters. */
export function getSceneBiaocheInfo(): SceneMonsterPro | undefined | null {
  const isOwnCart = ({ info }: Monster) =>
    info?.isMine === true && ConfigData.ins().Escort[info.entry] !== undefined;
  return BaseSceneManager.assets
    .getObjsByType(AnimaType.Monster)
    .filter((monster): monster is Monster => monster instanceof Monster)
    .find(isOwnCart)?.info;
}
