import type { MoveType } from '../core/enums';
import { CollectEvent } from '../core/events/CollectEvent';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { AnimaType } from '../core/kinds';
import { Observer } from '../core/Observer';
import { isPKLootMap } from '../model/map/mapKinds';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../world/events';
import { isNewcomer } from '../world/newcomers';
import { ItemPickUpManager } from './auto/ItemPickUpManager';

const COLLECT_REACH = 2;

/** Looks after what lies within the own player's reach: things to dig, and drops to pick up on the way. */
export class Reach {
  private readonly pickUp = ItemPickUpManager.ins();

  start(): void {
    const bus = Observer.ins();
    bus.register(SceneObjEvent.MAINPLAYER_UPDATE_POS, this, this.pickUpOnTheWay);
    bus.register(SceneObjEvent.SECENE_OBJECT_MOVE, this, this.onObjectMove);
    bus.register(SceneEvent.ADD_COLLECTION_APPEAR, this, this.checkCollect);
    bus.register(operationEvents.REMOVE_MONSTER, this, this.onRemoved);
  }

  /** On the loot maps a thing within reach can be dug. */
  checkCollect(x = BaseSceneManager.myPlayer.logicPos.x, y = BaseSceneManager.myPlayer.logicPos.y): void {
    const isHere = isPKLootMap();
    const thing = isHere
      ? BaseSceneManager.assets.findDistanceObj(AnimaType.Collection, { x, y }, COLLECT_REACH)
      : null;
    Observer.ins().notify(CollectEvent.IS_SHOW_OR_HIDE_COLLECT, [thing]);
  }

  private onObjectMove(id: number, x: number, y: number, _type: MoveType): void {
    if (id === GConst.MYID) this.checkCollect(x, y);
  }

  private onRemoved([kind]: readonly [kind: number, id: number]): void {
    if (kind === AnimaType.Collection) this.checkCollect();
  }

  /** Those who are new to the game need not walk to what lies about. */
  private pickUpOnTheWay(): void {
    if (isNewcomer()) this.pickUp.onPosPickAllOnce();
  }
}
