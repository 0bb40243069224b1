/*
 * Checks the change of the job, the looping skill preview and the way to a second job. Small
 * made-up tables stand in for the game's configuration, and the tests play the server: they record
 * what the client sends, then hand it an answer. Timed behaviour advances through `Clock.step`.
 * The models, services and `GConst` are shared by the tests, and `beforeEach` resets only part of
 * them, so a test sets the other values it depends on.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { Clock, type DisplayNode, Stage } from '../../../engine';
import { UI_SkillQuickView } from '../../../gen/Main';
import { MergeJobEvent } from '../../../model/role/MergeJobEvent';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { LSkill } from '../../../model/skill/LSkill';
import { SkillModel } from '../../../model/skill/SkillModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { Commands } from '../../../net/Commands';
import { contribute as contributeSkills } from '../../../play/skill/contribute';
import { Root } from '../../../toolkit';
import { SceneService } from '../../../world/SceneService';
import { MainBinderEx } from '../../hud/MainBinderEx';
import type { SkillQuickView } from '../../skill/bar/SkillQuickView';
import { JobMergeDummyManager } from './JobMergeDummyManager';
import { JobMergeService } from './JobMergeService';
import { JobMergeTaskView } from './JobMergeTaskView';
import { JobMergeWin } from './JobMergeWin';
import { SkillPreviewSprite } from './SkillPreviewSprite';
import { TransferJobModel } from './TransferJobModel';
import { TransferJobOkWin } from './TransferJobOkWin';
import { TransferJobService } from './TransferJobService';
import { TransferJobView } from './TransferJobView';

/**
 * The job tabs count from 0, so the tab of a job is its number minus 1: the mage's tab is 1.
 */
const WARRIOR = 1;
const MAGE = 2;
const TAOIST = 3;
/** `taskState` of the last task for a second job. */
const LAST_STATE = 1150;
/**
 * The position gives the task's id in both task tables below: index 2 becomes id 3. So `jobTaskId:
 * 3` in the tests means the task with `LAST_STATE`.
 */
const states = [1101, 1120, LAST_STATE];
/**
 * `more` is spread last, so it overrides the defaults. Skill 202 becomes passive that way, with
 * `subType` 0.
 */
const skill = (id: number, more = {}) => ({
  id,
  name: `s${id}`,
  initSkill: id,
  originSkill: id,
  type: 1,
  subType: 1,
  yesorno: 0,
  index: id,
  job: Math.floor(id / 100) * 10,
  dec: '伤害{0}',
  decParam: [[5, 6]],
  expression1: [7, 1, 0, 0, 0, 0],
  ...more,
});

// The keys of `TransferSkill` are 100 times the skill's id plus the level: 10101 is skill 101 at
// level 1. Item 5 occurs under both skills so that the totals have something to add up, and item 7
// has the number 0 so that it must be left out.
serveTables({
  // The skill of reincarnation of each job, with the level and the reincarnation level from which the bar shows it.
  CommonParams: { 118: { Params: [101, 50, 1, 201, 50, 1, 0, 0, 0] } },
  Skills: { 101: skill(101), 201: skill(201), 202: skill(202, { subType: 0, index: 300 }) },
  TransferBaseSkill: { 201: {} },
  TransferSkill: {
    10101: {
      item: [
        [5, 2, 0],
        [6, 1, 0],
      ],
    },
    20101: {
      item: [
        [5, 3, 1],
        [7, 0, 0],
      ],
    },
  },
  MergeTask: Object.fromEntries(
    states.map((state, i) => [i + 1, { id: i + 1, pic: 'a', taskName: `${i}`, taskType: [17, state] }]),
  ),
  TaskDescribe: Object.fromEntries(
    states.map((taskState, i) => [i + 1, { taskId: i + 1, taskType: 17, taskState }]),
  ),
  ProfessionalMerge: {
    13: { mergePreview: [101, 201], awakeningPreview: [202], mergeAward: [], mergeSkill: 201 },
  },
  MergeDummy: { 1: { mapId: 499, monsterId: 8, type: 1 }, 2: { mapId: 499, monsterId: 9, type: 2 } },
  Lang: { TransferJob_tips1: { des: '{0}{1}' }, jobmerge_tips: { des: '{0}' } },
});
bindCells('Main', 'TransferJob', 'JobMerge', 'Strength');
SkillModel.ins().init();

/**
 * Merges into the shared `info` object. Fields that `beforeEach` doesn't name keep their value for
 * later tests, such as `level: 60`.
 */
const setRole = (more: object) => Object.assign(RoleModel.ins().info, more);
/**
 * Agrees to each question at once, so that a click on the change button reaches the service within
 * the same call.
 */
const asked = vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, onSure) => onSure.call(owner));
/** Counts the notifications of an event. */
const listenTo = (event: Parameters<typeof Observer.prototype.notify>[0]) => {
  const listener = vi.fn();
  Observer.ins().register(event, listener, listener);
  return listener;
};

// A successful change writes the new job to both `info.job` and `GConst.MYJOB`, so both go back to
// warrior here. Reincarnation level 2 is the lowest that `JobMergeWin` accepts. `mockClear`
// forgets the calls but keeps the automatic consent.
beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  setRole({ job: WARRIOR, job_blend: 0, zslevel: 2 });
  GConst.MYJOB = WARRIOR;
  asked.mockClear();
});

describe('a change of the job', () => {
  it('lists each returned item once, and leaves out items whose number is 0', () => {
    const learned = [skill(101), skill(201)].map((row) => new LSkill(row as never));
    vi.spyOn(SkillModel.ins().learned, 'getSkillList').mockReturnValueOnce(learned);
    // Item 5 adds up to 2 + 3 = 5 and keeps the `bind` of its first occurrence, 0, although the
    // second row has 1.
    expect(TransferJobModel.ins().getReward()).toEqual([
      [5, 5, 0],
      [6, 1, 0],
    ]);
  });

  it('is offered for another job, and happens when the server agrees, however late', () => {
    const sent = recordRequests();
    const changed = listenTo(TransferJobEvent.TRANSFERJOB_SUCCESS);
    // The constructor registers the handler for the answer, so the service must exist before
    // `receive` is called.
    TransferJobService.ins();
    const window = new TransferJobView();
    window.show();
    const { m_tab, m_tradecard, m_TxtSkill } = window.view;
    // A warrior starts at the first job that isn't his own, the mage, and the first skill in that
    // list is described at once.
    expect([m_tab.selectedIndex + 1, m_TxtSkill.text.includes('s201')]).toEqual([MAGE, true]);
    m_tab.selectedIndex = WARRIOR - 1;
    m_tradecard.m_usebtn.raise('click');
    // For the player's own job, `change` returns before it asks anything.
    expect(sent.to(Commands.C2581)).toEqual([]);
    m_tab.selectedIndex = TAOIST - 1;
    m_tradecard.m_usebtn.raise('click');
    m_tab.selectedIndex = MAGE - 1;
    m_tradecard.m_usebtn.raise('click');
    // Two clicks, first for the taoist and then for the mage, send one request: the second has to
    // wait because the question is `oneAtATime`.
    expect(sent.to(Commands.C2581).length).toBe(1);
    // An answer of 0 changes nothing, but it ends the open question, so the next click can send
    // again.
    receive(Commands.C2581, (bytes) => bytes.writeUint8(0));
    expect([GConst.MYJOB, window.isShowing, changed.mock.calls.length]).toEqual([WARRIOR, true, 0]);
    m_tradecard.m_usebtn.raise('click');
    expect(sent.to(Commands.C2581).length).toBe(2);
    // The request must still know its job after six seconds; without it, the handler would ignore
    // the answer.
    Clock.step(6000);
    receive(Commands.C2581, (bytes) => bytes.writeUint8(1));
    expect([GConst.MYJOB, RoleModel.ins().info.job, window.isShowing]).toEqual([MAGE, MAGE, false]);
    expect(changed.mock.calls).toEqual([[MAGE]]);
  });

  it('puts the new job’s skill of reincarnation on the skill bar, as the login does for the first job', () => {
    contributeSkills();
    MainBinderEx.bindAll();
    const bar = UI_SkillQuickView.createInstance() as SkillQuickView;
    const updateBar = () => {
      bar.upQuickSkill();
      return [bar.m_zhuan1.visible, bar.m_zhuan1.currDataId];
    };
    // Job 0 stands for a player who hasn't chosen yet. Level 60 and reincarnation level 2 exceed
    // the 50 and 1 that the table asks for.
    setRole({ job: 0, level: 60 });
    SkillModel.ins().init();
    MyDetailService.ins().isLoadScene = true;
    TransferJobService.ins();
    const states = [updateBar()];
    receive(Commands.C1400, (bytes) => bytes.writeUTFString(JSON.stringify({ job: WARRIOR })));
    states.push(updateBar());
    recordRequests();
    // The request has to come first: the answer carries no job, so the service takes it from the
    // question that was answered.
    TransferJobService.ins().changeJob(MAGE);
    receive(Commands.C2581, (bytes) => bytes.writeUint8(1));
    expect([...states, updateBar()]).toEqual([
      [false, 0],
      [true, 101],
      [true, 201],
    ]);
    bar.dispose();
  });

  it('is celebrated by a pop-up that closes after four seconds', () => {
    const window = new TransferJobOkWin();
    window.open(MAGE);
    const texts = [window.view.m_txt.text];
    for (let i = 0; i < 3; i++) {
      Clock.step(1000);
      texts.push(window.view.m_txt.text);
    }
    // `parseInt` reads the leading digits and ignores the words after them.
    expect(texts.map((text) => Number.parseInt(text, 10))).toEqual([4, 3, 2, 1]);
    // The fourth tick brings the counter from 1 to 0, which closes the window instead of showing
    // 0.
    Clock.step(1000);
    expect(window.isShowing).toBe(false);
  });
});

it('repeats the preview of a skill, and removes all its effects when it stops', () => {
  const preview = new SkillPreviewSprite();
  Root.addChild(preview as never);
  preview.changeMsg(200, MAGE);
  preview.showSkill(201);
  // The figures are inserted at index 0, so the node with the effects stays the last child.
  const effects = preview.children.at(-1) as DisplayNode;
  const countEffects = () => effects.children.length;
  const counts = [100, 150, 2000, 200].map((ms) => {
    Clock.step(ms);
    return countEffects();
  });
  // The sums of the steps are 100, 250, 2250 and 2450 ms. The cast starts at 200, the pose ends at
  // 1200, and the next round clears the effects at 2200 and casts again at 2400.
  expect(counts).toEqual([0, 1, 0, 1]);
  preview.stopMove();
  // Longer than two full rounds of 2200 ms, so a timer that survived `stopMove` would show up as a
  // new effect.
  Clock.step(5000);
  expect(countEffects()).toBe(0);
  preview.clear();
  // `clear` removes the figure; the empty node for the effects remains.
  expect(preview.children.length).toBe(1);
});

describe('a second job', () => {
  const open = (job: number) => {
    const view = new JobMergeTaskView();
    view.open(job);
    return view;
  };

  it('needs reincarnation level 2', () => {
    const askForLevel = vi.fn();
    featurePopups.register('TurnNoAlert', () => ({ upAlert: askForLevel, show: () => {} }) as never);
    setRole({ job: TAOIST, zslevel: 1 });
    const window = new JobMergeWin();
    window.show();
    window.view.m_sureBtn1.raise('click');
    // The missing level opens the pop-up and returns before `hide`, so the window stays open.
    expect([askForLevel.mock.calls, window.isShowing]).toEqual([[[2, 5, -1]], true]);
    window.hideImmediately();
  });

  it.each([
    ['to start the tasks', 0, 1, false, { button: 1, way: 0, latest: 0 }],
    ['to go to the first task', TAOIST, 1, false, { button: 0, way: 0, latest: 0 }],
    ['to go to the second task', TAOIST, 2, false, { button: 0, way: 0.5, latest: 0 }],
    ['to get the job after the last task', TAOIST, 3, true, { button: 2, way: 1, latest: 2 }],
  ])('offers %s', (_name, chosen, jobTaskId, isjobTaskFinish, expected) => {
    // `beforeEach` doesn't touch these fields, so each row sets all of them.
    Object.assign(TaskTraceModel.ins(), { jobTaskId, isjobTaskFinish });
    JobMergeService.ins().selectJob = chosen;
    const window = open(TAOIST);
    const { m_c2, m_c3, m_taskProgress, m_task1, m_task2, m_task3 } = window.view;
    // Gives the index of the first task node on page 1, or −1 if there is none.
    const latest = [m_task1, m_task2, m_task3].findIndex((node) => node.m_c1.selectedIndex === 1);
    expect([m_c2.selectedIndex, { button: m_c3.selectedIndex, way: m_taskProgress.value, latest }]).toEqual([
      1,
      expected,
    ]);
    window.hideImmediately();
  });

  it('is always the one whose tasks have started, even if the player clicks another job', () => {
    const sent = recordRequests();
    Object.assign(TaskTraceModel.ins(), { jobTaskId: 3, isjobTaskFinish: true });
    JobMergeService.ins().selectJob = TAOIST;
    const window = open(MAGE);
    expect(window.view.m_c1.selectedIndex).toBe(TAOIST - 1);
    window.view.m_sureBtn.raise('click');
    // The request names job 3, whose tasks have started, and not job 2, with which the window was
    // opened.
    expect([sent.to(Commands.C2800).length, sent.to(Commands.C2731)]).toEqual([1, [[TAOIST, 0, 0, 0]]]);
  });

  it('changes only when the server names a job; 0 means that it refused', () => {
    const updated = listenTo(MergeJobEvent.MergeJobUpdate);
    const merged = vi.fn();
    JobMergeService.ins().merged.add(merged);
    const tip = vi.spyOn(notices, 'tip').mockReturnValue();
    for (const job of [0, TAOIST]) receive(Commands.C2731, (bytes) => bytes.writeUint8(job));
    expect(RoleModel.ins().info.job_blend).toBe(TAOIST);
    // One call each for two answers: the 0 causes only the tip, and the 3 only the update and the
    // `merged` hook.
    expect([tip, updated, merged].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
  });

  it('carries the player home once when he has finished the last task', () => {
    const home = vi.spyOn(SceneService.ins(), 'reqInfoTran').mockReturnValue();
    JobMergeDummyManager.ins().init();
    // The map of both rows in `MergeDummy`.
    GConst.curSceneId = 499;
    // Flag 0 must not move the player, the first 1 does, and the repeated 1 must not do so again.
    for (const flag of [0, 1, 1] as const)
      Observer.ins().notify(MergeJobEvent.MergeJobTaskLastUpdate, [flag]);
    expect(home).toHaveBeenCalledTimes(1);
  });

  it('has a button in the skill bar until the player has the job, but not while he is transformed', () => {
    registries.windows.register(GConst.WINDOW_JOB_MERGE, JobMergeWin);
    MainBinderEx.bindAll();
    const bar = UI_SkillQuickView.createInstance() as SkillQuickView;
    bar.initPanel();
    bar.upQuickSkill();
    const visibleParts = () => [bar.m_jobMergeBtn.visible, bar.m_zhuan2.visible];
    const states = [visibleParts()];
    for (const isTransformed of [true, false]) {
      Observer.ins().notify(MyselfEvent.MORPHOLOGYCHANGE, [isTransformed]);
      states.push(visibleParts());
    }
    setRole({ job_blend: TAOIST });
    // `setRole` changes only the data; the event is what makes the bar look at it again.
    Observer.ins().notify(MergeJobEvent.MergeJobUpdate);
    // In order: no second job yet, transformed, normal again, and second job gained, when the
    // other button takes the place of the first.
    expect([...states, visibleParts()]).toEqual([
      [true, false],
      [false, false],
      [true, false],
      [false, true],
    ]);
    bar.dispose();
  });
});
