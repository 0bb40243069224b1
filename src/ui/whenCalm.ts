import { CommonCopyEvent } from '../core/events/CommonCopyEvent';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { TimerManager } from '../core/TimerManager';
import { EventConsts } from '../core/windows/BaseView';
import { WindowManager } from '../core/windows/WindowManager';
import { Clock, type PointerInfo, runSafely, Stage, TextBridge } from '../engine';
import { WorldBossModel } from '../model/boss/WorldBossModel';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { Packages, Root } from '../toolkit';
import { SceneEvent } from '../world/events';

/** A window, question or picture on the screen. */
export interface Shown {
  readonly isShowing: boolean;
  /** Hides it without an answer of the player. */
  hideImmediately(): void;
}

/** A window or picture that opens by itself, without a click of the player. */
interface PopUp {
  /**
   * The object that the pop-up belongs to. Each owner has only one place in the queue: its later pop-up replaces the
   * one that still waits.
   */
  owner: object;
  /** The layout class of the pop-up. Its package is loaded before `show` is called. */
  view: { readonly _packName: string };
  /** Opens the pop-up and returns it. Returns nothing when there is no longer a reason to open it. */
  show: () => Shown | null | undefined;
  /** Whether the pop-up may open in dungeons and boss fights, too. */
  besideFights?: boolean;
  /** Whether the pop-up opens before those that wait already. */
  isUrgent?: boolean;
  /** Whether the pop-up opens above all windows and other pop-ups when the player is away. */
  whileAway?: boolean;
}

type OpenPopUp = PopUp & { shown: Shown };

/** Milliseconds between two looks at whether the next pop-up can open. */
const CHECK_MS = 1000;

/** When a dungeon has ended, no pop-up opens until the next map loads, but for at most this number of milliseconds. */
const LEAVE_MS = 1000;

/** A player who hasn't used his mouse, screen or keyboard for this number of milliseconds is away. */
const AWAY_MS = 120_000;

/** Whether the player is reading in an open window, or is a new player who still sees the welcome window. */
export const isReading = (): boolean =>
  GConst.isFirstGame || Root.shownWindows.some(({ isBeingRead }) => isBeingRead);

/** Whether the player has done nothing for a while. Windows may still be open. */
export const isAway = (): boolean => Clock.now - Stage.lastInputAt >= AWAY_MS;

/** Whether the player is reading, and isn't away. */
export const isReadingNow = (): boolean => isReading() && !isAway();

/** Whether the player is on the map of a world boss. The result opens there a moment after the boss's death. */
const isAtWorldBoss = (): boolean => GConst.configLoadingOk && WorldBossModel.ins().isWorldBossMap();

const isFighting = (): boolean =>
  CopyTypeModel.ins().isInCopy() ||
  isAtWorldBoss() ||
  WindowManager.ins().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);

/** The queue of pop-ups. It opens one at a time, except those that open while the player is away. */
const queue = {
  waiting: [] as PopUp[],
  /** The open pop-up for which the others wait; null for none. */
  current: null as OpenPopUp | null,
  /** While this window or picture is shown, no pop-up opens; null for none. `holdPopUps` sets it. */
  holder: null as Shown | null,
  /** Whether a dungeon has just ended. The player is about to be moved to another map, which would close a pop-up. */
  isLeavingDungeon: false,
  /** Whether a pop-up's `show` is running. Windows that open at this time weren't opened by the player. */
  isOpening: false,

  /** Opens the next pop-up if nothing prevents it. Checks again later while pop-ups are waiting. */
  update(): void {
    if (queue.isOpening) return;
    queue.releaseCurrent();
    for (let next = queue.takeNext(); next; next = queue.takeNext()) queue.open(next);
    if (queue.current || queue.waiting.length > 0) TimerManager.once(CHECK_MS, queue, queue.update);
  },

  /** Takes the first pop-up that may open now out of the queue. Returns undefined if there is none. */
  takeNext(): PopUp | undefined {
    const index = queue.waiting.findIndex((popUp) => queue.mayOpen(popUp));
    return index < 0 ? undefined : queue.waiting.splice(index, 1)[0];
  },

  mayOpen({ besideFights, whileAway }: PopUp): boolean {
    if (queue.isLeavingDungeon || (!besideFights && isFighting())) return false;
    if (whileAway && isAway()) return true;
    return !queue.current && !queue.holder?.isShowing && !isReading();
  },

  /** The player has had enough time to leave the dungeon's map. */
  onDungeonLeft(): void {
    queue.isLeavingDungeon = false;
    queue.update();
  },

  /** Forgets the current pop-up if it is closed. If a fight has begun, the pop-up is hidden and opens again later. */
  releaseCurrent(): void {
    const { current } = queue;
    if (!current) return;
    if (!current.shown.isShowing) queue.current = null;
    else if (!current.besideFights && isFighting()) queue.putOff(current);
  },

  open(popUp: PopUp): void {
    queue.isOpening = true;
    const shown = runSafely(popUp.show);
    queue.isOpening = false;
    // While the player is away, another pop-up may still be open.
    if (shown?.isShowing) queue.current ??= { ...popUp, shown };
  },

  /** Hides a pop-up. It opens again after the fight if its `show` still finds a reason. */
  putOff(popUp: OpenPopUp): void {
    const { waiting } = queue;
    queue.current = null;
    if (!waiting.some(({ owner }) => owner === popUp.owner)) waiting.unshift(popUp);
    runSafely(() => popUp.shown.hideImmediately());
  },
};

/**
 * The open windows that the player is using: he has opened them or clicked into them, and hasn't clicked elsewhere
 * since.
 */
const windowsInUse = new Set<object>();
/** Windows that will open without a click of the player. */
const unaskedWindows = new Set<object>();

Stage.root.listen('press', windowsInUse, ({ target }: PointerInfo) => {
  // A press on the dark layer beside a window doesn't change whether the window is in use.
  if (target === Root.modalLayer) return;
  unaskedWindows.clear();
  const window = Root.windowOf(target);
  if (window?.isBeingRead) windowsInUse.add(window);
  else windowsInUse.clear();
});
Observer.ins().register(EventConsts.VIEW_OPEN, queue, (_name, window) => {
  const isUnasked = unaskedWindows.delete(window);
  if (!queue.isOpening && !isUnasked) windowsInUse.add(window);
});
Observer.ins().register(EventConsts.VIEW_CLOSE, queue, (_name, window) => windowsInUse.delete(window));
Observer.ins().register(SceneEvent.LOADING, queue, () => {
  queue.isLeavingDungeon = false;
});
Observer.ins().register(CommonCopyEvent.COPY_TYPE_UPDATE, queue, () => {
  queue.isLeavingDungeon = !CopyTypeModel.ins().isInCopy();
  if (queue.isLeavingDungeon) TimerManager.once(LEAVE_MS, queue, queue.onDungeonLeft);
  // When a fight begins, hide the current pop-up immediately.
  if (isFighting()) queue.update();
});

/** Whether the player uses an open window, and isn't away. */
export const isUsingWindow = (): boolean =>
  !isAway() && Root.shownWindows.some((window) => window.isBeingRead && windowsInUse.has(window));

/**
 * Call this before something opens a window without a click of the player, for example at the end of a countdown. The
 * window counts as in use only when the player clicks into it.
 */
export function expectUnasked(window: object | null): void {
  if (window) unaskedWindows.add(window);
}

/**
 * Call this when the player's character begins to walk to a goal. Open windows then no longer count as in use, unless
 * the player is typing.
 */
export function stopUsingWindows(): void {
  if (!TextBridge.active) windowsInUse.clear();
}

/** Opens no pop-up while `holder` shows. A later call replaces the earlier holder. */
export function holdPopUps(holder: Shown): void {
  queue.holder = holder;
}

/**
 * Opens a window or picture for which the player hasn't asked. Waits until it disturbs nobody: he is reading no window,
 * no other pop-up is open, and no fight is going on (unless `besideFights` is set).
 */
export function whenCalm(popUp: PopUp): void {
  Packages.whenLoaded(popUp.view._packName, () => {
    const { waiting } = queue;
    const index = waiting.findIndex(({ owner }) => owner === popUp.owner);
    if (index >= 0) waiting[index] = popUp;
    else if (popUp.isUrgent) waiting.unshift(popUp);
    else waiting.push(popUp);
    queue.update();
  });
}
