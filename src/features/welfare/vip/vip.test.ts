import { beforeEach, expect, it, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../tests/items';
import { RoleModel } from '../../../model/role/RoleModel';
import { Commands } from '../../../net/Commands';
import { VipModel } from './VipModel';
import { VipService } from './VipService';

const LEVEL = 11;
const SERVER = 90;
const task = (index: number, vipId: number, taskType: number, taskNum: number) => ({
  ...{ index, vipId, taskType, taskNum, taskNum2: 0, des: '', gift: [], trans: [], trans2: [], jumpdes: '' },
});
const tell = (record: object) =>
  receive(Commands.C1960, (bytes) => bytes.writeUTFString(JSON.stringify(record)));
const model = () => VipModel.ins();
const states = (level: number) =>
  model()
    .getTaskStateByVipLevel(level)
    .map(({ index, state, taskNum }) => [index, state, taskNum]);

beforeEach(() => {
  vi.restoreAllMocks();
  const tasks = [task(1, 1, LEVEL, 10), task(2, 2, LEVEL, 30), task(3, 2, SERVER, 5), task(4, 3, LEVEL, 50)];
  serveTables({ VipLevel: { 1: {}, 2: {}, 3: {} }, VipTask: { ...tasks } });
  VipService.ins();
  RoleModel.ins().info.level = 40;
});

it('counts what it can itself, and the rest by what the server says', () => {
  tell({ vipLevel: 1, task: [[SERVER, 4]], data: [[1, LEVEL]] });
  expect(RoleModel.ins().info.viplevel).toBe(1);
  expect([states(1), states(2)]).toEqual([
    [[1, 2, 10]],
    [
      [2, 0, 30],
      [3, 1, 4],
    ],
  ]);
  expect([model().hasTaskAwardRed(), model().canRise()]).toEqual([true, false]);
  tell({
    vipLevel: 1,
    task: [[SERVER, 5]],
    data: [
      [2, LEVEL],
      [2, SERVER],
    ],
  });
  expect([model().hasTaskAwardRed(), model().canRise(), model().getCurCompleteNum()]).toEqual([
    ...[false, true, 2],
  ]);
});

it.each([
  ['none taken', 3, [], 1, true],
  [
    'one left out',
    3,
    [
      [1, 0],
      [3, 0],
    ],
    2,
    true,
  ],
  [
    'all taken',
    3,
    [
      [1, 0],
      [2, 0],
      [3, 0],
    ],
    3,
    false,
  ],
  ['no rank yet', 0, [], 1, false],
])('knows whose gift waits: %s', (_name, vipLevel, data, shown, isRed) => {
  tell({ vipLevel, data });
  expect([model().getHasAwardViplevel(), model().hasVipAwardRed()]).toEqual([shown, isRed]);
});

it('asks how things stand when something was taken, and lets no number of the server count for ever', () => {
  const sent = recordRequests();
  receive(Commands.C1963, (bytes) => bytes.writeUTFString('1'));
  expect(sent.to(Commands.C1960).length).toBe(1);
  tell({ vipLevel: 300_000_000 });
  expect([model().getHasAwardViplevel(), model().hasRed()]).toEqual([1, true]);
});

it('keeps the rank when a reply is broken, and has none after an empty one', () => {
  tell({ vipLevel: 2 });
  receive(Commands.C1960, (bytes) => bytes.writeUTFString('{"vip'));
  expect(model().vipLevel).toBe(2);
  receive(Commands.C1960, (bytes) => bytes.writeUTFString(''));
  expect(RoleModel.ins().info.viplevel).toBe(0);
});
