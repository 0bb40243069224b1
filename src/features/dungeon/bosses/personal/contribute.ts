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
import { type CopyRecord, copyResults, type Summary } from '../../../../ui/copies/copyResults';
import { type Stage, stagePage } from '../../../../ui/copies/StagePage';
import { SceneService } from '../../../../world/SceneService';
import { GrowFor, waysToGrow } from '../waysToGrow';
import { PersonalBossService } from './PersonalBossService';

const { END_COUNT_TIME, KILL_PER_BOSS, SHOW_RESULT_WIN, SD_PER_BOSS, QUIT_TO_PER_MAP } = BattleBossEvent;
/** Values of `isSuccess` for the result window. */
const Outcome = { won: 1, lost: 2 } as const;
/** Milliseconds between the player's arrival and the countdown. */
const COUNTDOWN_DELAY_MS = 500;
/** Milliseconds between the end of the fight and the result window. */
const RESULT_DELAY_MS = 100;
const LEAVE_QUESTION = '是否确认退出副本，退出将不消耗副本次数，门票将不会返还<br>副本进度将会消失';

/** The object to which the listeners and timers of this file belong. */
const owner = {};
const model = () => PersonalBossModel.ins();
const service = () => PersonalBossService.ins();
const isOnBossMap = () => GConst.curSceneId === GConst.PERSON_COPY_BOSS;
/**
 * Whether the player is on the boss's map and the fight has no result yet. A result can arrive even before the fight
 * begins.
 */
const isUndecided = () => isOnBossMap() && model().perBossResult === undefined;

function onMapEntered(map: number): void {
  const windows = WindowManager.ins();
  if (map === GConst.PERSON_COPY_BOSS) {
    windows.closeWindow(GConst.WINDOW_MODULE_BOSSFIGHT);
    TimerManager.once(COUNTDOWN_DELAY_MS, owner, openCountdown);
  } else if (model().opponent) {
    // The player has left the boss, perhaps during the countdown.
    model().opponent = undefined;
    windows.closeWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  }
}

function openCountdown(): void {
  if (isUndecided()) WindowManager.ins().openWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
}

/** The countdown is over: the fight begins. */
function begin(): void {
  if (!isUndecided()) return;
  model().begin();
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  OnHookManager.ins().start();
}

/** The fight is over: its result opens a moment later. */
function onResult(result: number, dropItem: readonly Reward[]): void {
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_PERBOSS_COUNT_TIME);
  Observer.ins().notify(CommonCopyEvent.WAY_OUT_UPDATE);
  const record: CopyRecord = { isSuccess: result === WON ? Outcome.won : Outcome.lost, dropItem };
  TimerManager.once(RESULT_DELAY_MS, owner, openResult, [record]);
}

/** The player has got the rewards of a boss without a fight. */
function onSwept(dropItem: readonly Reward[]): void {
  openResult({ dropItem, isSwept: true });
}

function openResult(record: CopyRecord): void {
  const data = { type: CopyResultType.PersonalBoss, ...record };
  WindowManager.ins().openWindow(GConst.WINDOW_MODULE_COPY_RESULT, data);
}

/**
 * The result window has closed: takes the player home if he is still on the boss's map. A dead player revives first.
 */
function leaveAfterResult({ isSuccess }: CopyRecord): void {
  if (!isOnBossMap()) return;
  if (isSuccess === Outcome.lost) SceneService.ins().sendRevive(0);
  service().leave();
}

/** The player has clicked the exit button. After a victory he loses nothing, and isn't asked. */
function quit(): void {
  const leave = () => service().leave();
  if (model().perBossResult === WON) leave();
  else askToLeave(LEAVE_QUESTION, leave);
}

/** What the page beside the map shows. */
function readStage(): Stage {
  const { opponent, begunAt, endsAt, perBossResult } = model();
  const goal = `击败领主：${perBossResult === WON ? 1 : 0}/1`;
  // Before the fight, the page shows the time limit. During the fight, it shows the remaining time.
  const hasBegun = begunAt !== 0 || perBossResult !== undefined;
  const limit = hasBegun ? 0 : (opponent?.countdown ?? 0);
  return {
    name: opponent?.monsterName ?? '',
    text: limit ? `${goal}<br>限时：${clockText(limit)}` : goal,
    endsAt,
    rewards: opponent?.dropShow,
  };
}

function summarizeVictory({ dropItem, isSwept }: CopyRecord): Summary {
  if (isSwept) return { text: '快速通关', facts: [], rewards: dropItem };
  return { text: '', facts: [['用时', clockText(model().perBossCostTime)]], rewards: dropItem };
}

const summarizeDefeat = (): Summary => ({
  text: '胜败乃兵家常事，变强之后再来挑战',
  ways: waysToGrow(GrowFor.fight),
  // When the result window closes, the player goes home, and the change of the map would close the suggested window.
  staysOpen: true,
});

/** Registers the bosses that each player fights alone. */
export function contribute(): void {
  registries.services.add('own bosses', service);
  registries.enterGameScene.add('own bosses', () => service().askForEntries());
  dayData.turned.add(() => service().askForEntries());
  sceneEntered.add(onMapEntered);
  const bus = Observer.ins();
  bus.register(END_COUNT_TIME, owner, begin);
  bus.register(SHOW_RESULT_WIN, owner, onResult);
  bus.register(SD_PER_BOSS, owner, onSwept);
  bus.register(QUIT_TO_PER_MAP, owner, () => {
    model().perBossResult = undefined;
  });
  copyKinds.add(CopyType.PersonalMap, {
    fights: false,
    page: () => stagePage(readStage, END_COUNT_TIME, KILL_PER_BOSS, SHOW_RESULT_WIN),
    wayOut: () => ({ endsAt: model().endsAt, quit }),
  });
  copyResults[CopyResultType.PersonalBoss] = {
    copy: CopyType.PersonalMap,
    won: summarizeVictory,
    lost: summarizeDefeat,
    closed: leaveAfterResult,
  };
}
