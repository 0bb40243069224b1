/*
 * Checks how skills are cast: cooldowns, refusals, clicks on slots and the automatic choice of
 * each job. The manager, the models and the job choosers are real but run on a small invented
 * skill table, while ActMyseflManager.execute is mocked, so a cast ends as a recorded call. The
 * singletons are shared by all tests, so beforeEach puts them back into a known state. After that
 * a test usually calls play to set the job and the bar, places and locks targets, and then drives
 * the manager and the clock.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { addMonster, addPlayer, openMap } from '../../../tests/scene';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { JobEnum, SkillLockType } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { HeroModel } from '../../model/companion/HeroModel';
import { MyDetailService } from '../../model/role/MyDetailService';
import { RoleModel } from '../../model/role/RoleModel';
import { QuickSlots } from '../../model/skill/QuickSlots';
import { ownPace } from '../../model/skill/sharedPause';
import { ObjetManager } from '../../world/ObjetManager';
import type { PlayerMyself } from '../../world/PlayerMyself';
import '../../figures/pooled';
import { SettingModel } from '../../model/settings/SettingModel';
import { LQuickKey } from '../../model/skill/LQuickKey';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { cure } from '../cure';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { NewSkillManager } from './NewSkillManager';

const { Friendly, OnlyMe, All, Active, AgainstPlayer } = SkillLockType;
/**
 * Builds a row in which the skill is its own group. The two priorities run in opposite directions:
 * 201 gets 1 and -1, 221 gets 21 and -21, so the crowd list and the single-target list prefer
 * different skills.
 */
const skill = (id: number, more: object = {}) => ({
  id,
  initSkill: id,
  originSkill: id,
  type: 1,
  subType: 1,
  skillTypeDes: 1,
  useSkill: 0,
  isLocked: 0,
  yesorno: 0,
  hurtKind: 1,
  range: 8,
  priority: id % 100,
  prioritySingle: -(id % 100),
  ...more,
});
/**
 * The hundreds digit of the three-digit ids is the job, which play relies on. The four-digit ids
 * are learned by every job.
 */
const rows = [
  skill(101, { generalAttack: 1 }),
  skill(111),
  skill(121, { cd: 15_000 }),
  skill(131),
  skill(201, { generalAttack: 1 }),
  skill(211),
  skill(221),
  skill(231, { isLocked: OnlyMe }),
  skill(241, { isLocked: All }),
  skill(251, { isLocked: AgainstPlayer }),
  skill(281, { isLocked: Active }),
  skill(301, { generalAttack: 1 }),
  skill(351, { isLocked: Friendly }),
  skill(291, { useSkill: 1 }),
  skill(321, { isLocked: OnlyMe, summomPramas: '{"id":4019}' }),
  skill(331, { summomPramas: '{"id":4135}' }),
  skill(3501, { type: 0 }),
  skill(3061, { type: 4, skillTypeDes: 3, isLocked: OnlyMe }),
];
const byId = <Row extends { id: number }>(list: Row[]) =>
  Object.fromEntries(list.map((row) => [row.id, row]));
/**
 * Level rows are keyed by 100 * id + 1, so skill 231 at level 1 is found under 23101. Its buffId 7
 * matches the entry of buff 9, which is how a buff on the player is traced back to that skill. A
 * callNum of 1 means that one beast is already the full number.
 */
const tables: Record<string, object> = {
  Skills: byId(rows),
  SkillLevel: Object.fromEntries(
    rows.map(({ id }) => [100 * id + 1, { magID: id, callNum: 1, buffId: id === 231 ? 7 : 0 }]),
  ),
  Buff: byId([{ id: 9, entry: 7 }]),
  CommonParams: { 90: { Params: [2000] } },
};

/**
 * A table that isn't listed above reads as an empty object, so looking up a row in it gives
 * undefined instead of throwing.
 */
const served = new Proxy(tables, {
  get: (all, name) => all[name as string] ?? {},
}) as unknown as ConfigTables;

const manager = NewSkillManager.ins();
const model = SkillModel.ins();
const { info } = RoleModel.ins();
const settings = SettingModel.ins().data;
const execute = vi.fn();
const tips = vi.fn();
/** The casts that were started: the skill, the target and the cell. */
const asked = () => execute.mock.calls.map(([one]) => [one.skillId, one.targetId, one.tx, one.ty]);
const lock = (id: number) => TargetSelectManager.ins().lock(id, true);
/**
 * Packs state numbers into one bit mask: 9 and 12 become 512 + 4096 = 4608. Without states the
 * mask is 0, which clears them all.
 */
const setState = (me: PlayerMyself, ...states: number[]) =>
  me.setSkillState(states.reduce((bits, state) => bits | (1 << state), 0));
let me: PlayerMyself;

/**
 * Puts the player into a job that has learned all its rows at level 1, with the plan as the bar. A
 * skill can thus be learned without being on the bar, as 221 is when the plan holds just 211 and
 * 291.
 */
function play(job: JobEnum, plan: number[] = []): void {
  info.job = GConst.MYJOB = job;
  const learned = rows.filter(({ id }) => id > 500 || Math.floor(id / 100) === job);
  model.learned.resetSkillList();
  model.learned.setSkillServerData({ list: learned.map(({ id }) => ({ id, intensify: 0, level: 1 })) });
  model.plans.skillSetDic = { 1: plan };
  const slots = plan.map((id, index) => Object.assign(new LQuickKey(), { index, id, data: id ? 2 : 0 }));
  vi.spyOn(QuickSlots.ins(), 'getAllQuick').mockReturnValue(slots);
}

beforeEach(() => {
  vi.spyOn(ConfigData, 'ins').mockReturnValue(served);
  vi.spyOn(notices, 'tip').mockImplementation(tips);
  // The record is copied at the moment of the cast, so later changes to the same object can't
  // alter what a test reads.
  vi.spyOn(ActMyseflManager.prototype, 'execute').mockImplementation((record) => execute({ ...record }));
  vi.spyOn(ownPace, 'attackSpeed').mockReturnValue(0);
  model.init();
  me = openMap();
  setState(me);
  GConst.pkMode = 0;
  lead.type = null;
  settings.autoSKills = {};
  manager.reset();
  manager.activeSkill = 0;
  // Outlasts the timers that an earlier test may have left, the longest being the 30 seconds of
  // the taoist. The two mocks are reset afterwards, so that nothing set off by this step is
  // counted.
  Clock.step(60_000);
  execute.mockReset();
  tips.mockReset();
});
afterEach(() => vi.restoreAllMocks());

describe('cooldowns', () => {
  it('block every skill of the bar for a pause that depends on the attack speed', () => {
    vi.spyOn(ownPace, 'attackSpeed').mockReturnValue(2);
    play(JobEnum.Master, [201, 211, 221]);
    const [cast, other, long] = [201, 211, 221].map((id) => model.records.getSkill(id)!);
    manager.startCD(221, 5000);
    Clock.step(1000);
    manager.startCD(201, 0);
    // The short pause started by 201 also covers 211, but it doesn't shorten the longer cooldown
    // of 221, which has 5000 - 1000 = 4000 left.
    expect([cast.remainTime, other.remainTime, Math.round(long.remainTime)]).toEqual([308.5, 308.5, 4000]);
    // hasCdTime tells a skill's own cooldown from the shared pause: 211 was never started itself,
    // so it gives -1 although its remainTime is 308.5.
    expect([201, 211].map((id) => manager.hasCdTime(id))).toEqual([308.5, -1]);

    const ticks = vi.fn();
    Observer.ins().register(SkillEvent.UPDATE_SHOW_SKILL_CD, ticks, ticks);
    Clock.step(5000);
    expect([cast, other, long].map(({ remainTime }) => remainTime)).toEqual([0, 0, 0]);
    expect([201, 211, 221].map((id) => manager.hasCdTime(id))).toEqual([0, -1, 0]);
    // All cooldowns are over.
    ticks.mockClear();
    Clock.step(100);
    expect(ticks).not.toHaveBeenCalled();
  });

  it('let a warrior attack again at once, but keep a longer pause between companions’ skills', () => {
    play(JobEnum.Warrior, [101, 121, 3061]);
    manager.startCD(121, 8000);
    expect([121, 101].map((id) => model.records.getSkill(id)?.remainTime)).toEqual([8000, 0]);
    manager.startCD(3501, 500);
    expect([3501, 3061].map((id) => model.records.getSkill(id)?.remainTime)).toEqual([500, 2000]);
  });

  it('block the next cast until the server has answered or the pause is over', () => {
    play(JobEnum.Master, [201, 211]);
    const over = vi.fn();
    Observer.ins().register(SkillEvent.PUBLIC_CD_OVER, over, over);
    manager.isUseSkill(true);
    Clock.step(600);
    // Passing true makes canUse show the reason for a refusal. The block still holds after 600 ms
    // and is gone at 640.
    expect([manager.canUse(211, true), tips.mock.lastCall]).toEqual([false, ['技能释放太频繁，请稍后']]);
    Clock.step(40);
    expect([manager.canUse(211), over.mock.calls.length]).toEqual([true, 1]);
    manager.isUseSkill(true);
    // Without arguments this stands for the server's answer, which lifts the block at once.
    manager.startCD();
    expect(manager.canUse(211)).toBe(true);
  });

  it.each([
    ['the server refuses the cast', () => manager.checkAllowed(3, 121, 0)],
    ['the player has been revived', () => Observer.ins().notify(operationEvents.GET_REVIVE, [5, 50, 50])],
    ['a map begins to load', () => manager.reset()],
    ['the answer doesn’t come', () => Clock.step(5000)],
  ])('begin with the cast for its own skill, until %s', (_, end) => {
    play(JobEnum.Warrior, [101, 121, 131]);
    for (const id of [101, 121]) manager.waitForAnswer(id);
    // By now 101 is free again because its row has no cooldown, while 121 has used 2 of its 15
    // seconds. In the last case 5 more seconds make 7, so 121 is released long before its cooldown
    // would have run out.
    Clock.step(2000);
    expect([101, 121, 131].map((id) => manager.canUse(id))).toEqual([true, false, true]);
    end();
    expect(manager.canUse(121)).toBe(true);
  });
});

// An empty text means that the cast is allowed and no tip appears. The order of the checks
// matters: state 12 alone gives the general refusal, but together with 9 the text about guiding
// wins.
it.each<[string, number, number[], string]>([
  ['unknown', 101, [], '暂未学习该技能'],
  ['not on the bar', 221, [], '技能未放置快捷栏'],
  ['a plain attack needs no slot', 201, [], ''],
  ['flashing', 211, [11], '不可攻击状态'],
  ['guided', 211, [9, 12], '技能引导状态下不能释放技能'],
  ['paralysed', 211, [12], '不可攻击状态'],
  ['silenced', 211, [3], '沉默状态下不能释放技能'],
  ['silence doesn’t hinder plain attacks', 201, [3], ''],
  ['silence doesn’t hinder skills that ignore it', 291, [3], ''],
])('refuses a cast: %s', (_, id, states, text) => {
  play(JobEnum.Master, [211, 291]);
  setState(me, ...states);
  expect(manager.canUse(id, true)).toBe(text === '');
  expect(tips.mock.calls).toEqual(text ? [[text]] : []);
});

describe('a click on a slot', () => {
  // Columns are the skill, the locked target (0 for none) and the outcome: either the cast with
  // its target id and cell, or the text of the tip. A cast at the own player has target 0 and his
  // cell, 50, 50.
  it.each<[string, number, number, unknown]>([
    ['a monster', 211, 5, [211, 5, 52, 50]],
    ['a protected player', 211, 6, '没有选中正确目标'],
    ['a monster with a skill against players', 251, 5, '没有选中正确目标'],
    ['no target', 211, 0, '没有选中目标'],
    ['the own player', 231, 5, [231, 0, 50, 50]],
    ['any target', 241, 6, [241, 6, 50, 53]],
    ['a friend', 351, 6, [351, 6, 50, 53]],
    ['the own player if the target isn’t a friend', 351, 5, [351, 0, 50, 50]],
  ])('casts at %s', (_, id, target, result) => {
    play(id === 351 ? JobEnum.Taoist : JobEnum.Master, [id]);
    if (target) {
      addMonster(5, 52, 50);
      addPlayer(6, 50, 53);
      lock(target);
    }
    manager.useSkill(id, 1);
    Clock.step(50);
    const isRefused = typeof result === 'string';
    expect([asked(), tips.mock.calls]).toEqual([isRefused ? [] : [result], isRefused ? [[result]] : []]);
  });

  it('lets a skill for the ground wait until the player clicks a place, the same skill again or another one', () => {
    play(JobEnum.Master, [281, 231]);
    manager.useSkill(281, 1);
    expect([manager.activeSkill, asked(), manager.preUseSkillInfo]).toEqual([281, [], null]);
    // A click on the ground supplies the cell, so the cast carries 40, 41 and no target id.
    expect([manager.checkUseActSkill({ x: 40, y: 41 }), asked()]).toEqual([true, [[281, 0, 40, 41]]]);
    manager.useSkill(281, 1);
    expect([manager.activeSkill, manager.checkUseActSkill()]).toEqual([0, false]);
    manager.useSkill(281, 1);
    manager.useSkill(231, 1);
    expect([manager.activeSkill, asked().at(-1)]).toEqual([0, [231, 0, 50, 50]]);
  });

  it('remembers a skill that is nearly ready for a while', () => {
    play(JobEnum.Master, [211, 221]);
    addMonster(5, 52, 50);
    lock(5);
    manager.startCD(211, 0);
    manager.useSkill(221, 1);
    expect([tips.mock.lastCall, manager.preUseSkillInfo?.skillId]).toEqual([['技能时间还未冷却'], 221]);
    expect(manager.usePreSkill()).toBeNull();
    // The shared pause that 211 started has ended by now, so the remembered cast comes back with
    // its target. After 900 ms more it is dropped.
    Clock.step(700);
    expect(manager.usePreSkill()).toMatchObject({ skillId: 221, targetId: 5 });
    Clock.step(900);
    expect(manager.preUseSkillInfo).toBeNull();
  });

  it('casts a companion’s skill, which isn’t in the list of learned skills; automatic healing does the same', () => {
    play(JobEnum.Master, [211]);
    model.learned.resetSkillList();
    vi.spyOn(HeroModel.ins(), 'skillIds', 'get').mockReturnValue([3061]);
    Object.assign(settings, { autoHealSkill: true, autoHealSkillValue: 101, autoHealSkillId: 3061 });
    cure();
    expect(asked()).toEqual([]);
    // Until this entry exists the companion's skill has no level, and the first cure casts
    // nothing.
    model.learned.upHeroSkill({ id: 3061, level: 1, train: -1 });
    cure();
    manager.useSkill(3061, 1);
    expect(asked()).toEqual([
      [3061, 0, 50, 50],
      [3061, 0, 50, 50],
    ]);
    // The model outlives this test, so the companion's skill has to be taken out again.
    model.learned.resetHeroSkill();
  });

  it('casts the attack of a transformed player from every slot, but automatic healing still heals', () => {
    play(JobEnum.Master, [211]);
    addMonster(5, 52, 50);
    setState(me, 7);
    manager.useSkill(211, 1);
    // Without the second argument, which marks a click on a slot in these tests, the skill isn't
    // swapped for 3501.
    manager.useSkill(3061);
    expect(asked()).toEqual([
      [3501, 5, 52, 50],
      [3061, 0, 50, 50],
    ]);
  });

  it('starts a warrior’s plain attack, at a target or into the air', () => {
    play(JobEnum.Warrior, [101, 111]);
    manager.useSkill(111, 1);
    addMonster(5, 52, 50);
    manager.useSkill(101, 1);
    expect(execute.mock.calls.map(([{ action, skillId }]) => [action, skillId])).toEqual([
      ['executeAction_attackNull', 111],
      ['executeAction_attackTrace', 101],
    ]);
  });
});

describe('the automatic choice', () => {
  beforeEach(() => {
    addMonster(5, 52, 50);
    lock(5);
  });

  it('prefers skills for many targets against two monsters, and the best skill for one target against one', () => {
    play(JobEnum.Master, [201, 211, 221]);
    expect(manager.getAutoShowSkill()).toBe(201);
    // A monster that belongs to the player doesn't count towards the crowd, so the choice stays
    // with the single-target list.
    addMonster(7, 53, 52, { ownerId: GConst.MYID });
    expect(manager.getAutoShowSkill()).toBe(201);
    addMonster(6, 55, 53);
    expect(manager.getAutoShowSkill()).toBe(221);
    // A 0 excludes a skill from automatic use. The crowd list runs 221, 211, 201, so 211 is next.
    settings.autoSKills = { 201: 0, 221: 0 };
    expect(manager.getAutoShowSkill()).toBe(211);
    TargetSelectManager.ins().lock(5, false);
    expect(manager.getAutoShowSkill()).toBe(0);
  });

  it('avoids skills without effect, but a click still casts them', () => {
    play(JobEnum.Master, [221, 231]);
    const burns = vi.spyOn(ObjetManager.ins(), 'targetUnderHasFill').mockReturnValue(true);
    // getReady asks isWasted first and returns 0, whereas canUse doesn't look at the effect. That
    // is why a click still works.
    expect([manager.jobMGR.getReady(221), manager.canUse(221)]).toEqual([0, true]);
    burns.mockReturnValue(false);
    expect([221, 231].map((group) => manager.jobMGR.getReady(group))).toEqual([221, 231]);
    // Buff 9 has entry 7, the buffId of skill 231, so the skill counts as already active on the
    // player.
    me.info!.buffList = [[9, 1000, 0]];
    expect([manager.jobMGR.getReady(231), manager.canUse(231)]).toEqual([0, true]);
    me.info!.buffList = [];
  });

  it('lets a warrior hit all monsters when two are near', () => {
    play(JobEnum.Warrior, [101, 111]);
    expect(manager.getGeneralAttackInfo()).toEqual([101]);
    addMonster(6, 49, 50);
    expect(manager.getGeneralAttackInfo()).toEqual([111]);
  });
});

it('lets a taoist summon beasts up to the limit, and replace them when his power has grown', () => {
  play(JobEnum.Taoist, [321, 331]);
  const idle = vi.spyOn(ActExecuter.prototype, 'useAutoSkill').mockImplementation(() => {});
  const mayCall = () => [321, 331].map((group) => manager.jobMGR.getReady(group) > 0);
  manager.start();
  // Beasts that follow the player arrive a moment later.
  expect(manager.getAutoSkills()).toEqual([]);
  Clock.step(1000);
  expect([manager.getAutoSkills(), mayCall()]).toEqual([
    [321, 331],
    [true, true],
  ]);
  // Entries 4019 and 4135 lead to groups 321 and 331 through summomPramas. One beast in each group
  // reaches the limit of 1.
  manager.setSkillMonster(71, 4019);
  manager.setSkillMonster(72, 4135);
  expect(mayCall()).toEqual([false, false]);
  // Entry 0 reports that the beast with this id is gone, which frees a place in its group.
  manager.setSkillMonster(72, 0);
  expect(mayCall()).toEqual([false, true]);
  manager.setSkillMonster(73, 4135);

  info.power += 100;
  Observer.ins().notify(MyDetailService.MYDETAIL_INFO_UPDATE);
  // The limit is full, so the higher power starts a wait of 30 seconds, a few frames after the
  // update. After 29 seconds nothing has changed; after 31 both groups may summon despite being
  // full.
  Clock.step(29_000);
  expect(mayCall()).toEqual([false, false]);
  Clock.step(2000);
  expect(mayCall()).toEqual([true, true]);
  manager.setSkillMonster(74, 4019);
  // The permission to replace ends once both groups have reported a new beast; 74 alone would not
  // end it.
  manager.setSkillMonster(75, 4135);
  expect(mayCall()).toEqual([false, false]);

  // The end of a beast during the loading of a map is never reported.
  manager.reset();
  manager.start();
  expect(mayCall()).toEqual([true, true]);

  // A beast that dies is summoned again, unless the player has switched that off.
  manager.reset();
  expect(manager.getAutoSkills()).toEqual([]);
  manager.start();
  Clock.step(1000);
  // Empties the manager's own list in place, so that what it holds at the end was added by the two
  // deaths.
  manager.getAutoSkills().length = 0;
  settings.autoSKills = { 331: 0 };
  addMonster(74, 50, 51, { ownerId: GConst.MYID, entry: 4019 });
  addMonster(75, 50, 51, { ownerId: GConst.MYID, entry: 4135 });
  idle.mockClear();
  for (const id of [74, 75]) Observer.ins().notify(SceneObjEvent.DEAD_MONSTER, [id]);
  expect([manager.getAutoSkills(), idle.mock.calls.length]).toEqual([[321], 1]);
});
