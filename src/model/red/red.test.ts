/*
 * Drives a fresh red dot manager per test through the shared observer and a clock that is stepped
 * by hand. The helpers first change the player's gold or the faked item counts, then send the
 * matching event. Nothing is announced until enough clock time has been run, so a test changes
 * values, runs the clock and then compares the list of announcements.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { RedConditionType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { BagModel } from '../item/BagModel';
import { ItemEvent } from '../item/events';
import { SItem } from '../item/SItem';
import { RoleModel } from '../role/RoleModel';
import { RedPointManager } from './RedPointManager';

const { item, gold, level } = RedConditionType;
const { info } = RoleModel.ins();
const counts: Record<number, number> = {};
const announced: unknown[][] = [];
let manager: RedPointManager;

const run = (milliseconds: number) => {
  for (let passed = 0; passed < milliseconds; passed += 10) Clock.step(10);
};
const record = (name: string) => (isRed: boolean) => announced.push([name, isRed]);
const setGold = (amount: number) => {
  info.gold = amount;
  Observer.ins().notify(MyselfEvent.MONEY_CHANGE);
};
/**
 * The count is stored before the event goes out, so that a listener that asks the bag at once
 * already gets the new number.
 */
const setItemCount = (id: number, count: number) => {
  counts[id] = count;
  Observer.ins().notify(ItemEvent.GET_ITEM_CHANGE, [[Object.assign(new SItem(), { configId: id }), true]]);
};

vi.spyOn(BagModel.ins(), 'getItemCount').mockImplementation((id) => counts[id] ?? 0);

beforeEach(() => {
  // The observer outlives each test. A manager left attached would go on reacting to the events of
  // the next one.
  if (manager) Observer.ins().offAllCaller(manager);
  manager = new RedPointManager();
  Object.assign(info, { gold: 400, level: 10 });
  counts[1001] = counts[1002] = 0;
  // Emptied in place, because `record` keeps pushing to this same array.
  announced.length = 0;
});

it('shows a red dot while all its conditions are met, and the groups that contain it', () => {
  manager.setNodeChildren(1010, [4, 5]);
  manager.setNodeChildren(1009, 1010);
  for (const [id, name] of [
    [4, 'one'],
    [1010, 'group'],
    [1009, 'all'],
  ] as const)
    manager.registCaller(id, record(name), announced);
  manager.createCondition(4, [item, gold], [[1001, 3, 1002, 1], 500]);
  manager.createCondition(5, level, 12);
  expect(announced).toEqual([]);
  manager.start();
  run(110);
  expect(announced).toEqual([['one', false]]);

  setItemCount(1001, 3);
  setItemCount(1002, 1);
  setGold(500);
  // After 90 ms the three changes are still unannounced; 20 ms more bring them out together.
  run(90);
  expect(announced).toHaveLength(1);
  run(20);
  expect(announced.slice(1)).toEqual([
    ['one', true],
    ['group', true],
    ['all', true],
  ]);
  expect([manager.getUnitState(4), manager.getNodeState(1009), manager.getStateByType(4, gold)]).toEqual([
    true,
    true,
    true,
  ]);

  // The group keeps its red dot while another child has one.
  announced.length = 0;
  // The player's level is 10, so lowering the target from 12 to 10 meets it and dot 5 lights up
  // before dot 4 goes out.
  manager.updateOneTargetCondition(5, level, 10);
  run(110);
  setItemCount(1002, 0);
  run(110);
  expect(announced).toEqual([['one', false]]);
  // The groups are told during this call, without running the clock.
  manager.removeCondition(5);
  expect(announced.slice(1)).toEqual([
    ['group', false],
    ['all', false],
  ]);
});

it('announces no change that is undone at once, and none while a red dot sleeps', () => {
  manager.start();
  manager.createCondition(7, gold, 500);
  manager.registCaller(7, record('seven'), announced);
  run(110);
  setGold(700);
  setGold(100);
  run(110);
  manager.sleep(7, true);
  setGold(900);
  run(110);
  expect(announced).toEqual([
    ['seven', false],
    ['seven', false],
  ]);
  manager.sleep(7, false);
  run(110);
  expect(announced.at(-1)).toEqual(['seven', true]);
  expect(() => manager.createCondition(8, [gold, level], [1])).toThrow('RedPointNotyEnum:8');
  // The player has 0 of the item and 0 are asked for, yet the dot must stay off.
  manager.createCondition(9, item, [1001, 0]);
  run(110);
  expect(manager.getUnitState(9)).toBe(false);
  // The ids follow the last `RedUnitEnum` value, 3; the ids 7 and 9 used above don't move them on.
  expect([manager.getNextUnitEnum(), manager.getNextUnitEnum()]).toEqual([4, 5]);
});

it('ignores a red dot that was removed from a group', () => {
  manager.start();
  manager.createCondition(11, gold, 500);
  manager.setNodeChildren(1011, [11, 12]);
  // The second list replaces the first, so dot 11 lights up at 700 gold without lighting the
  // group.
  manager.setNodeChildren(1011, [12]);
  setGold(700);
  run(110);
  expect([manager.getUnitState(11), manager.getNodeState(1011)]).toEqual([true, false]);
});
