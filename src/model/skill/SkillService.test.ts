/*
 * Drives SkillService as a session does: server messages go in through CSSocket.doNotifyMsg, and
 * requests, tips and observed events are appended to one log, so a test can check their order
 * together. The configuration tables, the sending, the tips and a few companion calls are
 * replaced. The services and models are singletons that keep their state from test to test.
 * beforeEach restores just the quick keys and the log, so the tests depend on their order, and
 * some end by putting values back.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { Commands } from '../../net/Commands';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import { KeyboardManager } from '../../play/input/KeyboardManager';
import { HeroModel } from '../companion/HeroModel';
import { HeroService } from '../companion/HeroService';
import type { HeroVo } from '../companion/HeroVo';
import { RoleModel } from '../role/RoleModel';
import { roleHooks } from '../role/roleHooks';
import { QuickSlots } from './QuickSlots';
import { SkillEvent } from './SkillEvent';
import { SkillModel } from './SkillModel';
import { SkillService } from './SkillService';

/** `job` of a skill. Ids above 3000 belong to companions, which have no job. */
function jobOf(initSkill: number): number {
  if (initSkill > 3000) return 0;
  // isOfJob in skillLists.ts reads the tens of this value as the job: 201 gives 20 for job 2, and
  // 301 gives 30 for job 3.
  return initSkill > 300 ? 30 : 20;
}

/** Skills of two jobs and one of a companion, each with five levels. */
const Skills = Object.fromEntries(
  [201, 211, 221, 231, 241, 251, 301, 311, 3061].flatMap((initSkill) =>
    [0, 1, 2, 3, 4].map((n) => {
      const type = initSkill > 3000 ? 4 : 1;
      // The level is n + 1, and cd differs between levels, so a test can tell which row was used:
      // 204 is the fourth level of 201 and has cd 3.
      const row = {
        id: initSkill + n,
        initSkill,
        originSkill: initSkill,
        type,
        subType: 1,
        yesorno: 0,
        job: jobOf(initSkill),
        cd: n,
      };
      return [row.id, row];
    }),
  ),
);
const tables = {
  Skills,
  CommonParams: { 51: { Params: [1001, 1002, 1003, 1004] } },
  KeyCode: Object.fromEntries(
    Array.from({ length: 16 }, (_, index) => [index, { index, key: `${index + 1}`, data: '' }]),
  ),
  HeroInfo: { 5: { index: 5, skill: 0 }, 7: { index: 7, skill: 3061 }, 8: { index: 8, skill: 3071 } },
  assembly: { 1: { id: 1, mapid: [9] } },
  Lang: { skill_tishi3: { des: '太快' } },
};
/**
 * Stands in for each table that isn't listed above, so looking up a row there gives undefined
 * instead of throwing.
 */
const empty = Object.freeze({});
vi.spyOn(ConfigData, 'ins').mockReturnValue(
  new Proxy(tables, { get: (all, name) => Reflect.get(all, name) ?? empty }) as unknown as ConfigTables,
);
vi.spyOn(ConfigData, 'has').mockReturnValue(true);

const log: unknown[] = [];
vi.spyOn(CSSocket.ins(), 'sendData').mockImplementation((command, payload) => {
  const bytes = new GameByteArray(payload?.buffer.slice());
  // A quick key request is logged as [slot, id, kind], without its fourth byte, and saved plans as
  // the parsed object. Other requests leave just their command number.
  if (command === Commands.C1411) log.push([bytes.readUint8(), bytes.readUint32(), bytes.readUint8()]);
  else log.push(command === Commands.C1419 ? JSON.parse(bytes.readUTFString()) : command);
  return true;
});
vi.spyOn(notices, 'tip').mockImplementation((text) => log.push(text));
const bus = Observer.ins();
bus.register(operationEvents.QUICK_SKILL_KEY, log, () => log.push('keys'));
bus.register(operationEvents.UPDATE_QUICKKEY, log, () => log.push('key'));
bus.register(SkillEvent.SKILL_DATA_SERVER, log, () => log.push('skills'));
bus.register(SkillEvent.SKILLITEM_DATACHANGE, log, (id) => log.push(`skill ${id}`));

function receive(command: Commands, write: (bytes: GameByteArray) => void): void {
  const payload = new GameByteArray();
  write(payload);
  // Writing has moved the position to the end; the handler must read from the start.
  payload.pos = 0;
  CSSocket.doNotifyMsg(command, payload);
}
/**
 * A string is sent as it stands, so that a test can also send text that isn't valid JSON.
 */
const receiveData = (command: Commands, data: unknown) =>
  receive(command, (bytes) => bytes.writeUTFString(typeof data === 'string' ? data : JSON.stringify(data)));
const receiveSkills = (...ids: number[]) =>
  receiveData(Commands.C1410, { list: ids.map((id) => ({ id, intensify: 0, level: 1 })) });
const receiveLevel = (id: number, level: number) =>
  receive(Commands.C1413, (bytes) => bytes.writeUint32(id).writeUint8(level));
const receiveKey = (slot: number, id: number, kind: number) =>
  receive(Commands.C1411, (bytes) => bytes.writeUint8(slot).writeUint32(id).writeUint8(kind));

const service = SkillService.ins();
const model = SkillModel.ins();
const slots = QuickSlots.ins();
/**
 * Writes to the key directly, so it neither sends a request nor raises an event.
 */
const fillKey = (slot: number, id: number, data: number) =>
  Object.assign(slots.getQuickKeyByIndex(slot)!, { id, data });
const idsOnKeys = (...indices: number[]) => indices.map((index) => slots.getQuickKeyByIndex(index)?.id);

beforeAll(() => {
  RoleModel.ins().info.job = 2;
  // This list arrives before the quick keys exist, so it is kept in quickData and isn't counted in
  // quickKeyLists.
  receiveData(Commands.C1412, [{ button: 0, action: 201, type: 2 }]);
  expect([QuickSlots.ins().quickData.length, service.quickKeyLists]).toEqual([1, 0]);
  KeyboardManager.ins().init();
  service.reqGlobalData();
  expect(log).toEqual([Commands.C1420, Commands.C1412]);
});

beforeEach(() => {
  for (const key of slots.getAllQuick()) Object.assign(key, { id: 0, data: 0 });
  for (const [slot, item] of [
    [8, 1001],
    [9, 1002],
    [10, 1003],
    [12, 1004],
  ])
    fillKey(slot, item, 1);
  log.length = 0;
});

test('doesn’t overwrite the stored plans before they have arrived', () => {
  model.learned.hasSkillNum = 6;
  // Six skills are enough for plans, but the stored ones haven't arrived, so the save is only
  // noted as owed. The arrival below sends it, which gives the single log entry.
  service.savePlans();
  expect(log).toEqual([]);
  receiveData(Commands.C1420, '');
  expect([log.length, model.plans.hasSkillSetData, model.plans.getSkillPlanByMap(9)]).toEqual([1, true, 1]);
  model.plans.hasSkillSetData = false;
  model.learned.hasSkillNum = 5;
  // With five skills, savePlans returns before it sends anything.
  service.savePlans();
  expect(log.length).toBe(1);
});

test('quick keys keep their skills until the learned skills arrive, and then lose those that aren’t learned', () => {
  const list = [
    { button: 0, action: 201, type: 2 },
    { button: 1, action: 211, type: 2 },
    { button: 9, action: 1002, type: 1 },
    { button: 77, action: 1, type: 1 },
  ];
  receiveData(Commands.C1412, list);
  // This is the first counted list, so QUICK_SKILL_KEY isn't raised, and 211 stays on its key
  // although it isn't learned.
  expect([log, idsOnKeys(0, 1), model.learned.hasQueSkillNum]).toEqual([[], [201, 211], 2]);
  receiveSkills(203);
  // Key 0 held 201, so it is emptied and set again with the learned level 203; key 1 is only
  // emptied. The event comes last because onSkillList checks the keys before it notifies.
  expect(log).toEqual([[0, 0, 0], [0, 203, 2], [1, 0, 0], 'skills']);
  expect(model.plans.getSkillSetByType(1)).toEqual([203, 0, 0, 0, 0]);

  log.length = 0;
  receiveData(Commands.C1412, list);
  expect([log.at(-1), idsOnKeys(0, 1)]).toEqual(['keys', [203, 0]]);
});

test('quick keys for items get their default item instead of a skill', () => {
  receiveData(Commands.C1412, [{ button: 9, action: 203, type: 2 }]);
  // The filter keeps the quick key requests and drops the 'keys' event.
  expect(log.filter(Array.isArray)).toEqual([
    [9, 1002, 1],
    [9, 1002, 1],
  ]);
});

test('a broken message changes nothing', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Both handlers return when parsing gives null, before they change a model or notify.
  for (const command of [Commands.C1410, Commands.C1412]) receiveData(command, '{"list');
  expect(log).toEqual([]);
});

// Each case starts with skill 203 on key 1 and item 1005 on key 4. 203 and 205 are levels of the
// same skill, so setting 205 on key 3 empties key 1 first. Arguments left out of a call take the
// defaults of setQuickKey.
test.each<[string, [slot: number, id: number, kind?: number, mode?: number], unknown[]]>([
  [
    'a skill is removed from its other key, at any level',
    [3, 205, 2],
    [
      [1, 0, 0],
      [3, 205, 2],
    ],
  ],
  ['emptying a key changes no other', [3, 0], [[3, 0, 0]]],
  ['kind 0 only removes the item from its key', [3, 1005], [[4, 0, 0]]],
  ['with a mode, other keys stay as they are', [3, 205, 2, 1], [[3, 205, 2]]],
  ['unknown keys are ignored', [99, 205, 2], []],
])('setting a quick key: %s', (_name, call, sent) => {
  fillKey(1, 203, 2);
  fillKey(4, 1005, 1);
  service.setQuickKey(...call);
  expect(log).toEqual(sent);
});

test('asks for the present level when a quick key gets an old one', () => {
  receiveSkills(204);
  log.length = 0;
  receiveKey(2, 202, 2);
  // The key holds 204 at once, without waiting for the server's answer.
  expect([log, idsOnKeys(2)]).toEqual([[[2, 0, 0], [2, 204, 2], 'key'], [204]]);
  receiveKey(99, 202, 2);
  expect(log.length).toBe(3);
});

test('hides a new skill on the skill bar until its icon has flown there', () => {
  model.learned.noShowSkill = [];
  service.reqGlobalData(false);
  // Between the reset and the next skill list, a first level doesn't count as new, so 211 isn't
  // hidden.
  receiveLevel(211, 1);
  expect(model.learned.noShowSkill).toEqual([]);
  receiveSkills(201);
  receiveLevel(221, 1);
  receiveLevel(202, 2);
  expect([model.learned.noShowSkill, model.learned.getSkillIdByGroup(201), log.at(-1)]).toEqual([
    [221],
    202,
    'skill 202',
  ]);
  receive(Commands.C1414, (bytes) => bytes.writeUint32(221));
  expect(model.learned.hasSkill(221)).toBe(false);
  receive(Commands.C1415, (bytes) => bytes.writeUint8(1).writeUint32(0));
  expect(log.at(-1)).toBe('学习技能失败!');
});

test('after a change of the job, the skill bar shows the skills that the server has put on the quick keys', () => {
  const { info } = RoleModel.ins();
  receiveSkills(201, 211);
  // Map 9 belongs to row 1 of the assembly table, so scene 1 decides which plan
  // getSkillPlanByMap(9) gives: here 2.
  receiveData(Commands.C1420, { plan: 2, skill: { 1: [201], 2: [201, 211, 0, 0, 0] }, scene: { 1: 2 } });
  expect([model.plans.hasSkillSetData, model.plans.inUse]).toEqual([true, [201, 211, 0, 0, 0]]);
  info.job = 3;
  service.reqGlobalData(false);
  const list = [{ button: 1, action: 301, type: 2 }];
  receiveData(Commands.C1412, list);
  receiveSkills(301);
  receiveData(Commands.C1412, list);
  expect([model.plans.inUse, model.plans.theSkillCanUse(301)]).toEqual([[0, 301, 0, 0, 0], true]);
  receiveKey(2, 311, 2);
  receiveLevel(311, 1);
  expect(model.plans.inUse).toEqual([0, 301, 311, 0, 0]);
  // The stored plans still belong to the former job at the next login.
  receiveData(Commands.C1420, { plan: 1, skill: { 1: [201, 211, 0, 0, 0] } });
  expect([model.plans.inUse, model.plans.getSkillPlanByMap(9)]).toEqual([[0, 301, 311, 0, 0], 2]);
  // Restores the job and the plan of scene 1, because later tests use them.
  info.job = 2;
  receiveData(Commands.C1420, { scene: { 1: 1 } });
});

test('adds a new skill from a quick key to the present plan, in the same slot or the first empty one', () => {
  receiveSkills(201, 211);
  receiveData(Commands.C1420, { plan: 1, skill: { 1: [201, 0, 211, 0, 0] } });
  // Slot 0 is taken by 201, so 221 goes to slot 1, the first empty one. Slot 3 is empty, so 231
  // goes there.
  receiveKey(0, 221, 2);
  receiveKey(3, 231, 2);
  expect(model.plans.inUse).toEqual([201, 221, 211, 231, 0]);
  // A skill that the player has removed from the plan isn't added again with its next level.
  model.plans.clearSkillByType(1, 211);
  receiveKey(2, 211, 2);
  expect(model.plans.inUse).toEqual([201, 221, 0, 231, 0]);
  model.learned.noShowSkill = [];
});

test('a new plan changes the formation, and the next change must wait', () => {
  const companions = HeroModel.ins();
  for (const hero of [5, 7, 8]) companions.upHeroStarInfo(hero, 0);
  companions.upHeroZhenInfo(1, 7);
  companions.upHeroZhenInfo(3, 5);
  vi.spyOn(HeroService.ins(), 'onReqShangZheng').mockImplementation((slot, hero) => {
    companions.upHeroZhenInfo(slot, hero);
    log.push(`${slot}: ${hero}`);
  });
  const onCooldown = vi.fn();
  roleHooks.skillCooldown.add(onCooldown);

  model.learned.hasSkillNum = 6;
  model.plans.skillSetDic = { 2: [204, 0, 999, 0, 0] };
  // 3071 is the skill of companion 8, and 3062 is a level of 3061, the skill of companion 7. The
  // formation must therefore become 8, 7 and nobody.
  model.plans.heroSkillSetDic = { 2: [3071, 3062, 0] };
  // Plan 1 is in use and 0 isn't a plan. Both calls return before the lock is set, so the change
  // to plan 2 still succeeds.
  expect([service.onChangePlan(1), service.onChangePlan(0), service.onChangePlan(2)]).toEqual([
    false,
    false,
    true,
  ]);
  expect(log).toMatchObject([
    { plan: 2, hSkill: { 2: [3071, 3062, 0] }, skill: model.plans.skillSetDic, scene: { 1: 1 } },
  ]);
  log.length = 0;
  for (let i = 0; i < 4; i++) Clock.step(100);
  expect([log, onCooldown.mock.calls.length]).toEqual([['1: 8', '2: 7', '3: 0'], 0]);
  // 600 ms after the change, the cooldown hook gets 204 with its cd of 3. The empty slots and 999,
  // which has no row, cause no call.
  Clock.step(200);
  expect(onCooldown.mock.calls).toEqual([[204, 3]]);

  log.length = 0;
  expect([service.onChangePlan(3), service.onChangePlan(3, false), log]).toEqual([false, false, ['太快']]);
  // Now 3100 ms have passed since the change, more than the lock of 3000. Plan 3 is accepted and
  // locks again, so plan 2 is refused.
  Clock.step(2500);
  expect([service.onChangePlan(3), service.onChangePlan(2, false)]).toEqual([true, false]);
  // Lets the second lock run out, so that it doesn't reach into the next test.
  Clock.step(3000);
});

test('the companions’ quick keys and the plan follow the formation', () => {
  // Places 1 and 2 get the skills 3061 and 3062, and place 3 is empty.
  vi.spyOn(HeroModel.ins(), 'getZhengInfo').mockImplementation((place) =>
    place === 3 ? null : ({ skillId: 3060 + place } as HeroVo),
  );
  model.plans.currUseSkillPlan = 2;
  model.plans.heroSkillSetDic = { 2: [0, 0, 3061] };
  fillKey(13, 3061, 2);
  // Companions in further slots have no skill.
  for (const place of [1, 2, 3, 4]) service.correctingSkill(place);
  expect(model.plans.getHeroSkillSetByType(2)).toEqual([3061, 3062, 0]);
  // Key 13 already holds 3061, so place 1 starts no timer. Place 2 waits 2 × 200 = 400 ms. Setting
  // 3062 on key 14 then empties key 13 first, because 3061 is the same skill at another level.
  Clock.step(399);
  expect(log).toEqual([]);
  Clock.step(1);
  expect(log).toEqual([
    [13, 0, 0],
    [14, 3062, 2],
  ]);
});
