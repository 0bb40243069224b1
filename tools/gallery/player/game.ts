import { AnimaType } from '../../../src/core/kinds';
import { ZelAstar } from '../../../src/grid/ZelAstar';
import { ZelMapUtil } from '../../../src/grid/ZelMapUtil';
import { BaseSceneManager } from '../../../src/world/BaseSceneManager';
import { waitFor } from '../controls';

const { Player, Monster, NPC, Collection, ITEM, Port } = AnimaType;

/** Number of living monsters that the client shows. */
export const countMonsters = () =>
  BaseSceneManager.assets.getAvatarsByType(Monster).filter((monster) => !monster.isDead()).length;

/** Finds a cell without people or objects near the player, and a point of the page on it. */
function findFreeGround() {
  const { assets, myPlayer } = BaseSceneManager;
  const obstacles = [Player, Monster, NPC, Collection, ITEM, Port].flatMap((kind) =>
    assets.getObjsByType(kind),
  );
  const steps = [2, 3, 4, -2, -3, -4];
  const offsets = steps.flatMap((dx) => [0, ...steps].map((dy) => [dx, dy]));
  for (const [dx, dy] of offsets) {
    const cell = { x: myPlayer.logicPos.x + dx, y: myPlayer.logicPos.y + dy };
    const point = ZelMapUtil.toLocal(cell);
    const { x, y } = assets.toStage(point.x, point.y);
    const isFree = !ZelAstar.isBlock(cell) && !obstacles.some((one) => one.hitTestPoint(x, y));
    if (isFree) return { cell, x, y };
  }
  return null;
}

/** People walk around everywhere, so it may take a while until a cell near the player is free. */
export const waitForFreeGround = () => waitFor(findFreeGround);
