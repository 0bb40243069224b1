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
import type { SkillGrid } from '../../skill/bar/SkillGrid';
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

const [WARRIOR, MAGE, TAOIST] = [1, 2, 3];
const LAST_STATE = 1150;
const states = [1101, 1120, LAST_STATE];
const skill = (id: number, more = {}) => ({
  ...{ id, name: `s${id}`, initSkill: id, originSkill: id, type: 1, subType: 1, yesorno: 0, index: id },
  ...{ job: Math.floor(id / 100) * 10, dec: '伤害{0}', decParam: [[5, 6]], expression1: [7, 1, 0, 0, 0, 0] },
  ...more,
});

serveTables({
  // The skill of rebirth of each job, with its level and turn.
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

const setRole = (more: object) => Object.assign(RoleModel.ins().info, more);
const asked = vi.spyOn(notices, 'confirm').mockImplementation((_text, owner, onSure) => onSure.call(owner));
const heard = (event: Parameters<typeof Observer.prototype.notify>[0]) => {
  const told = vi.fn();
  Observer.ins().register(event, told, told);
  return told;
};

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
  setRole({ job: WARRIOR, job_blend: 0, zslevel: 2 });
  GConst.MYJOB = WARRIOR;
  asked.mockClear();
});

describe('another job', () => {
  it('gives each thing back once, and leaves out what comes to nothing', () => {
    const learned = [skill(101), skill(201)].map((row) => new LSkill(row as never));
    vi.spyOn(SkillModel.ins().learned, 'getSkillList').mockReturnValueOnce(learned);
    expect(TransferJobModel.ins().getReward()).toEqual([
      [5, 5, 0],
      [6, 1, 0],
    ]);
  });

  it('is asked for at the first job that is not the own, and followed when the server says so, however late', () => {
    const sent = recordRequests();
    const told = heard(TransferJobEvent.TRANSFERJOB_SUCCESS);
    TransferJobService.ins();
    const window = new TransferJobView();
    window.show();
    const { m_tab, m_tradecard, m_TxtSkill } = window.view;
    expect([m_tab.selectedIndex + 1, m_TxtSkill.text.includes('s201')]).toEqual([MAGE, true]);
    m_tab.selectedIndex = WARRIOR - 1;
    m_tradecard.m_usebtn.raise('click');
    expect(sent.to(Commands.C2581)).toEqual([]);
    m_tab.selectedIndex = TAOIST - 1;
    m_tradecard.m_usebtn.raise('click');
    m_tab.selectedIndex = MAGE - 1;
    m_tradecard.m_usebtn.raise('click');
    expect(sent.to(Commands.C2581).length).toBe(1);
    receive(Commands.C2581, (bytes) => bytes.writeUint8(0));
    expect([GConst.MYJOB, window.isShowing, told.mock.calls.length]).toEqual([WARRIOR, true, 0]);
    m_tradecard.m_usebtn.raise('click');
    expect(sent.to(Commands.C2581).length).toBe(2);
    Clock.step(6000);
    receive(Commands.C2581, (bytes) => bytes.writeUint8(1));
    expect([GConst.MYJOB, RoleModel.ins().info.job, window.isShowing]).toEqual([MAGE, MAGE, false]);
    expect(told.mock.calls).toEqual([[MAGE]]);
  });

  it('has its own skill of rebirth on the bar, as the first job has after the login', () => {
    contributeSkills();
    MainBinderEx.bindAll();
    const bar = UI_SkillQuickView.createInstance() as SkillQuickView;
    const shown = () => {
      bar.upQuickSkill();
      return [bar.m_zhuan1.visible, (bar.m_zhuan1 as SkillGrid).currDataId];
    };
    setRole({ job: 0, level: 60 });
    SkillModel.ins().init();
    MyDetailService.ins().isLoadScene = true;
    TransferJobService.ins();
    const seen = [shown()];
    receive(Commands.C1400, (bytes) => bytes.writeUTFString(JSON.stringify({ job: WARRIOR })));
    seen.push(shown());
    recordRequests();
    TransferJobService.ins().changeJob(MAGE);
    receive(Commands.C2581, (bytes) => bytes.writeUint8(1));
    expect([...seen, shown()]).toEqual([
      [false, 0],
      [true, 101],
      [true, 201],
    ]);
    bar.dispose();
  });

  it('is welcomed for four seconds', () => {
    const window = new TransferJobOkWin();
    window.open(MAGE);
    const texts = [window.view.m_txt.text];
    for (let i = 0; i < 3; i++) {
      Clock.step(1000);
      texts.push(window.view.m_txt.text);
    }
    expect(texts.map((text) => Number.parseInt(text, 10))).toEqual([4, 3, 2, 1]);
    Clock.step(1000);
    expect(window.isShowing).toBe(false);
  });
});

it('the preview casts again and again, and stops with all that it has begun', () => {
  const preview = new SkillPreviewSprite();
  Root.addChild(preview as never);
  preview.changeMsg(200, MAGE);
  preview.showSkill(201);
  const lights = preview.children.at(-1) as DisplayNode;
  const shown = () => lights.children.length;
  const counts = [100, 150, 2000, 200].map((ms) => {
    Clock.step(ms);
    return shown();
  });
  expect(counts).toEqual([0, 1, 0, 1]);
  preview.stopMove();
  Clock.step(5000);
  expect(shown()).toBe(0);
  preview.clear();
  expect(preview.children.length).toBe(1);
});

describe('a second job', () => {
  const open = (job: number) => {
    const view = new JobMergeTaskView();
    view.open(job);
    return view;
  };

  it('asks for two turns, and offers the others in their order', () => {
    const refused = vi.fn();
    featurePopups.register('TurnNoAlert', () => ({ upAlert: refused, show: () => {} }) as never);
    setRole({ job: TAOIST, zslevel: 1 });
    const window = new JobMergeWin();
    window.show();
    window.view.m_sureBtn1.raise('click');
    expect([refused.mock.calls, window.isShowing]).toEqual([[[2, 5, -1]], true]);
    window.hideImmediately();
  });

  it.each([
    ['the tasks are to be begun', 0, 1, false, { button: 1, way: 0, latest: 0 }],
    ['the first is there', TAOIST, 1, false, { button: 0, way: 0, latest: 0 }],
    ['the first is done', TAOIST, 2, false, { button: 0, way: 0.5, latest: 0 }],
    ['the last can be handed in', TAOIST, 3, true, { button: 2, way: 1, latest: 2 }],
  ])('says that %s', (_name, chosen, jobTaskId, isjobTaskFinish, expected) => {
    Object.assign(TaskTraceModel.ins(), { jobTaskId, isjobTaskFinish });
    JobMergeService.ins().selectJob = chosen;
    const window = open(TAOIST);
    const { m_c2, m_c3, m_taskProgress, m_task1, m_task2, m_task3 } = window.view;
    const latest = [m_task1, m_task2, m_task3].findIndex((node) => node.m_c1.selectedIndex === 1);
    expect([m_c2.selectedIndex, { button: m_c3.selectedIndex, way: m_taskProgress.value, latest }]).toEqual([
      1,
      expected,
    ]);
    window.hideImmediately();
  });

  it('is that whose way has begun, whichever else is looked at', () => {
    const sent = recordRequests();
    Object.assign(TaskTraceModel.ins(), { jobTaskId: 3, isjobTaskFinish: true });
    JobMergeService.ins().selectJob = TAOIST;
    const window = open(MAGE);
    expect(window.view.m_c1.selectedIndex).toBe(TAOIST - 1);
    window.view.m_sureBtn.raise('click');
    expect([sent.to(Commands.C2800).length, sent.to(Commands.C2731)]).toEqual([1, [[TAOIST, 0, 0, 0]]]);
  });

  it('is had when the server names it; refused, nothing changes', () => {
    const told = heard(MergeJobEvent.MergeJobUpdate);
    const merged = vi.fn();
    JobMergeService.ins().merged.add(merged);
    const tip = vi.spyOn(notices, 'tip').mockReturnValue();
    for (const job of [0, TAOIST]) receive(Commands.C2731, (bytes) => bytes.writeUint8(job));
    expect([RoleModel.ins().info.job_blend, tip, told, merged].slice(0, 1)).toEqual([TAOIST]);
    expect([tip, told, merged].map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
  });

  it('ends in the mirrors, whence the player is carried home once', () => {
    const home = vi.spyOn(SceneService.ins(), 'reqInfoTran').mockReturnValue();
    JobMergeDummyManager.ins().init();
    GConst.curSceneId = 499;
    for (const flag of [0, 1, 1] as const)
      Observer.ins().notify(MergeJobEvent.MergeJobTaskLastUpdate, [flag]);
    expect(home).toHaveBeenCalledTimes(1);
  });

  it('has a button in the skill bar until it is taken, but not in another form', () => {
    registries.windows.register(GConst.WINDOW_JOB_MERGE, JobMergeWin);
    MainBinderEx.bindAll();
    const bar = UI_SkillQuickView.createInstance() as SkillQuickView;
    bar.initPanel();
    bar.upQuickSkill();
    const seen = () => [bar.m_jobMergeBtn.visible, bar.m_zhuan2.visible];
    const states = [seen()];
    for (const form of [true, false]) {
      Observer.ins().notify(MyselfEvent.MORPHOLOGYCHANGE, [form]);
      states.push(seen());
    }
    setRole({ job_blend: TAOIST });
    Observer.ins().notify(MergeJobEvent.MergeJobUpdate);
    expect([...states, seen()]).toEqual([
      [true, false],
      [false, false],
      [true, false],
      [false, true],
    ]);
    bar.dispose();
  });
});
