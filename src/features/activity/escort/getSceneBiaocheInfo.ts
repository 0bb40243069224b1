import { ConfigData } from '../../../core/ConfigData';
import { AnimaType } from '../../../core/kinds';
import { Monster } from '../../../figures/avatar/Monster';
import type { SceneMonsterPro } from '../../../figures/records';
import { BaseSceneManager } from '../../../world/BaseSceneManager';

/** The own cart, where it is in sight. */
export function getSceneBiaocheInfo(): SceneMonsterPro | undefined | null {
  const isCart = ({ info }: Monster) =>
    info?.isMine === true && ConfigData.ins().Escort[info.entry] !== undefined;
  return BaseSceneManager.assets
    .getObjsByType(AnimaType.Monster)
    .filter((one): one is Monster => one instanceof Monster)
    .find(isCart)?.info;
}
