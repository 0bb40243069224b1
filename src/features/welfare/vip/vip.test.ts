/*
 * Feeds server answers through `VipService` and checks what `VipModel` derives from them. The
 * tables have three VIP levels and four tasks, and the player's level is 40, so client counts are
 * predictable. Service and models are singletons shared by the tests, so each test sends the VIP
 * info it relies on.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../tests/items';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { VipModel } from './VipModel';
import { VipService } from './VipService';

/** Type of a task that the client counts itself: the player's level. */
const LEVEL = 11;
/** Type of a task that only the server counts. */
const COUNTED_BY_SERVER = 90;
const task = (index: number, vipId: number, taskType: number, taskNum: number) => ({
  index,
  vipId,
  taskType,
  taskNum,
  taskNum2: 0,
  des: '',
  gift: [],
  trans: [],
  trans2: [],
  jumpdes: '',
});
/** The server sends the player's VIP level, his progress and the claimed rewards. */
const receiveInfo = (record: object) =>
  receive(Commands.C1960, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
const model = () => VipModel.ins();
/** The index, state and progress of each task for a VIP level. */
const tasksOf = (level: number) =>
  model()
    .getTaskStateByVipLevel(level)
    .map(({ index, state, taskNum }) => [index, state, taskNum]);

beforeEach(() => {
  vi.restoreAllMocks();
  const tasks = [
    task(1, 1, LEVEL, 10),
    task(2, 2, LEVEL, 30),
    task(3, 2, COUNTED_BY_SERVER, 5),
    task(4, 3, LEVEL, 50),
  ];
  serveTables({ VipLevel: { 1: {}, 2: {}, 3: {} }, VipTask: { ...tasks } });
  // The constructor registers the handlers for the answers that `receive` delivers.
  VipService.ins();
  RoleModel.ins().info.level = 40;
});

it('combines its own counts with those of the server', () => {
  receiveInfo({ vipLevel: 1, task: [[COUNTED_BY_SERVER, 4]], data: [[1, LEVEL]] });
  expect(RoleModel.ins().info.viplevel).toBe(1);
  // Level 1 is reached, so its task is claimed (2) at its full goal. For level 2, the player's
  // level 40 is cut to the goal 30 and claimable (0), while the server's 4 of 5 is unfinished (1).
  expect([tasksOf(1), tasksOf(2)]).toEqual([
    [[1, 2, 10]],
    [
      [2, 0, 30],
      [3, 1, 4],
    ],
  ]);
  expect([model().hasTaskAwardRed(), model().canLevelUp()]).toEqual([true, false]);
  const claimed = [
    [2, LEVEL],
    [2, COUNTED_BY_SERVER],
  ];
  // The new list replaces the old one. Both tasks of level 2 are now claimed, so nothing is left
  // to claim and the level-up opens.
  receiveInfo({ vipLevel: 1, task: [[COUNTED_BY_SERVER, 5]], data: claimed });
  expect([model().hasTaskAwardRed(), model().canLevelUp()]).toEqual([false, true]);
  expect(model().getCurCompleteNum()).toBe(2);
});

// In the pairs, 0 as the second number marks a level's gift. With all claimed at level 3, the next
// level is capped: min(4, 3) = 3.
it.each([
  ['no gift is claimed', 3, [], 1, true],
  [
    'the second gift is left out',
    3,
    [
      [1, 0],
      [3, 0],
    ],
    2,
    true,
  ],
  [
    'all gifts are claimed',
    3,
    [
      [1, 0],
      [2, 0],
      [3, 0],
    ],
    3,
    false,
  ],
  ['the player has no VIP level', 0, [], 1, false],
])('finds the VIP level whose gift can be claimed: %s', (_name, vipLevel, data, shown, isRed) => {
  receiveInfo({ vipLevel, data });
  expect([model().getHasAwardViplevel(), model().hasVipAwardRed()]).toEqual([shown, isRed]);
});

it('asks for the state again after a claim, and copes with a VIP level that is far too high', () => {
  const sent = recordRequests();
  receive(Commands.C1963, (bytes) => bytes.writeUTFString('1'));
  expect(sent.to(Commands.C1960).length).toBe(1);
  // The search runs over the table's three levels, not up to the player's level, so the huge
  // number costs nothing.
  receiveInfo({ vipLevel: 300_000_000 });
  expect([model().getHasAwardViplevel(), model().hasRed()]).toEqual([1, true]);
});

it('keeps the VIP level after a broken answer, and resets it after an empty one', () => {
  receiveInfo({ vipLevel: 2 });
  // Text that can't be parsed makes `onInfo` return before it touches the model.
  receive(Commands.C1960, (bytes) => bytes.writeUTFString('{"vip'));
  expect(model().vipLevel).toBe(2);
  // Empty text is read as `{}`, so the missing level becomes 0.
  receive(Commands.C1960, (bytes) => bytes.writeUTFString(''));
  expect(RoleModel.ins().info.viplevel).toBe(0);
});
