import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { PetEvent } from '../../core/events/PetEvent';
import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { Logger } from '../../core/Logger';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { Tween } from '../../engine';
import { Monster } from '../../figures/avatar/Monster';
import { ConItemNameMgr } from '../../figures/drops/ConItemNameMgr';
import type { DropItem } from '../../figures/drops/DropItem';
import type { SceneDropItem } from '../../figures/records';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { PetModel } from '../../model/companion/PetModel';
import { ownItems } from '../../model/item/ownItems';
import { PrivilegeCardModel } from '../../model/role/PrivilegeCardModel';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { maxPos, newPlayLV } from '../../world/newcomers';
import { SceneService } from '../../world/SceneService';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { ARRIVALS } from '../actions/arrivals';
import { whatNext } from '../actions/whatNext';
import { TargetSelectManager } from '../target/TargetSelectManager';

/** Drops that are picked up leave one by one: the next is chosen when the server has caught up. */
const CHECK_MS = 100;
/** Drops gather for a moment before they fly; those that don't arrive are asked for all the same. */
const TAKE_OFF_MS = 300;
const FLIGHT_MS = 450;
const LANDED_MS = 600;
/** Monsters this near keep the player fighting while drops fly to it. */
const NEAR_CELLS = 5;
/** A fight goes on beside what others have let fall farther away. */
const DETOUR_CELLS = 4;

/** Picks up what the player may have: it walks there, or with a privilege everything flies to it. */
export class ItemPickUpManager extends BaseClass {
  readonly newPlayLV = newPlayLV;
  readonly maxPos = maxPos;

  private isStarted = false;
  /** A fight for something isn't left for what others have let fall. */
  private onlyOwn = false;
  /** What may be picked up without asking, in the order in which it fell. */
  private readonly waiting = new Map<number, DropItem>();
  private current = 0;
  /** The drop under the player's feet for which he was last told that his pack is full. */
  private leftBehind = 0;
  private isPickAll = false;
  private readonly flying = new Set<number>();
  private readonly scope = new Scope(this);

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(SceneObjEvent.ADD_ITEM, this, this.onItemAdd);
    bus.register(SceneObjEvent.REMOVE_ITEM, this, this.onItemGone);
    bus.register(SceneEvent.LOADING, this, this.onMapLoading);
    bus.register(PetEvent.UPDATE_LIMITED_PET, this, this.autoOnHookPick);
    // Whoever sets off for something else has done with it.
    const leave = (goesAway: boolean) => {
      if (goesAway && lead.type === null && this.isStarted) this.stop();
    };
    lead.begun.add(leave);
    lead.walks.add((on, action) => leave(on && action !== EnumPlayerAction.EXECUTE_ACTION_PICK));
    TargetSelectManager.dropClicked.add((drop) => this.clickDropItem(drop));
    ARRIVALS[EnumPlayerAction.EXECUTE_ACTION_PICK] = (id) => {
      if (BaseSceneManager.assets.isItemExsit(id)) this.reqPickItem(id);
      return false;
    };
  }

  /** The drop that the player walks to; 0 for none. */
  get currSelectItemId(): number {
    return this.current;
  }

  /** Has the player walk to drops, or no longer. */
  start(on: boolean, onlyOwn = false): void {
    this.isStarted = on;
    this.onlyOwn = onlyOwn;
    this.scope.release();
    if (on) {
      this.scope.on(MyselfEvent.DOUBLE_CLICK, this.stop);
      this.scope.on(MyselfEvent.TASK_AUTO_DO, this.onAutoTask);
      return;
    }
    TimerManager.clear(this, this.pickNext);
    this.current = 0;
    Logger.log('停止拾取了。。。');
  }

  startAutoPick(): void {
    this.start(true);
    if (!this.isLeftToPet && this.hasItemCanPick()) ActExecuter.ins().clearQueueAndTarget();
    this.autoOnHookPick();
  }

  /** The pet gathers, and the player goes on with what he does. */
  private get isLeftToPet(): boolean {
    return SettingModel.ins().data.onlyPetPick && PetModel.ins().hasPetNow();
  }

  /** Picks up what there is; true when the player is busy with that and must not fight now. */
  autoOnHookPick(): boolean {
    // A way to something that was clicked may have ended before it.
    if (!this.waiting.has(this.current) && !this.isDoing()) this.current = 0;
    if (this.current === 0 && !this.hasItemCanPick()) return false;
    if (PrivilegeCardModel.ins().checkAutoPick()) {
      if (!this.pickAllOnce()) return this.isDoing();
      Logger.log('一键拾取申请');
      return true;
    }
    if (!this.isStarted || this.isLeftToPet) return false;
    if (this.isDoing()) return true;
    if (ActExecuter.ins().isBound || whatNext.hands.isSteering) return false;
    const chosen = this.waiting.get(this.current);
    const drop = chosen && isFree(chosen) ? chosen : this.getItem(isFree);
    if (!drop) return false;
    this.walkTo(drop);
    // Where no way leads now, say because a monster stands there, the player fights on.
    return this.isDoing() || ZelMapUtil.getDistance(drop.logicPos, BaseSceneManager.myPlayer.logicPos) === 0;
  }

  /** The player has arrived at a drop. One that it can't have is forgotten, or it would go there for ever. */
  reqPickItem(id: number): void {
    const record = BaseSceneManager.assets.getItem(id)?.info;
    const refusal = !ownItems.hasFreeCell()
      ? ZelLang.getLang('packfulltips')
      : !record
        ? '掉落物品已不存在'
        : !record.canPickRightNow(false) && '掉落物品不属于自己';
    if (refusal || !record) {
      if (id === this.current) this.current = 0;
      notices.tip(refusal || '');
      return;
    }
    request(record);
    // The next one is chosen when the executer is done with this one.
    if (this.isStarted) this.onItemGone(id);
    else this.autoOnHookPick();
  }

  autoPickUnderFeet(x: number, y: number): void {
    const drop = BaseSceneManager.assets.getDropIds().get(`${x}_${y}`);
    if (!drop?.info || drop.id <= 0 || !this.autoPickCheck(drop)) return;
    if (ownItems.hasFreeCell()) {
      request(drop.info);
    } else if (this.leftBehind !== drop.id) {
      this.leftBehind = drop.id;
      notices.tip(ZelLang.getLang('packfulltips'));
    }
  }

  /** Lets everything fly to the player; true while it does. */
  pickAllOnce(): boolean {
    if (this.waiting.size === 0) {
      this.isPickAll = false;
    } else if (!this.isPickAll && ownItems.hasFreeCell()) {
      this.isPickAll = true;
      TimerManager.once(TAKE_OFF_MS, this, this.takeOff);
      const { assets } = BaseSceneManager;
      if (
        lead.isRunning &&
        !ActExecuter.ins().isBound &&
        !assets.findNearObjsGridNum(AnimaType.Monster, NEAR_CELLS)?.length
      ) {
        ActExecuter.ins().resetIdel();
        Logger.log('ItemPickUpManager: 附近没有怪了，待机');
      }
    }
    return this.isPickAll;
  }

  /** The player has moved: what lies out of its reach comes by itself. */
  onPosPickAllOnce(): void {
    if (this.waiting.size === 0 || BaseSceneManager.myPlayer.isDead() || !ownItems.hasFreeCell()) return;
    for (const drop of this.waiting.values())
      if (drop.info && distanceTo(drop) > this.maxPos) request(drop.info);
  }

  clickDropItem(drop: DropItem): void {
    // Picking up goes on with the others.
    if (!this.isStarted) lead.begun.run(true);
    this.walkTo(drop);
  }

  /** The server has answered. What it refused for want of room is asked for again when there is some. */
  onItemPickUp(id: number, isGranted: boolean): void {
    if (this.isStarted) this.onItemGone(id);
    const drop = BaseSceneManager.assets.getItem(id);
    if (isGranted || !drop) return;
    drop.updatePos();
    ConItemNameMgr.ins().showItemName(drop);
    if (!ownItems.hasFreeCell() && this.autoPickCheck(drop)) this.waiting.set(id, drop);
  }

  isDoing(): boolean {
    return ActExecuter.ins().isPicking();
  }

  hasItemCanPick(): boolean {
    return !BaseSceneManager.myPlayer.isDead() && this.getItem() !== null && ownItems.hasFreeCell();
  }

  isDuringPick(): boolean {
    return this.isStarted && (this.isDoing() || (this.hasItemCanPick() && this.getItem(isFree) !== null));
  }

  /** Whether the player may have it now, and wants such items. */
  autoPickCheck(drop: DropItem | null | undefined): boolean {
    const record = drop?.info;
    return Boolean(
      record?.canPickRightNow() && record.item && SettingModel.ins().canAutoPick(record.itemId ?? 0),
    );
  }

  /** The nearest one that is worth the way; of equals the one that fell first. */
  getItem(suits: (drop: DropItem) => boolean = () => true): DropItem | null {
    let nearest: DropItem | null = null;
    let least = Number.POSITIVE_INFINITY;
    const { myPlayer } = BaseSceneManager;
    const { othersReach } = this;
    for (const drop of this.waiting.values()) {
      const cells = ZelMapUtil.getDistance(drop.logicPos, myPlayer.logicPos);
      if ((!drop.info?.isOwn && cells > othersReach) || !suits(drop)) continue;
      const distance = distanceTo(drop);
      if (distance >= least) continue;
      nearest = drop;
      least = distance;
    }
    return nearest;
  }

  /** Cells that the player goes for what fell for others, or for nobody. */
  private get othersReach(): number {
    if (!this.isStarted || PrivilegeCardModel.ins().checkAutoPick()) return Number.POSITIVE_INFINITY;
    const target = TargetSelectManager.ins().getLockObj();
    if (this.onlyOwn || (target instanceof Monster && target.info?.isBoss)) return 0;
    return lead.isRunning ? DETOUR_CELLS : Number.POSITIVE_INFINITY;
  }

  private walkTo(drop: DropItem): void {
    const { id, logicPos } = drop;
    this.current = id;
    const action = EnumPlayerAction.EXECUTE_ACTION_PICK;
    ActMyseflManager.ins().executeAction(action, GConst.curSceneId, logicPos.x, logicPos.y, id);
  }

  private takeOff(): void {
    const { x, y } = BaseSceneManager.myPlayer;
    this.flying.clear();
    for (const [id, drop] of this.waiting) {
      ConItemNameMgr.ins().removeItemName(id);
      this.flying.add(id);
      Tween.to(drop, { x, y }, FLIGHT_MS, { wholePixels: true, onEnd: () => this.land(id) });
    }
    TimerManager.once(LANDED_MS, this, this.endFlight);
  }

  private land(id: number): void {
    const record = this.waiting.get(id)?.info;
    if (this.flying.delete(id) && record) request(record);
  }

  private endFlight(): void {
    if (ownItems.hasFreeCell()) for (const id of this.flying) this.land(id);
    this.flying.clear();
    this.isPickAll = false;
  }

  private onItemAdd(record: SceneDropItem): void {
    if (!record.id) {
      Logger.warn('ItemPickUpManager.onItemAdd: 掉落的物品id丢失！！！');
      return;
    }
    const drop = BaseSceneManager.assets.getItem(record.id);
    if (!drop || !this.autoPickCheck(drop)) return;
    this.waiting.set(record.id, drop);
    this.autoOnHookPick();
  }

  private onItemGone(id: number): void {
    const isCurrent = id === this.current;
    if (!this.waiting.delete(id) && !isCurrent) return;
    if (isCurrent) this.current = 0;
    if (this.isStarted) TimerManager.once(CHECK_MS, this, this.pickNext);
  }

  private pickNext(): void {
    if (this.autoOnHookPick()) return;
    this.current = 0;
    Observer.ins().notify(MyselfEvent.ITEM_NO_PICK);
  }

  private stop(): void {
    this.start(false);
  }

  private onAutoTask(): void {
    if (!lead.isRunning) this.stop();
  }

  private onMapLoading(): void {
    this.stop();
    TimerManager.clearAll(this);
    this.isPickAll = false;
    this.waiting.clear();
  }
}

function request({ id, x, y }: SceneDropItem): void {
  SceneService.ins().reqPickItem(id, x, y);
}

/** Where somebody stands no way leads; he may stay for long. */
function isFree({ logicPos }: DropItem): boolean {
  const { myPlayer } = BaseSceneManager;
  return ZelMapUtil.getDistance(logicPos, myPlayer.logicPos) === 0 || !ZelAstar.isBlock(logicPos);
}

function distanceTo({ x, y }: DropItem): number {
  const { myPlayer } = BaseSceneManager;
  return ZelMapUtil.getDistanceByPos(myPlayer.x, myPlayer.y, x, y);
}
