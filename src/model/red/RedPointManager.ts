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

type Caller = (isRed: boolean) => void;

interface Group {
  red: boolean;
  /** What each child said last. */
  readonly children: Map<number, boolean>;
}

const BATCH_MS = 100;
/** Containers come one after the other. */
const START_MS = 300;
const { item, gold, vcoin, level, day } = RedConditionType;

const VALUES: Record<Exclude<RedConditionType, RedConditionType.item>, () => number> = {
  [gold]: () => RoleModel.ins().getCoinValue(MoneyType.GOLD),
  [vcoin]: () => RoleModel.ins().getCoinValue(MoneyType.VCOIN),
  [level]: () => RoleModel.ins().info.level,
  [day]: () => GConst.MY_LOGIN_INFO.getServerDay(),
};

const isSeen = (owner: object): boolean => !(owner instanceof UiObject) || (owner.onStage && owner.visible);

/**
 * Tells buttons whether something can be done behind them. Red points follow the bag, money, level and day by
 * themselves; groups of them light up with any of theirs.
 */
export class RedPointManager extends BaseClass {
  private readonly units = new Map<number, RedPointUnit>();
  private readonly groups = new Map<number, Group>();
  private readonly parents = new Map<number, number>();
  private readonly callers = new Map<number, Map<Caller, object>>();
  private readonly changed = new Set<RedPointUnit>();
  private isStarted = false;
  private next: number = RedUnitEnum.FashionNode;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(ItemEvent.GET_ITEM_CHANGE, this, ([{ configId }]) => this.checkItem(configId));
    bus.register(ItemEvent.GET_BAG_GOODS, this, () => TimerManager.once(START_MS, this, this.start));
    bus.register(MyselfEvent.MONEY_CHANGE, this, () => this.checkKinds(gold, vcoin));
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, () => this.checkKinds(level));
    bus.register(GameEvent.THE_DAY_UPDATE, this, () => this.checkKinds(day));
  }

  /** The player's items are known: from now on red points show. */
  start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    for (const unit of this.units.values()) this.check(unit);
  }

  // Red points

  getNextUnitEnum(): number {
    return ++this.next;
  }

  /** Makes a red point, or changes what it waits for. */
  createCondition(
    id: number,
    kinds: RedConditionType | readonly RedConditionType[],
    targets: RedTarget | readonly RedTarget[],
    window = 0,
    tab = 0,
  ): void {
    const all =
      typeof kinds === 'number' ? [[kinds, targets as RedTarget] as const] : pair(id, kinds, targets);
    const unit = this.units.get(id) ?? new RedPointUnit(id);
    if (!this.units.has(id) && window > 0 && !ViewOpenManager.ins().isOpenByWinId(window, tab)) return;
    this.units.set(id, unit);
    for (const [kind, target] of all) unit.setTarget(kind, target);
    this.check(unit);
  }

  updateOneTargetCondition(id: number, kind: RedConditionType, target: RedTarget): void {
    const unit = this.units.get(id);
    if (!unit) return;
    unit.setTarget(kind, target);
    this.check(unit, [kind]);
  }

  removeCondition(id: number, unlink = true): void {
    if (!this.units.delete(id)) return;
    this.callers.delete(id);
    this.runRed(id, false);
    if (!unlink) return;
    this.groups.get(this.parents.get(id) ?? 0)?.children.delete(id);
    this.parents.delete(id);
  }

  /** A red point that sleeps stays as it is. */
  sleep(id: number, on: boolean): void {
    const unit = this.units.get(id);
    if (!unit || unit.sleep === on) return;
    unit.sleep = on;
    if (!on) this.check(unit);
  }

  getUnitState(id: number): boolean {
    return this.units.get(id)?.hasRed ?? false;
  }

  getStateByType(id: number, kind: RedConditionType): boolean {
    return this.units.get(id)?.met.has(kind) ?? false;
  }

  getValueByType(kind: Exclude<RedConditionType, RedConditionType.item>): number {
    return VALUES[kind]();
  }

  // Groups

  setNodeChildren(id: number, children: number | readonly number[]): void {
    const all = [children].flat() as number[];
    const { red = false, children: before } = this.groups.get(id) ?? {};
    for (const child of before?.keys() ?? []) if (this.parents.get(child) === id) this.parents.delete(child);
    this.groups.set(id, { red, children: new Map(all.map((child) => [child, this.isRed(child)])) });
    for (const child of all) this.parents.set(child, id);
    this.settle(id);
  }

  getNodeState(id: number): boolean | undefined {
    return this.groups.get(id)?.red;
  }

  // Who wants to know

  /** Tells how it stands now and whenever that changes, but not while the owner is out of sight. */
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

  private isRed(id: number): boolean {
    return this.groups.get(id)?.red === true || this.getUnitState(id);
  }

  // Checks

  private checkKinds(...kinds: RedConditionType[]): void {
    for (const unit of this.units.values()) this.check(unit, kinds);
  }

  private checkItem(configId: number): void {
    for (const unit of this.units.values()) if (unit.items.has(configId)) this.check(unit, [item]);
  }

  private check(unit: RedPointUnit, kinds: readonly RedConditionType[] = [...unit.targets.keys()]): void {
    if (!this.isStarted || unit.sleep) return;
    for (const kind of kinds) {
      const target = unit.targets.get(kind);
      if (target === undefined) continue;
      const isMet = kind === item ? hasAll(unit.items) : VALUES[kind]() >= Number(target);
      if (unit.note(kind, isMet)) this.tellSoon(unit);
    }
    if (unit.hasRed === undefined) this.tellSoon(unit);
  }

  /** Changes that follow each other are told once. */
  private tellSoon(unit: RedPointUnit): void {
    this.changed.add(unit);
    TimerManager.once(BATCH_MS, this, this.tell);
  }

  private tell(): void {
    const units = [...this.changed];
    this.changed.clear();
    for (const unit of units) {
      if (this.units.get(unit.id) !== unit || unit.isMet === unit.hasRed) continue;
      unit.hasRed = unit.isMet;
      this.runRed(unit.id, unit.hasRed);
    }
  }

  private runRed(id: number, told: boolean): void {
    // A number can be a point and a group at once: either lights it up.
    const isRed = told || this.isRed(id);
    for (const [caller, owner] of this.callers.get(id) ?? []) if (isSeen(owner)) caller.call(owner, isRed);
    const parent = this.parents.get(id);
    if (parent === undefined) return;
    const group = this.groups.get(parent);
    if (!group) {
      this.runRed(parent, isRed);
      return;
    }
    group.children.set(id, isRed);
    this.settle(parent);
  }

  /** Lights a group up with any of its children, or puts it out. */
  private settle(id: number): void {
    const group = this.groups.get(id);
    if (!group) return;
    const red = [...group.children.values()].some(Boolean);
    if (red === group.red) return;
    group.red = red;
    registries.icons.refresh();
    this.runRed(id, red);
  }
}

/** A red point for no items, or for none of one, never shows. */
function hasAll(items: ReadonlyMap<number, number>): boolean {
  return (
    items.size > 0 && [...items].every(([id, count]) => count > 0 && BagModel.ins().getItemCount(id) >= count)
  );
}

function pair(
  id: number,
  kinds: readonly RedConditionType[],
  targets: RedTarget | readonly RedTarget[],
): (readonly [RedConditionType, RedTarget])[] {
  if (typeof targets === 'number' || targets.length !== kinds.length)
    throw new Error(`红点检测的条件类型和条件目标值没有对应！！！RedPointNotyEnum:${id}`);
  return kinds.map((kind, i) => [kind, targets[i]]);
}
