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

/** Distance in cells from which the player can dig up an object. */
const COLLECT_REACH = 2;

/** Watches the objects near the own player: those that he can dig up, and drops. */
export class NearbyObjects {
  private readonly pickUp = ItemPickUpManager.ins();

  start(): void {
    const bus = Observer.ins();
    bus.register(SceneObjEvent.MAINPLAYER_UPDATE_POS, this, this.pickUpForNewcomer);
    bus.register(SceneObjEvent.SECENE_OBJECT_MOVE, this, this.onObjectMove);
    bus.register(SceneEvent.ADD_COLLECTION_APPEAR, this, this.checkCollect);
    bus.register(operationEvents.REMOVE_MONSTER, this, this.onRemoved);
  }

  /** On a loot map, announces the nearest object that the player can dig up from a cell, or null if there is none. */
  checkCollect(x = BaseSceneManager.myPlayer.logicPos.x, y = BaseSceneManager.myPlayer.logicPos.y): void {
    const { assets } = BaseSceneManager;
    const nearest = isPKLootMap()
      ? assets.findDistanceObj(AnimaType.Collection, { x, y }, COLLECT_REACH)
      : null;
    Observer.ins().notify(CollectEvent.IS_SHOW_OR_HIDE_COLLECT, [nearest]);
  }

  private onObjectMove(id: number, x: number, y: number, _type: MoveType): void {
    if (id === GConst.MYID) this.checkCollect(x, y);
  }

  private onRemoved([kind]: readonly [kind: number, id: number]): void {
    if (kind === AnimaType.Collection) this.checkCollect();
  }

  /** Picks up distant drops for a player of a low level, who needn't walk to them. */
  private pickUpForNewcomer(): void {
    if (isNewcomer()) this.pickUp.onPosPickAllOnce();
  }
}
