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
import type { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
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
import { safeZone } from '../actions/SafeZone';
import { whatNext } from '../actions/whatNext';
import { isProtected } from '../battle/attackRules';
import { NewSkillManager } from '../skill/NewSkillManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { Aim } from './Aim';
import { ItemPickUpManager } from './ItemPickUpManager';
import { isIdle, SelfStart } from './SelfStart';

const UNLOCK_PARAMS = 107;
const SEARCH_MS = 2000;
/** Monsters appear in crowds; the search waits until all are there. */
const APPEAR_MS = 50;
/** On boss maps the fight begins this many seconds after the arrival. */
const ARRIVAL_SECONDS = 1;

/** Walks that belong to the fight: they neither show nor end it. */
const OWN_WALKS: readonly string[] = [
  EnumPlayerAction.EXECUTE_ACTION_PICK,
  EnumPlayerAction.EXECUTE_ACTION_ATTACK_TRACE,
  EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT,
  EnumPlayerAction.TEXTLINK_TRACE_SCENE,
];

let made = false;

/**
 * Fights by itself: finds monsters, lets drops go first, and keeps to an area or roams the map. It sends
 * nothing; targets go to the lock and walks to the own player's actions.
 */
export class OnHookManager extends BaseClass {
  private isOpen = false;
  private targetId = 0;
  private isKilling = false;
  private aim: Aim | null = null;
  private readonly area = lead.area;
  private mapPoints: readonly [x: number, y: number][] = [];
  private readonly selfStart = new SelfStart(() => this.begin(this.aim));
  private startsWithMap = false;
  /** It has found somebody to fight. */
  private hasPrey = false;
  /** Whoever fell while it was on comes back to where he fought. */
  private endedByDeath = false;
  /** What it hears while a run is on. */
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
    lead.acted.add(() => this.onAct());
    lead.begun.add((goesAway) => this.onBegun(goesAway));
    lead.died.add(() => {
      const { isRunning, aim } = this;
      const middle = this.area.isLaidOut ? this.area.middle : null;
      this.stop();
      this.endedByDeath = isRunning;
      if (!isRunning) return;
      this.aim = aim;
      if (middle) this.area.layOut(middle);
    });
    bus.register(operationEvents.GET_REVIVE, this, (...[scene]) => this.onRevived(scene));
    ActMyseflManager.mapReady.add(() => this.onMapLoaded());
    TargetSelectManager.released.add((id) => this.unlock(id));
    this.addGoals();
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

  /** It goes on after a click on the ground; where nobody is to fight it holds nobody. */
  get isHolding(): boolean {
    return this.isRunning || (this.type !== null && this.hasPrey);
  }

  get isAutoPath(): boolean {
    return lead.isAutoPath;
  }

  get isAutoDoding(): boolean {
    return lead.isAutoDoding;
  }

  /** On a map of bosses it begins by itself, unless the player came for something. */
  private get huntsHere(): boolean {
    return !journey.hasPurpose && GConst.curSceneId in ConfigData.ins().BossFightMap;
  }

  private get isInArea(): boolean {
    return this.isRunning && SettingModel.ins().data.areaOnHook;
  }

  /** Whether the role is far enough to have it. */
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

  start(on = true): void {
    if (!on) {
      if (this.isRunning) this.stop();
      return;
    }
    // Whatever he has fought for until now, and wherever.
    if (!this.isRunning) this.area.clear();
    this.begin(null);
  }

  private begin(aim: Aim | null): void {
    if (this.isRunning || !this.isOpen) return;
    this.aim = aim;
    NewSkillManager.ins().activeSkill = 0;
    if (BaseSceneManager.isReady) this.doStart();
    else this.startsWithMap = true;
  }

  doStart(): void {
    this.startsWithMap = false;
    lead.isRunning = true;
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

  stop(): void {
    // Whom it was after is nobody's goal any more.
    const executer = ActExecuter.ins();
    const isAfterAnybody = executer.isAttackAction() || executer.goal.isEmpty;
    if (this.type !== null && isAfterAnybody) executer.clearQueueAndTarget();
    if (this.isRunning) ItemPickUpManager.ins().start(false);
    this.isKilling = this.hasPrey = this.startsWithMap = lead.isRunning = false;
    lead.type = this.aim = null;
    this.targetId = 0;
    this.scope.release();
    this.area.clear();
    this.selfStart.cancel();
    TimerManager.clearAll(this);
    Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
  }

  /** Fights for a task. */
  autoKillMonster(): void {
    this.autoKillMonsterByEntery(0);
  }

  /** Fights for monsters of that kind. */
  autoKillMonsterByEntery(entry: number): void {
    lead.type = OnHookType.TASK;
    this.aim = new Aim(entry);
    // Whom he fought until now may be another boss.
    const target = this.findTarget();
    if (target && !this.aim.admits(target)) TargetSelectManager.ins().lock(target.id, false);
    ItemPickUpManager.ins().start(true, true);
    this.listen();
    this.starFindMonster(true);
    TimerManager.loop(SEARCH_MS, this, this.searchAgain);
  }

  onMapLoaded(): void {
    const row = ConfigData.ins().WorldMapInfo[GConst.curSceneId];
    this.selfStart.restSeconds = (row?.hangUp === 1 && row.hangUpTime) || 0;
    if (!row) return;
    this.mapPoints = row.hangUpLsit ?? [];
    if (!this.startsWithMap && !this.huntsHere) {
      this.onAct();
      return;
    }
    this.selfStart.cancel();
    this.selfStart.startIn(ARRIVAL_SECONDS);
  }

  /** The player has begun to do something; true when it rests and a fight will start by itself. */
  awakOnhook(): boolean {
    return this.isOpen && this.selfStart.onAct();
  }

  /** The player begins or ends a walk. One that leads elsewhere ends the fight. */
  showAutoFind(on: boolean, action = ''): void {
    if (on === this.isAutoPath) return;
    lead.isAutoPath = on;
    if (on && OWN_WALKS.includes(action)) return;
    Observer.ins().notify(operationEvents.EVENT_SHOW_AUTO_FIND, [on]);
    if (on) this.stop();
  }

  checkContinuDo(): boolean {
    if (this.type === null || ActExecuter.ins().isPicking()) return false;
    this.starFindMonster();
    return true;
  }

  isKillMonster(): boolean {
    return this.isKilling;
  }

  /** False when the fight may not go on with the target; it is given up then. */
  isCanAttTarget(): boolean {
    const target = this.type === null ? null : this.findTarget();
    if (!target || target.isDead() || this.mayFight(target)) return true;
    this.dropTarget();
    return false;
  }

  /** The server has put the player somewhere else. */
  onForcePos(isCleared: boolean): void {
    if (this.type !== null && !isCleared) this.starFindMonster();
  }

  unlock(id: number): void {
    if (id === this.targetId) this.targetId = 0;
  }

  /** What it does where the player has gone to fight. */
  private addGoals(): void {
    const hunt: Arrival = (entry) => {
      this.autoKillMonsterByEntery(entry);
      return true;
    };
    ARRIVALS[EnumPlayerAction.TEXTLINK_TRACE_AUTOFIGHT] = hunt;
    ARRIVALS[EnumPlayerAction.TEXTLINK_MONSTER_AUTOFIGHT] = hunt;
    ARRIVALS[EnumPlayerAction.AUTO_RAND_KILL_MONSTER] = hunt;
    ARRIVALS[EnumPlayerAction.KILL_MONSTER_ENTRYID] = (entry) => {
      // Its first stroke is for the boss, too.
      if (ConfigData.ins().Boss[entry]) this.begin(new Aim(entry));
      this.autoKillMonsterByEntery(entry);
      return true;
    };
  }

  /** What calls off the way back to a fight forgets what that was for. */
  private onBegun(goesAway: boolean): void {
    // A finger that touches the joystick before he rises means nothing.
    if (BaseSceneManager.myPlayer.isDead()) return;
    this.selfStart.cancel();
    if (this.type === null) {
      this.aim = null;
      this.area.clear();
    } else if (goesAway && !this.isHolding) this.stop();
  }

  /** Whoever rests where no fight begins by itself is free for his task. */
  private onAct(): void {
    if (!this.awakOnhook()) lead.rests.run();
  }

  private listen(): void {
    const { scope } = this;
    scope.release();
    scope.on(SceneObjEvent.DEAD_MONSTER, this.onDeath);
    scope.on(SceneObjEvent.REMOVE_OBJ_SERVER, this.unlock);
    scope.on(SceneEvent.GET_OBJ_APPEAR, this.onAppear);
    scope.on(TaskEvent.MAIN_TASK_CHANGE, this.onMainTask);
    scope.on(MyselfEvent.ITEM_NO_PICK, this.search);
    scope.on(MyselfEvent.SKILL_RELEASE_SKILL, this.search);
    scope.on(MyselfEvent.DOUBLE_CLICK, this.stop);
  }

  private createAreaPoints(): void {
    if (!SettingModel.ins().data.areaOnHook || this.area.isLaidOut) return;
    this.area.layOut(this.aim?.place ?? BaseSceneManager.myPlayer.logicPos);
  }

  /** A boss was what the fight was for: it goes on as any other. */
  private onDeath(id: number): void {
    if (this.isRunning && this.aim?.isMetBy(BaseSceneManager.assets.getMonster(id))) this.aim = null;
    this.unlock(id);
  }

  private search(): void {
    this.starFindMonster();
  }

  /** Also when an attack came to nothing, say because the player was stunned. */
  private searchAgain(): void {
    const executer = ActExecuter.ins();
    if (executer.isMoving()) return;
    if (!executer.isBound && !executer.isKillTarget(this.targetId)) this.checkContinuDo();
    else if (executer.isBound && isIdle()) executer.reParseAction();
  }

  /** Finds what to do next: pick up, go back, fight on, fight the nearest, or roam. */
  private starFindMonster(isFirst = false): void {
    this.isKilling = false;
    if (!SettingModel.ins().hasHangupData || ActExecuter.ins().isBound || whatNext.hands.isSteering) return;
    if (ItemPickUpManager.ins().autoOnHookPick()) return;
    const { myPlayer } = BaseSceneManager;
    if (this.isInArea && this.targetId > 0 && !this.area.has(myPlayer.logicPos)) {
      this.targetId = 0;
      this.walkInArea();
      return;
    }
    const { aim } = this;
    const wanted = aim?.find() ?? null;
    if (!(isFirst && wanted) && this.fightOn()) return;
    const next = wanted && this.mayFight(wanted) ? wanted : this.findNearest();
    if (aim?.isFar && !aim.isMetBy(next)) walkTo(aim.place.x, aim.place.y);
    else if (next) this.killTarget(next as SceneFightAvatar);
    // Who has come for somebody waits for him.
    else if (this.isRunning && !aim && isIdle()) this.roam();
  }

  private findNearest(): SceneUnit | null {
    const { assets } = BaseSceneManager;
    return this.isInArea
      ? assets.findPointsNearObj(AnimaType.Monster, this.area.monsters)
      : assets.findNearObj(AnimaType.Monster, (one) => !isSafe(one) && (!this.aim || this.aim.admits(one)));
  }

  /** The locked target or the last one. */
  private findTarget(): SceneFightAvatar | undefined {
    this.targetId = TargetSelectManager.ins().getLockObj()?.id ?? this.targetId;
    return BaseSceneManager.assets.getAvatarFight(this.targetId);
  }

  private fightOn(): boolean {
    const target = this.findTarget();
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
    if (!this.isHolding) {
      this.hasPrey = true;
      Observer.ins().notify(MyselfEvent.ONHOOK_CHANGE);
    }
    // Nobody strikes out of the safe area: the way to the target leads out of it.
    if (safeZone.isSafe) {
      walkTo(target.logicPos.x, target.logicPos.y);
      return;
    }
    this.isKilling = true;
    TargetSelectManager.ins().lockTargetHandler(target, true);
  }

  /** Not with somebody whom the player has only looked at, nor with whom no stroke reaches. */
  private mayFight(target: SceneFightAvatar): boolean {
    const isOutside = this.isInArea && !this.area.has(target.logicPos);
    return !isOutside && !isSafe(target) && !isProtected(target);
  }

  private dropTarget(): void {
    ActExecuter.ins().clearQueueAndTarget();
    TargetSelectManager.ins().lock(this.targetId, false);
    this.targetId = 0;
  }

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

  private onMainTask(): void {
    if (this.type !== OnHookType.TASK || this.isRunning) return;
    this.stop();
    Observer.ins().notify(MyselfEvent.TASK_STOP_AUTO_KILL_MONSTER);
  }

  /** Whoever comes to life on the same map fights on. */
  private onRevived(scene: number): void {
    if (this.endedByDeath && scene === GConst.curSceneId) this.selfStart.startIn(ARRIVAL_SECONDS);
    this.endedByDeath = false;
  }

  private onMapLoading(): void {
    this.stop();
  }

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

const isSafe = ({ logicPos: { x, y } }: SceneUnit) => ZelAstar.isSafePoint(x, y);

/** Goes there, or up to whoever stands there: not on every map the others let him through. */
function walkTo(x: number, y: number): void {
  const place = { x, y };
  const cell = ZelAstar.getFree(BaseSceneManager.myPlayer.logicPos, place) ?? place;
  const { TEXTLINK_TRACE_SCENE } = EnumPlayerAction;
  const order = { isAutomatic: true };
  const actions = ActMyseflManager.ins();
  actions.executeAction(TEXTLINK_TRACE_SCENE, GConst.curSceneId, cell.x, cell.y, 0, 0, null, order);
}
