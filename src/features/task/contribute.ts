import { featurePopups } from '../../core/featurePopups';
import { GConst } from '../../core/GConst';
import { openFacts } from '../../core/opening/openFacts';
import { registries } from '../../core/registries';
import { UI_GuideArrow } from '../../gen/Common1';
import { otherSettings } from '../../model/item/otherSettings';
import { neighbours } from '../../model/neighbours';
import { turnSources } from '../../model/role/TurnModel';
import { Packages } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { EdictTaskModel } from './edict/EdictTaskModel';
import { EdictTaskService } from './edict/EdictTaskService';
import { EdictTaskView } from './edict/EdictTaskView';
import { GuideArrow } from './guide/GuideArrow';
import { GuideManager } from './guide/GuideManager';
import { GuideIDEnum, GuideTypeEnum } from './guide/guideTables';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { MainTaskManager } from './MainTaskManager';
import { visitNpc } from './npcVisits';
import { SysOpenView } from './opening/SysOpenView';
import { SystemService } from './opening/SystemService';
import { RewardTaskAlert } from './panel/RewardTaskAlert';
import { TaskService } from './TaskService';
import { TaskTraceModel } from './TaskTraceModel';
import { NpcTalkPanel } from './talk/NpcTalkPanel';

/** Brings tasks, talks with townspeople, and what leads new players. */
export function contribute(): void {
  const { windows, services, interfaceReady, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_NPC_TALK, NpcTalkPanel);
  windows.register(GConst.WINDOW_MODULE_MODEOPEN, SysOpenView);
  windows.register(GConst.WINDOW_EDICT_TASK, EdictTaskView);
  featurePopups.register('RewardTaskAlert', () => new RewardTaskAlert());
  services.add(10, 'tasks', () => TaskService.ins());
  services.add(10, 'main task', () => MainTaskManager.ins());
  TaskTraceModel.ins.visited.add(visitNpc);
  services.add(44, 'functions', () => SystemService.ins());
  services.add(45, 'bounties', () => EdictTaskService.ins());
  interfaceReady.add(3, 'guide arrows', () => Packages.bind(UI_GuideArrow.URL, GuideArrow));
  enterGameScene.add(11, 'guide', () => TaskGuideManager.ins().start());
  enterGameScene.add(12, 'functions', () => SystemService.ins().init());
  openFacts.mainTaskId = turnSources.mainTaskId = () => TaskTraceModel.ins.taskId;
  openFacts.taskIdOf = (type, state) => TaskTraceModel.ins.getTaskVo(type, state)?.taskId;
  otherSettings.systemFunOpen = {
    read: () => SystemService.ins().systemFunOpen,
    restore: (stored) => {
      SystemService.ins().systemFunOpen = `${stored ?? ''}`;
    },
  };
  answerTasks();
  answerGuides();
}

/** Has a value of the neighbours be one of a feature's own. */
function share<Target extends object, Key extends keyof Target>(
  target: Target,
  keys: readonly Key[],
  owner: () => Pick<Target, Key>,
): void {
  for (const key of keys)
    Object.defineProperty(target, key, {
      get: () => owner()[key],
      set: (value: Target[Key]) => {
        owner()[key] = value;
      },
      enumerable: true,
      configurable: true,
    });
}

function answerTasks(): void {
  const { task } = neighbours;
  const model = () => TaskTraceModel.ins;
  const runner = () => MainTaskManager.ins();
  share(task, ['theNpcId', 'theNpcDis', 'clickNPCId', 'taskState', 'feiLinkTxt'], model);
  share(task, ['currTagNpdId'], runner);
  Object.assign(task, {
    bossName: runner().bossName,
    isWorldBossMap: () => runner().isWorldBossMap(),
    clickNpc: (id) => model().clickNpc(id),
    autoDoMainTask: (on) => runner().autoDoMainTask(on),
    doCurrTransTask: () => runner().doCurrTransTask(),
    awakeAutoTask: () => runner().awakeAutoTask(),
    send2411: (fields) => runner().send2411(fields),
    checkPickItem: (itemId) => runner().checkPickItem(itemId),
    sendOpenPanel: (panel, value) => TaskService.ins().sendOpenPanel(panel, value),
    gotoNpc: (npc) => EdictTaskModel.ins.gotoNpc(npc),
    updateAlertVO: (id) => SystemService.ins().updateAlertVO(id),
  } satisfies Partial<typeof task>);
}

function answerGuides(): void {
  const { task, guide } = neighbours;
  const steps = () => TaskGuideManager.ins();
  TaskTraceModel.ins.newTask.add(() => steps().getGuide(GuideTypeEnum.newtask));
  TaskTraceModel.ins.bountyReady.add(() => steps().showGuideId(GuideIDEnum.task240, 0, true));
  const hints = () => GuideManager.ins;
  share(task, ['isNewsAlert', 'isGetPreView'], steps);
  Object.assign(task, {
    resumeGuide: () => steps().resume(),
    isPreviewGuide: () => steps().getGuide(GuideTypeEnum.getPre, false),
    showPreviewGuide: () => steps().getGuide(GuideTypeEnum.getPre),
    showGuideId: (name) => steps().showGuideId(GuideIDEnum[name]),
    openWinNextGuild: (window) => steps().openWinNextGuild(window),
    showArrow: (target, direction) => {
      steps().showGuide(target, direction);
      return () => steps().stopGuide(target);
    },
    isSummonGuide: () => steps().mGuideId === GuideIDEnum.baghuanshen,
  } satisfies Partial<typeof task>);
  Object.assign(guide, {
    showAt: (target, hint) => hints().showGuide(target, hint),
    hideGuide: (hint) => hints().hideGuide(hint),
    isForceGuide: () => steps().isForceGuide(),
    clearAll: () => hints().clearAll(),
    showGuide: (hint) => hints().showGuide(BaseSceneManager.myPlayer, hint),
    changeConPos: (hint) => hints().changeConPos(hint),
  } satisfies Partial<typeof guide>);
}
