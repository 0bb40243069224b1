import { CopyResultType, CopyType } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { ExpCopyEvent } from '../../../core/events/ExpCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { clockText } from '../../../core/texts/times';
import { WindowManager } from '../../../core/windows/WindowManager';
import { type DayData, dayData } from '../../../model/day/dayData';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { copyResults, type Summary } from '../../../ui/copies/copyResults';
import { CountTimeView } from './CountTimeView';
import { ExpCopyService } from './ExpCopyService';
import { ExperAllMode } from './ExperAllMode';
import { ExperienceModel } from './ExperienceModel';
import { ExperienceView } from './ExperienceView';

/** Milliseconds from the end of a visit until the player is back in the town. */
const HOME_MS = 700;
/** Above this number, experience is shown in units of ten thousand. */
const TEN_THOUSAND = 10_000;

/** The object to which the listeners and the timer of this file belong. */
const owner = {};

const askForEnergy = () => ExpCopyService.ins().reqEnergy();

/** The fight begins. From now on it uses up the player's energy. */
function begin(): void {
  const model = ExperAllMode.ins();
  model.endTime = GConst.MY_LOGIN_INFO.serverTime + model.energy;
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  WindowManager.ins().closeWindow(GConst.WINDOW_RICHANGHUOYUE);
  WindowManager.ins().openWindowEx(GConst.WINDOW_COUNT_TIME);
  OnHookManager.ins().start();
}

function onEnd(showsResult: boolean): void {
  if (showsResult) TimerManager.once(HOME_MS, owner, showResult);
}

function showResult(): void {
  if (GConst.curSceneId !== GConst.SCENE_MAIN_CITY) return;
  const result = { type: CopyResultType.Experience, isSuccess: 1 };
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, result);
}

function summarizeVisit(): Summary {
  const { useTime, monsterExp, killNum, dropItem } = ExperAllMode.ins();
  return {
    facts: [
      ['用时', clockText(useTime)],
      ['击败怪物', `${killNum}`],
      ['获得经验', experienceText(monsterExp)],
    ],
    rewards: dropItem,
  };
}

/** Writes the server's number with two decimals, for example "1.25万". */
function experienceText(text: string): string {
  const gained = Number(text) || 0;
  return gained > TEN_THOUSAND ? `${(gained / TEN_THOUSAND).toFixed(2)}万` : gained.toFixed(2);
}

/** Takes the player's entries and his daily activity from the data that the server sends for each day. */
function onDayData({ enterNum, buyNum, liveness }: DayData): void {
  const model = ExperienceModel.ins();
  model.enterNum = enterNum;
  model.buyNum = buyNum;
  if (ExperAllMode.ins().initActiveData(liveness)) Observer.ins().notify(ExpCopyEvent.GET_LIVELY_DATA);
}

function closeWindows(): void {
  for (const window of [GConst.WINDOW_MODULE_SINGLEFUBENVIEW, GConst.WINDOW_COUNT_TIME])
    WindowManager.ins().closeWindow(window);
}

/** Registers the experience dungeon. The player can fight there for as long as he has energy. */
export function contribute(): void {
  const { windows, services, enterGameScene, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_SINGLEFUBENVIEW, ExperienceView);
  windows.register(GConst.WINDOW_COUNT_TIME, CountTimeView);
  services.add('copy of experience', () => ExpCopyService.ins());
  enterGameScene.add('energy', askForEnergy);
  firstMap.add('liveness', () => ExpCopyService.ins().reqLively());
  dayData.turned.add(askForEnergy);
  dayData.received.add(onDayData);
  Observer.ins().register(ExpCopyEvent.GO_INTO_MAP, owner, begin);
  Observer.ins().register(GameEvent.QUIT_EXP_COPY, owner, onEnd);
  sceneEntered.add(closeWindows);
  copyKinds.add(CopyType.Experience, {
    foldsIcons: true,
    wayOut: () => ({ quit: () => ExpCopyService.ins().quitMap() }),
  });
  copyResults[CopyResultType.Experience] = { copy: CopyType.Experience, won: summarizeVisit };
}
