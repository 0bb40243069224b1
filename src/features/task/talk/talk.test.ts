/*
 * These tests open the talk window through the real window manager with small served tables, and
 * play the server by hand. A test picks an NPC and a main task, lets the clock run or clicks, and
 * then compares the page, the button's text and the recorded requests. The window and the models
 * are singletons that outlive a test, so `beforeEach` closes all windows and sets the money back
 * to 0.
 */
import { beforeEach, expect, it, test, vi } from 'vitest';
import { bindCells, receive, recordRequests, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { registries } from '../../../core/registries';
import { textLinks } from '../../../core/textLinks';
import { WindowManager } from '../../../core/windows/WindowManager';
import { Clock, Stage } from '../../../engine';
import { RoleModel } from '../../../model/role/RoleModel';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { Commands } from '../../../net/Commands';
import { Question } from '../../../net/Question';
import { Root } from '../../../toolkit';
import { SceneService } from '../../../world/SceneService';
import { TaskService } from '../TaskService';
import { NpcTalkPanel } from './NpcTalkPanel';
import { TalkPage } from './TalkPage';

/**
 * NPC 7 is the target of these tasks, and 4 is the option with which a main task is handed in. The
 * single item and the 50 experience points make two entries in the list of rewards.
 */
const taskRow = (taskId: number, taskType: number, more = {}) => ({
  taskId,
  taskType,
  taskState: taskId,
  tagNpcId: 7,
  npcTalk: 'words',
  comType: 4,
  exp: 50,
  openWin: '',
  award1: [[0, 1, 2, 1, 0]],
  award2: [],
  award3: [],
  condition: [],
  ...more,
});
const MEDIC = GConst.MEDIC_NPCID;
// The third value of `talkBtn` is the option that a click sends, so NPC 8 sends 6. The `transid`
// of NPC 9 finds the transfer to map 59. The second of the `Params` is the price of a healing, 200
// gold.
serveTables({
  TaskDescribe: { 1: taskRow(1, 3), 2: taskRow(2, 16), 3: taskRow(3, 3, { exp: 0, award1: [] }) },
  CreatureNpc: {
    8: { id: 8, talk: 'hi', talkBtn: ['go', 0, 6] },
    9: { id: 9, talk: 'hi', talkBtn: ['fly'], transid: 31 },
    10: { id: 10, talk: "<a href='event:x'>hi</a>" },
    [MEDIC]: { id: MEDIC, talk: 'ill?', talkBtn: ['heal'] },
  },
  ItemCfg: {},
  PlayerPanelTrans: { 1: { transId: 31, mapId: 59, randomPos: [[3, 4]] } },
  CommonParams: { 4: { Params: [0, 200] } },
  Lang: { npc_doctor_tips2: { des: 'poor' } },
});
for (const level of ['log', 'info', 'warn', 'error'] as const)
  vi.spyOn(console, level).mockImplementation(() => {});
const requests = recordRequests();
const tip = vi.spyOn(notices, 'tip').mockImplementation(() => {});
const transfer = vi.spyOn(SceneService.prototype, 'reqInfoTran').mockReturnValue();
const link = vi.spyOn(textLinks, 'follow').mockReturnValue();
TaskService.ins();
bindCells('TalkNpc');
Stage.root.addChild(Root);
registries.windows.register(GConst.WINDOW_MODULE_NPC_TALK, NpcTalkPanel);

const windows = WindowManager.ins();
const { info } = RoleModel.ins();
const sentOptions = () => requests.to(Commands.C1982).map(([npc, , , , choice]) => [npc, choice]);
/**
 * Small steps of 100 ms let the countdown tick second by second, as in the game.
 */
const waitSeconds = (count: number) => {
  for (let i = 0; i < count * 10; i++) Clock.step(100);
};

/** Opens the talk with an NPC. The player has the main task `mainTask`. */
function talk(npcId: number, mainTask = 0) {
  // Writes the field itself instead of assigning `taskId`. No task has the id 0, so the default
  // leaves the NPC with his own text.
  Reflect.set(TaskTraceModel.ins(), 'currentId', mainTask);
  windows.openWindowEx(GConst.WINDOW_MODULE_NPC_TALK, { npcId });
  return (windows.getView(GConst.WINDOW_MODULE_NPC_TALK) as NpcTalkPanel).view;
}

beforeEach(() => {
  Question.forgetAll();
  openMap();
  windows.closeAll();
  Object.assign(info, { job: 1, gold: 0, ingot: 0, bind_ingot: 0 });
  requests.clear();
  vi.clearAllMocks();
});

it('hands in a main task once, after five seconds without a click', () => {
  const view = talk(7, 1);
  expect([view.m_c1.selectedIndex, view.m_sureBtn.text, view.m_reward.numItems]).toEqual([
    1,
    '完成任务(5)',
    2,
  ]);
  waitSeconds(4);
  expect([view.m_sureBtn.text, sentOptions()]).toEqual(['完成任务(1)', []]);
  // One more second ends the countdown. The other three prove that it has stopped, since the
  // answer hasn't come yet and a second request would be wrong.
  waitSeconds(4);
  expect(sentOptions()).toEqual([[7, 4]]);
  receive(Commands.C1982, (bytes) => bytes.writeByte(0));
  // After the answer 0 the task can be handed in again. The click must stop the new countdown, or
  // six seconds would add a third request.
  talk(7, 1).m_sureBtn.click();
  waitSeconds(6);
  expect(sentOptions()).toHaveLength(2);
  receive(Commands.C1982, (bytes) => bytes.writeByte(1));
  expect(windows.isShow(GConst.WINDOW_MODULE_NPC_TALK)).toBe(false);
});

test.each<[string, number, number, TalkPage, string]>([
  ['a side task', 7, 2, TalkPage.reward, '完成任务'],
  ['an NPC with a button', 8, 1, TalkPage.choice, 'go'],
  ['an NPC with nothing but a text', 10, 1, TalkPage.talk, '完成任务'],
  ['the medic', MEDIC, 1, TalkPage.heal, 'heal'],
])('%s has its own page', (_name, npc, mainTask, page, label) => {
  const view = talk(npc, mainTask);
  // Longer than the countdown of five seconds, so a countdown that started by mistake would show
  // up as a sent option.
  waitSeconds(6);
  expect([view.m_c1.selectedIndex, view.m_sureBtn.text, sentOptions()]).toEqual([page, label, []]);
});

it('hands in a main task without rewards by the option of the task, not of the last NPC', () => {
  // Leaves option 6 of NPC 8 in the window, which is used again for the next talk.
  talk(8);
  const view = talk(7, 3);
  expect(view.m_c1.selectedIndex).toBe(TalkPage.choice);
  view.m_sureBtn.click();
  expect(sentOptions()).toEqual([[7, 4]]);
});

it('sends the option of a button, starts its transfer, or follows a link in the text', () => {
  waitSeconds(1);
  talk(8).m_sureBtn.click();
  waitSeconds(1);
  talk(9).m_sureBtn.click();
  // NPC 9 adds no option, because `confirm` returns after the transfer. The row has a single
  // position, so the target is predictable.
  expect([sentOptions(), transfer.mock.calls]).toEqual([[[8, 6]], [[59, 3, 4]]]);
  talk(10).m_contentTxt.raise('link', { href: 'event:operate,2', stageX: 0, stageY: 0 });
  expect(link).toHaveBeenCalledWith('operate,2');
});

it('heals the player for free at first, and then for gold', () => {
  const view = talk(MEDIC);
  receive(Commands.C1408, (bytes) => bytes.writeUint32(1));
  expect([view.m_c2.selectedIndex, view.m_zhiTxt.text]).toEqual([0, '免费次数：1']);
  view.m_zhiLiaoBtn.click();
  receive(Commands.C1407, (bytes) => bytes.writeByte(0));
  // The second click of a double click must not show a notice about missing gold.
  view.m_zhiLiaoBtn.click();
  expect(tip).not.toHaveBeenLastCalledWith('poor');
  waitSeconds(1);
  view.m_zhiLiaoBtn.click();
  expect([requests.to(Commands.C1407).length, tip.mock.lastCall]).toEqual([1, ['poor']]);
  // Exactly the price is enough.
  info.gold = 200;
  view.m_zhiLiaoBtn.click();
  expect(requests.to(Commands.C1407)).toHaveLength(2);
});
