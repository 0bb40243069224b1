import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { UI_GuideArrow } from '../../gen/Common1';
import { UI_ItemShowPopView } from '../../gen/ItemShowPop';
import { dayData } from '../../model/day/dayData';
import { itemHooks } from '../../model/item/itemHooks';
import { otherSettings } from '../../model/settings/otherSettings';
import { isPickCardItem } from '../../model/task/firstFinds';
import { TaskTraceModel } from '../../model/task/TaskTraceModel';
import { ActMyseflManager } from '../../play/actions/ActMyseflManager';
import { sceneEntered } from '../../play/sceneWindows';
import { Packages } from '../../toolkit';
import { GuideArrow } from '../../ui/guide/GuideArrow';
import { stopUsingWindows, whenCalm } from '../../ui/whenCalm';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import { ObjetManager } from '../../world/ObjetManager';
import { SceneService } from '../../world/SceneService';
import { EdictTaskService } from './edict/EdictTaskService';
import { EdictTaskView } from './edict/EdictTaskView';
import { GuideManager } from './guide/GuideManager';
import { GuideIDEnum, GuideTypeEnum } from './guide/guideTables';
import { TaskGuideManager } from './guide/TaskGuideManager';
import { MainTaskManager } from './MainTaskManager';
import { visitNpc } from './npcVisits';
import { SysOpenView } from './opening/SysOpenView';
import { SystemService } from './opening/SystemService';
import { RewardTaskAlert } from './panel/RewardTaskAlert';
import { TaskService } from './TaskService';
import { NpcTalkPanel } from './talk/NpcTalkPanel';

/** The bubble above the own player on a new scene. */
const SCENE_HINT = 7;
/** What calls a companion; the guide leads through it. */
const CARD_ITEM = 1_010_113;

/** Brings tasks, talks with townspeople, and what leads new players. */
export function contribute(): void {
  const { windows, services, interfaceReady, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_NPC_TALK, NpcTalkPanel);
  windows.register(GConst.WINDOW_MODULE_MODEOPEN, SysOpenView);
  windows.register(GConst.WINDOW_EDICT_TASK, EdictTaskView);
  featurePopups.register('RewardTaskAlert', () => new RewardTaskAlert());
  services.add('tasks', () => TaskService.ins());
  dayData.received.add(({ zhiLiaoNum }) => {
    TaskTraceModel.ins().zhiLiaoNum = zhiLiaoNum;
  });
  services.add('main task', () => MainTaskManager.ins());
  services.add('functions', () => SystemService.ins());
  services.add('edicts', () => EdictTaskService.ins());
  interfaceReady.add('guide arrows', () => Packages.bind(UI_GuideArrow.URL, GuideArrow));
  // New players hear of their tasks by themselves.
  enterGameScene.add('tracked tasks', () => {
    if (!GConst.isFirstGame) TaskService.ins().askForTasks();
  });
  enterGameScene.add('guide', () => TaskGuideManager.ins().start());
  enterGameScene.add('functions', () => SystemService.ins().init());
  otherSettings.systemFunOpen = {
    read: () => SystemService.ins().systemFunOpen,
    restore: (stored) => {
      SystemService.ins().systemFunOpen = `${stored ?? ''}`;
    },
  };
  const { newTask, bountyReady, visited } = TaskTraceModel.ins();
  const guide = () => TaskGuideManager.ins();
  newTask.add(() => guide().whenCalm(newTask, () => guide().getGuide(GuideTypeEnum.newtask)));
  bountyReady.add(() => guide().showGuideId(GuideIDEnum.task240, 0, true));
  visited.add(visitNpc);
  ActMyseflManager.walksToNpc.add(stopUsingWindows);
  ObjetManager.taken.add((itemId) => {
    if (itemId === CARD_ITEM)
      guide().whenCalm(ObjetManager, () => guide().showGuideId(GuideIDEnum.baghuanshen));
  });
  itemHooks.found.add((itemId) => {
    if (!isPickCardItem(itemId)) return;
    const explain = () => {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_ITEMSHOWPOPVIEW, [0, itemId]);
      return WindowManager.ins().getShown(GConst.WINDOW_MODULE_ITEMSHOWPOPVIEW);
    };
    whenCalm({ owner: isPickCardItem, view: UI_ItemShowPopView, show: explain });
  });
  lead.rests.add(() => MainTaskManager.ins().awakeAutoTask());
  const showHint = () => GuideManager.ins().showGuide(BaseSceneManager.myPlayer, SCENE_HINT);
  services.add('hints', () => SceneService.ins().ownRecord.add(showHint));
  sceneEntered.add(() => {
    GuideManager.ins().clearAll();
    if (GConst.MYID) showHint();
  });
}
