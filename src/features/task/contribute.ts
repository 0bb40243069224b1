import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { UI_GuideArrow } from '../../gen/Common1';
import { UI_ItemShowPopView } from '../../gen/ItemShowPop';
import { UI_RewardTaskView } from '../../gen/Main';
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

/** Id of the hint that is shown over the own player's head. */
const OVERHEAD_HINT = 7;
/** The item that calls a companion, who fights for the player. A guide shows new players how to use it. */
const COMPANION_CARD = 1_010_113;

/** Registers the tasks, the talks with NPCs, and the guides and hints for new players. */
export function contribute(): void {
  addTasks();
  addNpcTalks();
  addOpenedFunctions();
  addGuides();
  addHints();
}

function addTasks(): void {
  const { windows, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_EDICT_TASK, EdictTaskView);
  featurePopups.register('RewardTaskAlert', () => new RewardTaskAlert());
  services.add('tasks', () => TaskService.ins().rewardOffered.add(showRewardTaskAlert));
  services.add('main task', () => MainTaskManager.ins());
  services.add('edicts', () => EdictTaskService.ins());
  enterGameScene.add('tracked tasks', askForTasks);
  lead.rests.add(() => MainTaskManager.ins().awakeAutoTask());
}

function addNpcTalks(): void {
  registries.windows.register(GConst.WINDOW_MODULE_NPC_TALK, NpcTalkPanel);
  TaskTraceModel.ins().visited.add(visitNpc);
  ActMyseflManager.walksToNpc.add(stopUsingWindows);
  dayData.received.add(({ zhiLiaoNum }) => {
    TaskTraceModel.ins().zhiLiaoNum = zhiLiaoNum;
  });
}

/** Registers the announcements of game functions that open at certain levels, and the gifts for them. */
function addOpenedFunctions(): void {
  const { windows, services, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_MODEOPEN, SysOpenView);
  services.add('functions', () => SystemService.ins());
  enterGameScene.add('functions', () => SystemService.ins().init());
  otherSettings.systemFunOpen = {
    read: () => SystemService.ins().systemFunOpen,
    restore: (stored) => {
      SystemService.ins().systemFunOpen = `${stored ?? ''}`;
    },
  };
}

/** Registers the guides: arrows that show the player which buttons to click. */
function addGuides(): void {
  const { interfaceReady, enterGameScene } = registries;
  const { newTask, bountyReady } = TaskTraceModel.ins();
  interfaceReady.add('guide arrows', () => Packages.bind(UI_GuideArrow.URL, GuideArrow));
  enterGameScene.add('guide', () => TaskGuideManager.ins().start());
  newTask.add(startTaskGuide);
  bountyReady.add(() => TaskGuideManager.ins().showGuideId(GuideIDEnum.task240, 0, true));
  ObjetManager.taken.add(startCardGuide);
}

/** Registers the hints: pictures that explain something, and that the player sees only once. */
function addHints(): void {
  registries.services.add('hints', () => SceneService.ins().ownRecord.add(showOverheadHint));
  sceneEntered.add(renewHints);
  itemHooks.found.add(explainItem);
}

/** Asks for the player's tasks. A new player doesn't need this request, because the server sends his tasks anyway. */
function askForTasks(): void {
  if (!GConst.isFirstGame) TaskService.ins().askForTasks();
}

function showRewardTaskAlert(): void {
  whenCalm({
    owner: RewardTaskAlert,
    view: UI_RewardTaskView,
    show: () => featurePopups.open('RewardTaskAlert', (alert) => alert.upData()),
  });
}

function startTaskGuide(): void {
  const guides = TaskGuideManager.ins();
  guides.whenCalm(startTaskGuide, () => guides.getGuide(GuideTypeEnum.newtask));
}

/** If the player has picked up the card that calls a companion, shows him how to use it. */
function startCardGuide(itemId: number): void {
  if (itemId !== COMPANION_CARD) return;
  const guides = TaskGuideManager.ins();
  guides.whenCalm(startCardGuide, () => guides.showGuideId(GuideIDEnum.baghuanshen));
}

/** Shows new players a window that explains an item when they find it. */
function explainItem(itemId: number): void {
  if (!isPickCardItem(itemId)) return;
  whenCalm({
    owner: explainItem,
    view: UI_ItemShowPopView,
    show: () => {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_ITEMSHOWPOPVIEW, [0, itemId]);
      return WindowManager.ins().getShown(GConst.WINDOW_MODULE_ITEMSHOWPOPVIEW);
    },
  });
}

function showOverheadHint(): void {
  GuideManager.ins().showGuide(BaseSceneManager.myPlayer, OVERHEAD_HINT);
}

/** After a change of the map, removes the old hints and shows the one over the player's head. */
function renewHints(): void {
  GuideManager.ins().clearAll();
  // At the first start, the player's id isn't known yet. `ownRecord` shows the hint then.
  if (GConst.MYID) showOverheadHint();
}
