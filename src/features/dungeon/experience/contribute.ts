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
import { dayData } from '../../../model/day/dayData';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { copyResults } from '../../../ui/copies/copyResults';
import { CountTimeView } from './CountTimeView';
import { ExpCopyService } from './ExpCopyService';
import { ExperAllMode } from './ExperAllMode';
import { ExperienceModel } from './ExperienceModel';
import { ExperienceView } from './ExperienceView';

/** Until the player is back in the city. */
const HOME_MS = 700;
const MANY = 10_000;

const owner = {};

/** The energy is spent from now on. */
function begin(): void {
  const model = ExperAllMode.ins();
  model.endTime = GConst.MY_LOGIN_INFO.serverTime + model.energy;
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  WindowManager.ins().closeWindow(GConst.WINDOW_RICHANGHUOYUE);
  WindowManager.ins().openWindowEx(GConst.WINDOW_COUNT_TIME);
  OnHookManager.ins().start();
}

function showResult(): void {
  if (GConst.curSceneId === GConst.SCENE_MAIN_CITY)
    WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, {
      type: CopyResultType.Experience,
      isSuccess: 1,
    });
}

function experienceText(text: string): string {
  const gained = Number(text) || 0;
  return gained > MANY ? `${(gained / MANY).toFixed(2)}万` : gained.toFixed(2);
}

/** Brings the copy in which experience is fought for, for as long as the energy lasts. */
export function contribute(): void {
  const { windows, services, enterGameScene, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_SINGLEFUBENVIEW, ExperienceView);
  windows.register(GConst.WINDOW_COUNT_TIME, CountTimeView);
  services.add('copy of experience', () => ExpCopyService.ins());
  const askForEnergy = () => ExpCopyService.ins().reqEnergy();
  enterGameScene.add('energy', askForEnergy);
  dayData.turned.add(askForEnergy);
  firstMap.add('liveness', () => ExpCopyService.ins().reqLively());
  const bus = Observer.ins();
  dayData.received.add(({ enterNum, buyNum, liveness }) => {
    Object.assign(ExperienceModel.ins(), { enterNum, buyNum });
    if (ExperAllMode.ins().initActiveData(liveness)) bus.notify(ExpCopyEvent.GET_LIVELY_DATA);
  });
  bus.register(ExpCopyEvent.GO_INTO_MAP, owner, begin);
  bus.register(GameEvent.QUIT_EXP_COPY, owner, (showsResult: boolean) => {
    if (showsResult) TimerManager.once(HOME_MS, owner, showResult);
  });
  sceneEntered.add(() => {
    for (const window of [GConst.WINDOW_MODULE_SINGLEFUBENVIEW, GConst.WINDOW_COUNT_TIME])
      WindowManager.ins().closeWindow(window);
  });
  copyKinds.add(CopyType.Experience, {
    foldsIcons: true,
    wayOut: () => ({ quit: () => ExpCopyService.ins().quitMap() }),
  });
  copyResults[CopyResultType.Experience] = {
    copy: CopyType.Experience,
    won() {
      const { useTime, monsterExp, killNum, dropItem } = ExperAllMode.ins();
      return {
        facts: [
          ['用时', clockText(useTime)],
          ['击败怪物', `${killNum}`],
          ['获得经验', experienceText(monsterExp)],
        ],
        rewards: dropItem,
      };
    },
  };
}
