import { BaseClass } from '../../core/BaseClass';
import { MoneyType, RedConditionType } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { TimerManager } from '../../core/TimerManager';
import { UiObject } from '../../toolkit';
import { BagModel } from '../item/BagModel';
import { ItemEvent } from '../item/events';
import { RoleModel } from '../role/RoleModel';
import { RedPointUnit, type RedTarget } from './RedPointUnit';
import { RedUnitEnum } from './redIds';

/** A function that is called with the new state when a red dot appears or disappears. */
type Caller = (isRed: boolean) => void;

/** A red dot that combines several others: it shows while any of them shows. */
interface Group {
  red: boolean;
  /** The last known state of each child. */
  readonly children: Map<number, boolean>;
}

/** Milliseconds to wait after a change, so that several changes are announced together. */
const BATCH_MS = 100;
/**
 * Milliseconds between the arrival of the player's first items and the first check. The rest of his items arrives in
 * this time.
 */
const START_MS = 300;
const { item, gold, vcoin, level, day } = RedConditionType;

/** The player's present value for each kind of condition except items. */
const VALUES: Record<Exclude<RedConditionType, RedConditionType.item>, () => number> = {
  [gold]: () => RoleModel.ins().getCoinValue(MoneyType.GOLD),
  [vcoin]: () => RoleModel.ins().getCoinValue(MoneyType.VCOIN),
  [level]: () => RoleModel.ins().info.level,
  [day]: () => GConst.MY_LOGIN_INFO.getServerDay(),
};

/**
 * Whether the object to which a caller belongs is visible. An object that isn't part of the screen always counts as
 * visible.
 */
const isSeen = (owner: object): boolean => !(owner instanceof UiObject) || (owner.onStage && owner.visible);

/**
 * Decides where red dots show. A red dot on a button says that the player can do something behind it. It has
 * conditions, such as a number of items or a level, which are checked whenever the player's values change. Groups
 * combine several red dots.
 */
export class RedPointManager extends BaseClass {
  /** The red dots with conditions, by id. */
  private readonly units = new Map<number, RedPointUnit>();
  /** The red dots that combine others, by id. */
  private readonly groups = new Map<number, Group>();
  /** The group of each red dot, by the id of the red dot. */
  private readonly parents = new Map<number, number>();
  /** The functions to call when a red dot changes, by the red dot's id. Each one has the object to which it belongs. */
  private readonly callers = new Map<number, Map<Caller, object>>();
  /** Red dots with changed conditions. They are announced after `BATCH_MS`. */
  private readonly changed = new Set<RedPointUnit>();
  /** Whether the player's items have arrived. Before that no red dot shows. */
  private isStarted = false;
  /** The last id that `getNextUnitEnum` has returned. */
  private lastId: number = RedUnitEnum.FashionNode;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(ItemEvent.GET_ITEM_CHANGE, this, ([{ configId }]) => this.checkItem(configId));
    bus.register(ItemEvent.GET_BAG_GOODS, this, () => TimerManager.once(START_MS, this, this.start));
    bus.register(MyselfEvent.MONEY_CHANGE, this, () => this.checkKinds(gold, vcoin));
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, () => this.checkKinds(level));
    bus.register(GameEvent.THE_DAY_UPDATE, this, () => this.checkKinds(day));
  }

  /** The player's items have arrived: checks all red dots for the first time. */
  start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    for (const unit of this.units.values()) this.check(unit);
  }

  /** Returns an unused id for a red dot. */
  getNextUnitEnum(): number {
    this.lastId++;
    return this.lastId;
  }

  /**
   * Adds a red dot, or changes the conditions of an existing one. It shows while all of them are met. With a `window`,
   * the red dot is added only if that window (and its tab) is open to the player.
   */
  createCondition(
    id: number,
    kinds: RedConditionType | readonly RedConditionType[],
    targets: RedTarget | readonly RedTarget[],
    window = 0,
    tab = 0,
  ): void {
    const conditions =
      typeof kinds === 'number' ? [[kinds, targets as RedTarget] as const] : pairUp(id, kinds, targets);
    let unit = this.units.get(id);
    if (!unit) {
      if (window > 0 && !ViewOpenManager.ins().isOpenByWinId(window, tab)) return;
      unit = new RedPointUnit(id);
      this.units.set(id, unit);
    }
    for (const [kind, target] of conditions) unit.setTarget(kind, target);
    this.check(unit);
  }

  /** Changes one condition of a red dot. */
  updateOneTargetCondition(id: number, kind: RedConditionType, target: RedTarget): void {
    const unit = this.units.get(id);
    if (!unit) return;
    unit.setTarget(kind, target);
    this.check(unit, [kind]);
  }

  /** Removes a red dot. With `unlink` false it stays in its group, so that it can be added again. */
  removeCondition(id: number, unlink = true): void {
    if (!this.units.delete(id)) return;
    this.callers.delete(id);
    this.runRed(id, false);
    if (!unlink) return;
    this.groups.get(this.parents.get(id) ?? 0)?.children.delete(id);
    this.parents.delete(id);
  }

  /** Stops the checks of a red dot, which then keeps its state. With `on` false, the checks start again. */
  sleep(id: number, on: boolean): void {
    const unit = this.units.get(id);
    if (!unit || unit.sleep === on) return;
    unit.sleep = on;
    if (!on) this.check(unit);
  }

  /** Whether the conditions of a red dot are met. */
  getUnitState(id: number): boolean {
    return this.units.get(id)?.hasRed ?? false;
  }

  /** Whether one condition of a red dot is met. */
  getStateByType(id: number, kind: RedConditionType): boolean {
    return this.units.get(id)?.met.has(kind) ?? false;
  }

  getValueByType(kind: Exclude<RedConditionType, RedConditionType.item>): number {
    return VALUES[kind]();
  }

  /** Makes a group of red dots, or changes its children. */
  setNodeChildren(id: number, children: number | readonly number[]): void {
    const all = [children].flat() as number[];
    const { red = false, children: before } = this.groups.get(id) ?? {};
    for (const child of before?.keys() ?? []) {
      if (this.parents.get(child) === id) this.parents.delete(child);
    }
    this.groups.set(id, { red, children: new Map(all.map((child) => [child, this.isRed(child)])) });
    for (const child of all) this.parents.set(child, id);
    this.updateGroup(id);
  }

  /** Whether a group shows its red dot; `undefined` if there is no such group. */
  getNodeState(id: number): boolean | undefined {
    return this.groups.get(id)?.red;
  }

  /** Calls `caller` with the present state and after each change, as long as its owner is visible. */
  registCaller(id: number, caller: Caller, owner: object): void {
    const callers = this.callers.get(id) ?? new Map<Caller, object>();
    this.callers.set(id, callers.set(caller, owner));
    if (this.isStarted && isSeen(owner)) caller.call(owner, this.isRed(id));
  }

  removeCaller(id: number, caller: Caller): void {
    this.callers.get(id)?.delete(caller);
  }

  removeCallers(id: number): void {
    this.callers.delete(id);
  }

  /** Whether a red dot shows. */
  private isRed(id: number): boolean {
    return this.groups.get(id)?.red === true || this.getUnitState(id);
  }

  private checkKinds(...kinds: RedConditionType[]): void {
    for (const unit of this.units.values()) this.check(unit, kinds);
  }

  private checkItem(configId: number): void {
    for (const unit of this.units.values()) {
      if (unit.items.has(configId)) this.check(unit, [item]);
    }
  }

  /**
   * Checks only the conditions of certain kinds, by default all, and announces the red dot's new state if it has
   * changed.
   */
  private check(unit: RedPointUnit, kinds: readonly RedConditionType[] = [...unit.targets.keys()]): void {
    if (!this.isStarted || unit.sleep) return;
    for (const kind of kinds) {
      const target = unit.targets.get(kind);
      if (target === undefined) continue;
      const isMet = kind === item ? hasAll(unit.items) : VALUES[kind]() >= Number(target);
      if (unit.setMet(kind, isMet)) this.announceSoon(unit);
    }
    if (unit.hasRed === undefined) this.announceSoon(unit);
  }

  private announceSoon(unit: RedPointUnit): void {
    this.changed.add(unit);
    TimerManager.once(BATCH_MS, this, this.announceChanges);
  }

  private announceChanges(): void {
    const units = [...this.changed];
    this.changed.clear();
    for (const unit of units) {
      const wasRemoved = this.units.get(unit.id) !== unit;
      if (wasRemoved || unit.isMet === unit.hasRed) continue;
      unit.hasRed = unit.isMet;
      this.runRed(unit.id, unit.hasRed);
    }
  }

  /** Tells a red dot's new state to the functions that are registered for it, and then to its group. */
  private runRed(id: number, newState: boolean): void {
    // An id can belong to a group and to a red dot with conditions. It shows if either of them does.
    const isRed = newState || this.isRed(id);
    for (const [caller, owner] of this.callers.get(id) ?? []) {
      if (isSeen(owner)) caller.call(owner, isRed);
    }
    const parent = this.parents.get(id);
    if (parent === undefined) return;
    const group = this.groups.get(parent);
    if (!group) {
      this.runRed(parent, isRed);
      return;
    }
    group.children.set(id, isRed);
    this.updateGroup(parent);
  }

  /** Shows or hides the red dot of a group, depending on its children. */
  private updateGroup(id: number): void {
    const group = this.groups.get(id);
    if (!group) return;
    const red = [...group.children.values()].some(Boolean);
    if (red === group.red) return;
    group.red = red;
    registries.icons.refresh();
    this.runRed(id, red);
  }
}

/** Whether the bag holds all these items. Returns false without any item, or if the count of one is 0. */
function hasAll(items: ReadonlyMap<number, number>): boolean {
  return (
    items.size > 0 && [...items].every(([id, count]) => count > 0 && BagModel.ins().getItemCount(id) >= count)
  );
}

/** Puts each kind of condition together with what it asks for. */
function pairUp(
  id: number,
  kinds: readonly RedConditionType[],
  targets: RedTarget | readonly RedTarget[],
): (readonly [RedConditionType, RedTarget])[] {
  if (typeof targets === 'number' || targets.length !== kinds.length)
    throw new Error(`红点检测的条件类型和条件目标值没有对应！！！RedPointNotyEnum:${id}`);
  return kinds.map((kind, i) => [kind, targets[i]]);
}
