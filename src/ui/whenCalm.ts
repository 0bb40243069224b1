import { CommonCopyEvent } from '../core/events/CommonCopyEvent';
import { GConst } from '../core/GConst';
import { Logger } from '../core/Logger';
import { Observer } from '../core/Observer';
import { TimerManager } from '../core/TimerManager';
import { EventConsts } from '../core/windows/BaseView';
import { WindowManager } from '../core/windows/WindowManager';
import { type PointerInfo, Stage, TextBridge } from '../engine';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { Packages, Root } from '../toolkit';

/** What a turn has brought: a window, a question, or anything else that knows whether it is over. */
export interface Shown {
  readonly isShowing: boolean;
  /** Puts it away without an answer of the player. */
  hideImmediately(): void;
}

/** Something that comes up though nobody has asked for it. */
interface Turn {
  owner: object;
  show: () => Shown | null | undefined;
  besideFights: boolean;
}

const LOOK_MS = 1000;

/** Some window is open that the player reads, or the welcome of a new one is about to open. */
export const isReading = (): boolean => GConst.isFirstGame || Root.shownWindows.some(({ isRead }) => isRead);

const isFighting = (): boolean =>
  CopyTypeModel.ins().isInCopy() || WindowManager.ins().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);

/** Gives all that comes up unasked its turn. */
const turns = {
  waiting: [] as Turn[],
  /** Whose turn it is, and what he shows. */
  now: null as (Turn & { shown: Shown }) | null,
  /** What the player has asked for himself, and what has the screen all the same. */
  asked: null as Shown | null,
  /** Somebody is just beginning his turn. */
  isBeginning: false,
  /** Windows that the player has opened or pressed, until he turns away: what comes up by itself isn't one. */
  turnedTo: new Set<object>(),

  next(): void {
    if (turns.isBeginning) return;
    const { now, waiting } = turns;
    if (now && !now.shown.isShowing) turns.now = null;
    else if (now && !now.besideFights && isFighting()) turns.putOff(now);
    while (!turns.now && !turns.asked?.isShowing && !isReading()) {
      const at = waiting.findIndex(({ besideFights }) => besideFights || !isFighting());
      if (at < 0) break;
      turns.begin(waiting.splice(at, 1)[0]);
    }
    if (turns.now || waiting.length > 0) TimerManager.once(LOOK_MS, turns, turns.next);
  },

  begin(turn: Turn): void {
    turns.isBeginning = true;
    const shown = attempt(turn.show);
    turns.isBeginning = false;
    if (shown?.isShowing) turns.now = { ...turn, shown };
  },

  /** It comes again after the fight, if it still matters then. */
  putOff(now: Turn & { shown: Shown }): void {
    const { waiting } = turns;
    turns.now = null;
    if (!waiting.some(({ owner }) => owner === now.owner)) waiting.unshift(now);
    attempt(() => now.shown.hideImmediately());
  },

  onPress({ target }: PointerInfo): void {
    const window = Root.windowOf(target);
    if (window?.isRead) turns.turnedTo.add(window);
    else turns.turnedTo.clear();
  },
};

/** Whoever fails costs nobody else his turn. */
function attempt<Result>(step: () => Result): Result | undefined {
  try {
    return step();
  } catch (error) {
    Logger.error('what came unasked failed', error);
    return undefined;
  }
}

Stage.root.listen('press', turns, turns.onPress);
Observer.ins().register(EventConsts.VIEW_OPEN, turns, (_name, window) => {
  if (!turns.isBeginning) turns.turnedTo.add(window);
});
Observer.ins().register(EventConsts.VIEW_CLOSE, turns, (_name, window) => turns.turnedTo.delete(window));
// What the end of a copy sets free comes when the player is elsewhere.
Observer.ins().register(CommonCopyEvent.COPY_TYPE_UPDATE, turns, () => {
  if (isFighting()) turns.next();
});

/** The player is busy with a window that he has turned to: what he had set out for before must wait. */
export const isAbsorbed = (): boolean =>
  Root.shownWindows.some((window) => window.isRead && turns.turnedTo.has(window));

/** He sets out for something: the window in which he has chosen it holds him no longer, unless he writes by now. */
export function turnAway(): void {
  if (!TextBridge.active) turns.turnedTo.clear();
}

/** What the player has asked for has the screen, though it isn't read: nothing comes unasked before it is over. */
export function keepCalm(asked: Shown): void {
  turns.asked = asked;
}

/**
 * Shows something that nobody has asked for when its turn comes: never over a window that is being read, one after
 * the other, and in copies and fights with bosses only what stands beside them. Its package is loaded without a
 * sign. `show` judges whether it still matters, and says what has come of it: the next has its turn when that is
 * over. What the owner asks for later takes the place of the earlier.
 */
export function whenCalm(
  owner: object,
  { _packName }: { readonly _packName: string },
  show: () => Shown | null | undefined,
  besideFights = false,
): void {
  Packages.whenLoaded(_packName, () => {
    const turn = { owner, show, besideFights };
    const at = turns.waiting.findIndex((one) => one.owner === owner);
    if (at >= 0) turns.waiting[at] = turn;
    else turns.waiting.push(turn);
    turns.next();
  });
}
