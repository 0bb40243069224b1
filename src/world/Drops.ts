import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import { TimerManager } from '../core/TimerManager';
import { Tween } from '../engine';
import { ConItemNameMgr } from '../figures/drops/ConItemNameMgr';
import type { DropItem } from '../figures/drops/DropItem';
import { PoolAnimation } from '../figures/PoolAnimation';
import type { SceneDropItem } from '../figures/records';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { SettingModel } from '../model/settings/SettingModel';
import { Root } from '../toolkit';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';
import { isNewcomer, maxPos } from './newcomers';
import { SceneService } from './SceneService';

/** A new drop first flies up to this height above its cell, in pixels. Then it falls and bounces. */
const FLY_HEIGHT = 180;
const FLY_MS = 200;
const FALL_MS = 550;
/** Size of a drop when it leaves the monster. It grows to its full size on the way up. */
const FLY_SCALE = 0.5;
/** After this time the drops that wait for an effect appear, even if the effect hasn't ended. */
const LONGEST_BURST_MS = 5000;
/** Size of an item that flies into the bag. */
const TAKEN_SCALE = 0.4;

/** An item that flies into the bag, and where on the stage the flight starts. */
type Flight = [itemId: number, x: number, y: number];

/** Shows the drops on the map: how they fall, their names, and how they fly into the bag of a new player. */
export class Drops {
  /** Ids of drops that the server has given to the player, but that are still on the map. */
  private readonly granted = new Set<number>();
  /** Flights of drops that have left the map while the server hasn't granted them yet, by the drop's id. */
  private readonly awaited = new Map<number, Flight>();
  /**
   * Drops that appear when the burst of the dragon soul (an effect on the screen) ends, by id; null when it isn't
   * playing.
   */
  private held: Map<number, SceneDropItem> | null = null;

  appear(record: SceneDropItem): void {
    if (this.held) {
      this.held.set(record.id, record);
      return;
    }
    const drop = PoolAnimation.createDropItem();
    drop.setInfo(record);
    BaseSceneManager.assets.addDropItem(drop, record.x, record.y);
    if (record.tx === 0) {
      const { x, y } = ZelMapUtil.toLocalByXY(record.x, record.y);
      drop.position.set(x, y);
      showOnGround(drop, record);
    } else {
      throwToCell(drop, record);
    }
  }

  /** Hides a drop that the server has taken off the map. Returns its item id; 0 when the drop wasn't shown. */
  disappear(id: number): number {
    this.held?.delete(id);
    ConItemNameMgr.ins().removeItemName(id);
    const drop = BaseSceneManager.assets.getItem(id);
    if (!drop) return 0;
    const itemId = drop.info?.itemId ?? 0;
    const wasGranted = this.granted.delete(id);
    if (!wasGranted && isOutOfReach(drop) && SettingModel.ins().canAutoPick(itemId)) {
      this.awaited.set(id, flightOf(drop));
      SceneService.ins().reqPickItem(id, drop.logicPos.x, drop.logicPos.y);
    }
    return itemId;
  }

  /**
   * Handles the answer to a request for a drop. If the player gets a drop that lay out of his reach, it flies into his
   * bag.
   */
  onPicked(id: number, isGranted: boolean): void {
    const drop = BaseSceneManager.assets.getItem(id);
    const flight = drop && isOutOfReach(drop) ? flightOf(drop) : this.awaited.get(id);
    this.awaited.delete(id);
    if (!isGranted) return;
    if (drop) this.granted.add(id);
    if (flight && !Root.hasModalWindow) notices.flyItem(...flight, TAKEN_SCALE);
  }

  /** The burst of the dragon soul (an effect on the screen) begins: new drops wait until it ends. */
  hold(): void {
    this.held ??= new Map();
    TimerManager.once(LONGEST_BURST_MS, this, this.showHeld);
  }

  /** The burst has ended: shows the drops that have waited for it. */
  showHeld(): void {
    const drops = this.held;
    this.held = null;
    TimerManager.clear(this, this.showHeld);
    for (const record of drops?.values() ?? []) this.appear(record);
  }

  /** Forgets all drops, because the player leaves the map. */
  reset(): void {
    this.granted.clear();
    this.awaited.clear();
    this.held = null;
    TimerManager.clear(this, this.showHeld);
  }
}

/** Lets a drop fly from the cell of the dead monster to its own. If it is removed on the way, the flight ends. */
function throwToCell(drop: DropItem, record: SceneDropItem): void {
  const { x, y } = ZelMapUtil.toLocalByXY(record.x, record.y);
  const from = ZelMapUtil.toLocalByXY(record.tx, record.ty);
  drop.position.set(from.x, from.y);
  drop.scale.set(FLY_SCALE);
  const land = () => {
    record.tx = 0;
    record.ty = 0;
    showOnGround(drop, record);
  };
  const fall = () => Tween.to<DropItem>(drop, { y }, FALL_MS, { ease: 'bounceOut', onEnd: land });
  Tween.to<DropItem>(drop, { x, y: y - FLY_HEIGHT, scaleX: 1, scaleY: 1 }, FLY_MS, { onEnd: fall });
}

/** A drop lies on its cell: shows its name, and a glow under materials. From now on it can be picked up. */
function showOnGround(drop: DropItem, record: SceneDropItem): void {
  const { itemId = 0, bindTag, x, y } = record;
  if (GConst.materialsArr.includes(itemId) && bindTag === 0) {
    const glow = PoolAnimation.createDropItemEff();
    glow.setInfo(record);
    glow.updatePos();
    BaseSceneManager.assets.addDropItemEff(glow, x, y);
  }
  ConItemNameMgr.ins().showItemName(drop);
  Observer.ins().notify(SceneObjEvent.ADD_ITEM, [record]);
}

/** Whether a drop is so far away from a new player that he gets it without walking there. */
function isOutOfReach({ x, y }: DropItem): boolean {
  const { myPlayer } = BaseSceneManager;
  return isNewcomer() && ZelMapUtil.getDistanceByPos(myPlayer.x, myPlayer.y, x, y) > maxPos;
}

function flightOf(drop: DropItem): Flight {
  const { x, y } = drop.toStage(0, 0);
  return [drop.info?.itemId ?? 0, x, y];
}
