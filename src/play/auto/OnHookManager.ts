import { BaseClass, SingletonError } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { EnumPlayerAction } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { TaskEvent } from '../../core/events/TaskEvent';
import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { randomItem } from '../../core/random';
import { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { Monster } from '../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import { ScenePlayer } from '../../figures/avatar/ScenePlayer';
import type { SceneUnit } from '../../figures/SceneUnit';
import { ZelAstar } from '../../grid/ZelAstar';
import { journey } from '../../model/map/journey';
import { RoleModel } from '../../model/role/RoleModel';
import { SettingDataEvent } from '../../model/settings/SettingDataEvent';
import { SettingModel } from '../../model/settings/SettingModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead, OnHookType } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { ARRIVALS, type Arrival } from '../actions/arrivals';
import { controllers } from '../actions/controllers';
import { safeZone } from '../actions/SafeZone';
import { isProtected } from '../battle/attackRules';
import { NewSkillManager } from '../skill/NewSkillManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { FightPurpose } from './FightPurpose';
import { ItemPickUpManager } from './ItemPickUpManager';
import { isIdle, SelfStart } from './SelfStart';

/** Id of the row in `CommonParams` with the reincarnation level and the level that 挂机 needs. */
const UNLOCK_PARAMS = 107;
/** Milliseconds between two searches for a target. */
const SEARCH_MS = 2000;
/** Milliseconds between the appearance of a monster and the search. Several monsters appear at the same time. */
const APPEAR_MS = 50;
/** On maps of bosses, and after a revival, the fight starts after this many seconds. */
const ARRIVAL_SECONDS = 1;

/** Walks that belong to the automatic fight: they don't end it, and the screen doesn't show them. */
const OWN_WALKS: readonly string[] = [
  EnumPlayerAction.EXECUTE_ACTION_PICK,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE,
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_TRACE_SCENE,
];

let made = false;

/**
 * The automatic fight: it finds monsters, lets the player pick up drops first, and stays in an area or roams the map.
 * It sends nothing to the server itself, but chooses targets and starts actions. README.md in this folder says who
 * begins and ends each kind of fight.
 */
export class OnHookManager extends BaseClass {
  /** Whether the player's level is high enough for 挂机. */
  private isOpen = false;
  /** Id of the present or last target; 0 for none. */
  private targetId = 0;
  /** Whether the last search has started an attack. */
  private isKilling = false;
  /**
   * The kind of monster or the place that the fight is for; null if any monster will do. A fight for a task always has
   * a purpose.
   */
  private purpose: FightPurpose | null = null;
  /** Whether the player has turned this fight on himself, or a dungeon has started it. */
  isSwitchedOn = false;
  private readonly area = lead.area;
  /** The places between which the player roams when he finds no monster. */
  private mapPoints: readonly [x: number, y: number][] = [];
  private readonly selfStart = new SelfStart(() => this.begin(null, this.startsWithMap));
  /** Whether the fight was turned on while the map was loading: it starts soon after that. */
  private startsWithMap = false;
  /**
   * Starts 挂机 again after the player's death has interrupted it; null if it wasn't on. It is called after a revival on
   * the same map.
   */
  private resume: (() => void) | null = null;
  /** Holds the event listeners of a running fight, so that they are removed together. */
  private readonly scope = new Scope(this);

  constructor() {
    super();
    if (made) throw new SingletonError(this);
    made = true;
    const bus = Observer.ins();
    bus.register(SceneEvent.LOADING, this, this.onMapLoading);
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.onSetting);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.checkCanHook);
    bus.register(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.checkCanHook);
    lead.stop.add(() => this.stop());
    lead.walks.add((on, action) => this.showAutoFind(on, action));
    lead.acted.add(() => this.onOwnAction());
    lead.begun.add((goesAway) => this.onBegun(goesAway));
    lead.died.add(() => this.onOwnDeath());
    bus.register(operationEvents.GET_REVIVE, this, (scene) => this.onRevived(scene));
    ActMyseflManager.mapReady.add(() => this.onMapLoaded());
    TargetSelectManager.released.add((id) => this.unlock(id));
    this.registerArrivals();
  }

  static get isAutoFight(): boolean {
    return lead.isRunning;
  }

  get type(): OnHookType | null {
    return lead.type;
  }

  get isRunning(): boolean {
    return lead.isRunning;
  }

  /** Whether the fight goes on after a click on the ground. A fight for a task does only if it has found a target. */
  get isHolding(): boolean {
    return this.isRunning || (this.purpose?.hasFoundTarget ?? false);
  }

  get isAutoPath(): boolean {
    return lead.isAutoPath;
  }

  get isAutoDoding(): boolean {
    return lead.isAutoDoding;
  }

  /**
   * Whether the player wants to fight here, and not to continue his main task: he has turned 挂机 on, or he has gone
   * himself to a map where it starts by itself.
   */
  get isWanted(): boolean {
    const startsByItself = this.isOpen && (isBossMap() || this.selfStart.isPossible);
    return this.isSwitchedOn || (startsByItself && journey.isStroll);
  }

  /** Whether 挂机 is going on against any monster. */
  get isAimless(): boolean {
    return this.isRunning && !this.purpose;
  }

  /**
   * Whether 挂机 or a fight for a task is going on against one certain boss. If the boss isn't there, the player waits for
   * it.
   */
  get isForBoss(): boolean {
    return this.purpose?.isForBoss ?? false;
  }

  /** Whether the player fights against a living boss, or returns to it after his death. */
  get isFightingBoss(): boolean {
    const isFighting = this.type !== null || ActExecuter.ins().isAttackAction();
    const isReturning = this.purpose?.isForBoss && this.purpose.isFar;
    return isReturning || (isFighting && findBoss() !== null);
  }

  /** Whether the player keeps to an area during the fight. */
  private get keepsToArea(): boolean {
    return this.isRunning && SettingModel.ins().data.areaOnHook;
  }

  /** Whether the player's level is high enough for 挂机. */
  checkCanHook(): boolean {
    if (this.isOpen) return true;
    const [turn = 0, level = 0] = ConfigData.ins().CommonParams[UNLOCK_PARAMS]?.Params ?? [];
    const { info } = RoleModel.ins();
    if (info.zslevel < turn || info.level < level) return false;
    this.isOpen = true;
    Observer.ins().off(operationEvents.PLAYER_LEVEL_UP, this, this.checkCanHook);
    Observer.ins().off(GameEvent.PLAYER_TURN_LEVEL_UP, this, this.checkCanHook);
    ActMyseflManager.ins().onChangeScene();
    return true;
  }

  /** Starts or ends 挂机, for the player's switch or for a dungeon. */
  start(on = true): void {
    if (!on) {
      if (this.isRunning) this.stop();
      return;
    }
    this.begin(null, true);
  }

  private begin(purpose: FightPurpose | null, isSwitchedOn = false): void {
    if (this.isRunning || !this.isOpen) return;
    this.purpose = purpose;
    this.isSwitchedOn = isSwitchedOn;
    if (!isSwitchedOn) forgetPlayer();
    NewSkillManager.ins().activeSkill = 0;
    if (BaseSceneManager.isReady) this.doStart();
    else this.startsWithMap = true;
  }

  /** Starts the fight at once, because the map has loaded. */
  doStart(): void {
    this.startsWithMap = false;
    lead.type = OnHookType.HOOK;
    this.listen();
    this.createAreaPoints();
    ItemPickUpManager.ins().start(true);
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    this.starFindMonster();
    this.showAutoFind(false);
    TimerManager.loop(SEARCH_MS, this, this.searchAgain);
    this.selfStart.cancel();
  }

  /** Ends every kind of automatic fight. */
  stop(): void {
    // If the player only follows this fight, he gives up its target, too.
    const executer = ActExecuter.ins();
    const isOnlyFighting = executer.isAttackAction() || executer.goal.isEmpty;
    if (this.type !== null && isOnlyFighting) executer.clearQueueAndTarget();
    if (this.isRunning) ItemPickUpManager.ins().start(false);
    this.isKilling = false;
    this.startsWithMap = false;
    this.isSwitchedOn = false;
    lead.type = null;
    this.purpose = null;
    this.targetId = 0;
    this.scope.release();
    this.area.clear();
    this.selfStart.cancel();
    TimerManager.clearAll(this);
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
  }

  /** Starts a fight for a task against any monster near the player. */
  autoKillMonster(): void {
    this.autoKillMonsterByEntery(0);
  }

  /**
   * Starts a fight for a task against monsters of a kind; 0 for any monster near the player. If 挂机 is on, it continues
   * with this purpose.
   */
  autoKillMonsterByEntery(entry: number): void {
    if (!this.isRunning) lead.type = OnHookType.TASK;
    this.purpose = new FightPurpose(entry);
    forgetPlayer();
    // The present target may be a boss that this fight isn't for.
    const target = this.updateTarget();
    if (target && !this.purpose.admits(target)) TargetSelectManager.ins().lock(target.id, false);
    ItemPickUpManager.ins().start(true, { onlyOwn: true });
    this.listen();
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    this.starFindMonster(true);
    TimerManager.loop(SEARCH_MS, this, this.searchAgain);
  }

  /** The player can act on a new map: starts the fight there, or lets it start when he has been idle for a while. */
  onMapLoaded(): void {
    const row = ConfigData.ins().WorldMapInfo[GConst.curSceneId];
    const startsWhenIdle = row?.hangUp === 1;
    this.selfStart.restSeconds = startsWhenIdle ? (row.hangUpTime ?? 0) : 0;
    this.mapPoints = row?.hangUpLsit ?? [];
    this.selfStart.cancel();
    // The player walks on, on his way to a place on this map.
    if (this.type === null && this.isAutoPath) this.forgetStart();
    // On maps of bosses, the fight starts by itself, unless the player has come for something else.
    if (this.startsWithMap || (isBossMap() && !journey.hasPurpose)) this.selfStart.startIn(ARRIVAL_SECONDS);
    this.onOwnAction();
  }

  /**
   * Runs when the player has begun or stopped doing something. Returns true if he is idle and a fight will start by
   * itself.
   */
  awakOnhook(): boolean {
    return this.isOpen && this.selfStart.onOwnAction();
  }

  /** Runs when the player begins or ends an automatic walk. A walk that doesn't belong to the fight ends it. */
  showAutoFind(on: boolean, action = ''): void {
    if (on === this.isAutoPath) return;
    lead.isAutoPath = on;
    if (on && OWN_WALKS.includes(action)) return;
    Observer.ins().notify(operationEvents.EVENT_SHOW_AUTO_FIND, [on]);
    if (on) this.stop();
  }

  /** Looks for the next target. Returns false when no automatic fight is on, or the player picks up a drop. */
  checkContinuDo(): boolean {
    if (this.type === null || ActExecuter.ins().isPicking()) return false;
    this.starFindMonster();
    return true;
  }

  /** Whether the last search has started an attack. */
  isKillMonster(): boolean {
    return this.isKilling;
  }

  /** Returns false when the fight may not go on with its target. The target is given up then. */
  isCanAttTarget(): boolean {
    const target = this.type === null ? null : this.updateTarget();
    if (!target || target.isDead() || this.mayFight(target)) return true;
    this.dropTarget();
    return false;
  }

  /**
   * Looks for a new target after the server has put the player on another cell. With `isCleared` it was a distant
   * cell, and the player's goal was forgotten.
   */
  onForcePos(isCleared: boolean): void {
    if (this.type !== null && !isCleared) this.starFindMonster();
  }

  /** Forgets a player or monster that is no longer the target. */
  unlock(id: number): void {
    if (id === this.targetId) this.targetId = 0;
  }

  /** Registers the fights that start when the player has reached their place. */
  private registerArrivals(): void {
    const hunt: Arrival = (entry) => {
      this.autoKillMonsterByEntery(entry);
      return true;
    };
    ARRIVALS[EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT] = (entry) => {
      // The monsters may be outside of the area in which the player has fought until now.
      if (this.area.isLaidOut) this.area.layOut(BaseSceneManager.myPlayer.logicPos);
      return hunt(entry);
    };
    ARRIVALS[EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT] = hunt;
    ARRIVALS[EnumPlayerAction.AUTO_RAND_KILL_MONSTER] = hunt;
    ARRIVALS[EnumPlayerAction.KILL_MONSTER_ENTRYID] = (entry) => {
      // The fight for a boss goes on when the boss is dead. It must know its purpose before it chooses the first
      // target.
      const purpose = new FightPurpose(entry);
      if (purpose.isForBoss) this.begin(purpose);
      this.autoKillMonsterByEntery(entry);
      return true;
    };
  }

  /** The player himself has begun to go somewhere (`goesAway`) or to attack: ends the fight, or cancels its start. */
  private onBegun(goesAway: boolean): void {
    // A dead player may touch the joystick: that has no effect.
    if (BaseSceneManager.myPlayer.isDead()) return;
    this.selfStart.cancel();
    if (this.type === null) this.forgetStart();
    else if (goesAway && !this.isHolding) this.stop();
  }

  /** Forgets that the fight was turned on while the map was loading, because the player does something else. */
  private forgetStart(): void {
    this.startsWithMap = false;
    this.isSwitchedOn = false;
  }

  /** Runs when the own player has begun or stopped doing something. */
  private onOwnAction(): void {
    this.awakOnhook();
    lead.rests.run();
  }

  private listen(): void {
    const { scope } = this;
    scope.release();
    scope.on(SceneObjEvent.DEAD_MONSTER, this.onDeath);
    scope.on(SceneObjEvent.REMOVE_OBJ_SERVER, this.unlock);
    scope.on(SceneEvent.GET_OBJ_APPEAR, this.onAppear);
    scope.on(TaskEvent.MAIN_TASK_CHANGE, this.endTask);
    scope.on(MyselfEvent.ITEM_NO_PICK, this.search);
    scope.on(MyselfEvent.SKILL_RELEASE_SKILL, this.search);
    scope.on(MyselfEvent.DOUBLE_CLICK, this.stop);
  }

  private createAreaPoints(): void {
    if (!SettingModel.ins().data.areaOnHook || this.area.isLaidOut) return;
    this.area.layOut(this.purpose?.place ?? BaseSceneManager.myPlayer.logicPos);
  }

  /**
   * A monster has died. If the fight was for this boss, 挂机 goes on against any monster, and a fight for a task ends.
   */
  private onDeath(id: number): void {
    const { purpose } = this;
    this.unlock(id);
    if (!purpose?.isForBoss || !purpose.isFor(BaseSceneManager.assets.getMonster(id))) return;
    if (this.isRunning) this.purpose = null;
    else this.stop();
  }

  /** Looks for a target after an event. The event's arguments must not reach `starFindMonster`. */
  private search(): void {
    this.starFindMonster();
  }

  /**
   * Looks for a target from time to time, also because an attack may have failed, for example while the player was
   * stunned.
   */
  private searchAgain(): void {
    const executer = ActExecuter.ins();
    if (executer.isMoving()) return;
    if (!executer.isBound && !executer.isKillTarget(this.targetId)) this.checkContinuDo();
    else if (executer.isBound && isIdle()) executer.reParseAction();
  }

  /**
   * Decides what to do next: pick up a drop, return to the area, attack the present target again, attack the nearest
   * monster, or roam. `isFirst` prefers a monster that the fight is for to the present target.
   */
  private starFindMonster(isFirst = false): void {
    this.isKilling = false;
    if (!SettingModel.ins().hasHangupData || ActExecuter.ins().isBound || controllers.manual.isSteering)
      return;
    if (ItemPickUpManager.ins().autoOnHookPick()) return;
    const { myPlayer } = BaseSceneManager;
    if (this.keepsToArea && this.targetId > 0 && !this.area.has(myPlayer.logicPos)) {
      this.targetId = 0;
      this.walkInArea();
      return;
    }
    const { purpose } = this;
    const wanted = purpose?.find() ?? null;
    const prefersWanted = isFirst && wanted !== null;
    if (!prefersWanted && this.attackAgain()) return;
    const next = wanted && this.mayFight(wanted) ? wanted : this.findNearest();
    if (purpose?.isFar && !purpose.isFor(next)) walkTo(purpose.place.x, purpose.place.y);
    else if (next) this.killTarget(next as SceneFightAvatar);
    // A player who waits for a certain monster doesn't roam.
    else if (this.isRunning && !purpose && isIdle()) this.roam();
  }

  private findNearest(): SceneUnit | null {
    const { assets } = BaseSceneManager;
    const nearest = this.keepsToArea
      ? assets.findPointsNearObj(AnimaType.Monster, this.area.monsters)
      : assets.findNearObj(
          AnimaType.Monster,
          (unit) => !isSafe(unit) && (!this.purpose || this.purpose.admits(unit)),
        );
    // In a siege, all monsters may be gates that the player's own guild holds.
    return nearest && isProtected(nearest) ? null : nearest;
  }

  /** Sets `targetId` to the present target, if there is one, and returns the figure with that id. */
  private updateTarget(): SceneFightAvatar | undefined {
    this.targetId = TargetSelectManager.ins().getLockObj()?.id ?? this.targetId;
    return BaseSceneManager.assets.getAvatarFight(this.targetId);
  }

  /** Attacks the present target again. Returns false if there is none any more. */
  private attackAgain(): boolean {
    const target = this.updateTarget();
    if (!target || target.isDead()) return false;
    if (!this.mayFight(target)) {
      this.dropTarget();
      return false;
    }
    if (!ActExecuter.ins().isKillTarget(target.id)) this.killTarget(target);
    return true;
  }

  private killTarget(target: SceneFightAvatar): void {
    this.targetId = target.id;
    if (this.purpose && !this.isHolding) {
      this.purpose.hasFoundTarget = true;
      Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    }
    // Nobody can attack from a safe area: the player leaves it on the way to the target.
    if (safeZone.isSafe) {
      walkTo(target.logicPos.x, target.logicPos.y);
      return;
    }
    this.isKilling = true;
    TargetSelectManager.ins().lockTargetHandler(target, true);
  }

  /**
   * Whether the fight may attack a target: it is in the area, not in a safe area, and not protected by the attack
   * mode.
   */
  private mayFight(target: SceneFightAvatar): boolean {
    const isOutside = this.keepsToArea && !this.area.has(target.logicPos);
    return !isOutside && !isSafe(target) && !isProtected(target);
  }

  private dropTarget(): void {
    ActExecuter.ins().clearQueueAndTarget();
    TargetSelectManager.ins().lock(this.targetId, false);
    this.targetId = 0;
  }

  /** Walks to a random place, because no monster is near. */
  private roam(): void {
    const { areaOnHook, mapOnhook } = SettingModel.ins().data;
    if (areaOnHook) this.walkInArea();
    else if (mapOnhook && this.mapPoints.length > 0) walkTo(...randomItem(this.mapPoints)!);
  }

  private walkInArea(): void {
    const cell = randomItem(this.area.moves);
    if (cell) walkTo(cell.x, cell.y);
  }

  private onAppear(): void {
    TimerManager.once(APPEAR_MS, this, this.onAppeared);
  }

  private onAppeared(): void {
    if (this.targetId === 0) this.starFindMonster();
  }

  /**
   * The task that the fight was for is done, or there is another main task. A fight against a boss goes on until the
   * boss is dead.
   */
  endTask(): void {
    if (this.type === null) return;
    if (this.isRunning) {
      if (!this.purpose?.isForBoss) this.purpose = null;
      return;
    }
    const boss = findBoss();
    if (boss?.info) {
      this.purpose = new FightPurpose(boss.info.entry, true);
      return;
    }
    this.stop();
    Observer.ins().notify(MyselfEvent.TASK_STOP_AUTO_KILL_MONSTER);
  }

  /** Continues the fight after the own player's revival, if he is still on the same map. */
  private onRevived(scene: number): void {
    if (this.resume && scene === GConst.curSceneId) this.selfStart.startIn(ARRIVAL_SECONDS, this.resume);
    this.resume = null;
  }

  /** The own player has died: remembers the fight, so that it can go on after a revival. */
  private onOwnDeath(): void {
    const { isRunning, purpose, isSwitchedOn } = this;
    const middle = this.area.isLaidOut ? this.area.middle : null;
    this.stop();
    this.resume = null;
    if (!isRunning) return;
    this.resume = () => {
      if (middle) this.area.layOut(middle);
      this.begin(purpose, isSwitchedOn);
    };
  }

  private onMapLoading(): void {
    this.stop();
  }

  /** Applies a setting that has changed to the fight. */
  private onSetting(key: string, value: unknown): void {
    if (!this.isRunning) {
      if (key === 'timeAutoAwakOnHook') this.awakOnhook();
    } else if (key === 'areaOnHook' && value) {
      this.createAreaPoints();
    } else if (key === 'mapOnhook' && value) {
      this.area.clear();
    }
  }
}

/** Whether this is one of the maps on which 挂机 starts when the player arrives. */
const isBossMap = () => GConst.curSceneId in ConfigData.ins().BossFightMap;

/** Returns the player's target if it is a boss; otherwise null. */
function findBoss(): Monster | null {
  const target = TargetSelectManager.ins().getLockObj();
  return target instanceof Monster && target.info?.isBoss ? target : null;
}

/**
 * If the player's target is another player, he gives it up. A fight that he hasn't turned on himself must not begin with
 * this target, because he may only have looked at it.
 */
function forgetPlayer(): void {
  const targets = TargetSelectManager.ins();
  const target = targets.getLockObj();
  if (target instanceof ScenePlayer) targets.lock(target.id, false);
}

const isSafe = ({ logicPos: { x, y } }: SceneUnit) => ZelAstar.isSafePoint(x, y);

/** Walks to a cell, or if it is blocked, up to the last free cell before it. */
function walkTo(x: number, y: number): void {
  const place = { x, y };
  const cell = ZelAstar.getFree(BaseSceneManager.myPlayer.logicPos, place) ?? place;
  const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
  const actions = ActMyseflManager.ins();
  actions.automatically(() => actions.executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, cell.x, cell.y));
}
