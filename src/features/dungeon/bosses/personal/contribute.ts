import { askToLeave } from '../../../../core/askToLeave';
import { CopyResultType, CopyType } from '../../../../core/enums';
import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { CommonCopyEvent } from '../../../../core/events/CommonCopyEvent';
import { GConst } from '../../../../core/GConst';
import { Observer } from '../../../../core/Observer';
import { registries } from '../../../../core/registries';
import { TimerManager } from '../../../../core/TimerManager';
import { clockText } from '../../../../core/texts/times';
import { WindowManager } from '../../../../core/windows/WindowManager';
import { PersonalBossModel, WON } from '../../../../model/boss/PersonalBossModel';
import { dayData } from '../../../../model/day/dayData';
import type { Reward } from '../../../../model/item/SItem';
import { OnHookManager } from '../../../../play/auto/OnHookManager';
import { sceneEntered } from '../../../../play/sceneWindows';
import { copyKinds } from '../../../../ui/copies/copyKinds';
import { type CopyRecord, copyResults } from '../../../../ui/copies/copyResults';
import { stagePage } from '../../../../ui/copies/StagePage';
import { SceneService } from '../../../../world/SceneService';
import { GrowFor, waysToGrow } from '../waysToGrow';
import { PersonalBossService } from './PersonalBossService';

const { END_COUNT_TIME, KILL_PER_BOSS, SHOW_RESULT_WIN } = BattleBossEvent;
const [SUCCESS, FAILURE] = [1, 2];
const [COUNT_MS, RESULT_MS] = [500, 100];
const LEAVE = '是否确认退出副本，退出将不消耗副本次数，门票将不会返还<br>副本进度将会消失';

const owner = {};
const model = () => PersonalBossModel.ins();
const service = () => PersonalBossService.ins();
const isThere = () => GConst.curSceneId === GConst.PERSON_COPY_BOSS;
/** Somebody may have won or fallen before the fight has begun. */
const isAhead = () => isThere() && model().perBossResult === undefined;

function countDown(): void {
  if (isAhead()) WindowManager.ins().openWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
}

function onScene(scene: number): void {
  const windows = WindowManager.ins();
  if (scene === GConst.PERSON_COPY_BOSS) {
    windows.closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
    TimerManager.once(COUNT_MS, owner, countDown);
  } else if (model().opponent) {
    // Left, perhaps while it still counted.
    model().opponent = undefined;
    windows.closeWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  }
}

function begin(): void {
  if (!isAhead()) return;
  model().begin();
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  OnHookManager.ins().start();
}

function showResult(record: CopyRecord): void {
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, {
    type: CopyResultType.PersonalBoss,
    ...record,
  });
}

function settle(result: number, dropItem: readonly Reward[]): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  TimerManager.once(RESULT_MS, owner, showResult, [
    { isSuccess: result === WON ? SUCCESS : FAILURE, dropItem },
  ]);
}

/** Leads home, unless the player is there already. */
function leave({ isSuccess }: CopyRecord): void {
  if (!isThere()) return;
  if (isSuccess === FAILURE) SceneService.ins().sendRevive(0);
  service().leave();
}

/** Brings the bosses whom everybody fights alone. */
export function contribute(): void {
  registries.services.add('own bosses', service);
  registries.enterGameScene.add('own bosses', () => service().askForEntries());
  dayData.turned.add(() => service().askForEntries());
  const bus = Observer.ins();
  sceneEntered.add(onScene);
  bus.register(END_COUNT_TIME, owner, begin);
  bus.register(SHOW_RESULT_WIN, owner, settle);
  bus.register(BattleBossEvent.SD_PER_BOSS, owner, (dropItem) => showResult({ dropItem, isSwept: true }));
  bus.register(BattleBossEvent.QUIT_TO_PER_MAP, owner, () => {
    model().perBossResult = undefined;
  });
  copyKinds.add(CopyType.PersonalMap, {
    fights: false,
    page: () => stagePage(stage, END_COUNT_TIME, KILL_PER_BOSS, SHOW_RESULT_WIN),
    wayOut: () => ({
      endsAt: model().endsAt,
      quit: () => {
        const quit = () => service().leave();
        if (model().perBossResult === WON) quit();
        else askToLeave(LEAVE, quit);
      },
    }),
  });
  copyResults[CopyResultType.PersonalBoss] = {
    copy: CopyType.PersonalMap,
    won: ({ dropItem, isSwept }) => ({
      text: isSwept ? '快速通关' : '',
      facts: isSwept ? [] : [['用时', clockText(model().perBossCostTime)]],
      rewards: dropItem,
    }),
    lost: () => ({
      text: '胜败乃兵家常事，变强之后再来挑战',
      ways: waysToGrow(GrowFor.fight),
      // Its end leads home, and the map takes along what was opened.
      staysOpen: true,
    }),
    closed: leave,
  };
}

/** How it stands with the fight. */
function stage() {
  const { opponent, begunAt, endsAt, perBossResult } = model();
  const beaten = `击败领主：${perBossResult === WON ? 1 : 0}/1`;
  const isAhead = begunAt === 0 && perBossResult === undefined;
  const limit = isAhead && opponent?.countdown;
  return {
    name: opponent?.monsterName ?? '',
    text: limit ? `${beaten}<br>限时：${clockText(limit)}` : beaten,
    endsAt,
    rewards: opponent?.dropShow,
  };
}
