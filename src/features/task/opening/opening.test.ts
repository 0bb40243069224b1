/*
 * Drives the one shared `SystemService` with small tables, level-up events and server messages,
 * and checks which functions it announces and which gifts it finds. The service keeps its state
 * from test to test; only the level, the player's id and the list of announcements are reset.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { receive, recordRequests, serveTables } from '../../../../tests/items';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { openFacts } from '../../../core/opening/openFacts';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel } from '../../../model/role/TurnModel';
import { SettingDataEvent } from '../../../model/settings/SettingDataEvent';
import { Commands } from '../../../net/Commands';
import { M2666Server } from '../../../net/M2666Server';
import { SystemService } from './SystemService';

const system = (id: number, keyId: number, openLevel: number, openReincarnation = 0) => ({
  id,
  keyId,
  openLevel,
  openReincarnation,
  reward: [[1, 1]],
  openWin: [[id, 0]],
});
const rule = (key: number, level: number) => ({
  key,
  mid: key,
  subType: 0,
  pos: 0,
  style: `${key}`,
  type: 0,
  openType: 1,
  needValue: [level],
  name: '',
});
// Function 4 has no row for key 99 in `SystemOpenBtnInfo`, so it is never announced, but its gift
// can be claimed from level 1.
serveTables({
  SystemOpen: { 1: system(1, 1, 5), 2: system(2, 136, 5), 3: system(3, 3, 5), 4: system(4, 99, 1) },
  SystemOpenBtnInfo: { 1: rule(1, 5), 136: rule(136, 5), 3: rule(3, 5) },
});
for (const level of ['log', 'info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
recordRequests();
M2666Server.ins();
const service = SystemService.ins();
const announced: number[] = [];
// The replacement only records the id, so the tests must call `updateAlertVO` themselves.
vi.spyOn(notices, 'newFunction').mockImplementation((id) => announced.push(id));
const levelsToReincarnation = vi.spyOn(TurnModel.ins(), 'getOneTurnOpenDisLevel').mockReturnValue(0);
const { info } = RoleModel.ins();
// The opening rules must see the same level as the gifts, which read `info.level`.
openFacts.level = () => info.level;
const levelUp = () => Observer.ins().notify(operationEvents.PLAYER_LEVEL_UP, [1]);
const receiveClaimed = (bits: string) =>
  receive(Commands.C2040, (bytes) => bytes.writeUint32(16).writeUint32(2).writeUTFString(bits));

beforeEach(() => {
  announced.length = 0;
  info.level = 1;
  GConst.MYID = 1;
});

test('functions are announced once, after the settings with the earlier announcements have arrived', () => {
  levelUp();
  info.level = 5;
  // While levels are missing, the search stops at function 2, so function 3 isn't reached either.
  levelsToReincarnation.mockReturnValue(3);
  levelUp();
  levelsToReincarnation.mockReturnValue(0);
  levelUp();
  expect(announced).toEqual([]);
  service.systemFunOpen = '3';
  Observer.ins().notify(SettingDataEvent.ALL_DATA_BACK);
  expect(announced).toEqual([1, 2]);
  service.updateAlertVO(1);
  service.updateAlertVO(2);
  expect(service.systemFunOpen).toBe('3,1,2');
  // Functions 1 and 2 are found again here, but their ids are already among the announced ones.
  levelUp();
  expect(announced).toEqual([1, 2]);
});

// Bit 0 stands for function 1: 5 is binary 101, so gifts 1 and 3 are claimed. 2147483648 sets only
// the highest of 32 bits.
it.each<[string, number[]]>([
  ['5', [1, 3]],
  ['2147483648', [32]],
  ['0', []],
])('reads the claimed gifts from the bits of %s', (bits, expected) => {
  receiveClaimed(bits);
  expect(Array.from({ length: 32 }, (_, i) => i + 1).filter((id) => service.isGet(id))).toEqual(expected);
});

it('finds the first gift that can be claimed, and the first one that was not', () => {
  receiveClaimed('3');
  // Gifts 1 and 2 are claimed. At level 1 only function 4 (index 3) qualifies, while function 3
  // (index 2) is the first unclaimed one.
  expect([service.getHasGetIndex(), service.getShowIndex()]).toEqual([3, 2]);
  info.level = 5;
  expect(service.getHasGetIndex()).toBe(2);
  receiveClaimed('15');
  expect([service.getHasGetIndex(), service.getShowIndex()]).toEqual([-1, 0]);
});
