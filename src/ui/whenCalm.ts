import { CommonCopyEvent } from '../core/events/CommonCopyEvent';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { TimerManager } from '../core/TimerManager';
import { EventConsts } from '../core/windows/BaseView';
import { WindowManager } from '../core/windows/WindowManager';
import { type DisplayNode, type PointerInfo, Stage } from '../engine';
import { CopyTypeModel } from '../model/map/CopyTypeModel';
import { Packages, Root, type RootWindow } from '../toolkit';

/** Something that comes up though nobody has asked for it. */
interface Turn {
  owner: object;
  show: () => void;
  besideFights: boolean;
}

const LOOK_MS = 1000;

/** Keeps the player from the map, stands in the middle of it, or hides all of it. */
const isRead = ({ modal, through, touchable, width, staysCentered }: RootWindow): boolean =>
  touchable && (modal || staysCentered || (!through && width >= Stage.width));

/** Some window is open that the player reads, or the welcome of a new one is about to open. */
export const isReading = (): boolean => GConst.isFirstGame || Root.shownWindows.some(isRead);

const isFighting = (): boolean =>
  CopyTypeModel.ins().isInCopy() || WindowManager.ins().isShow(GConst.WINDOW_MODULE_BOSS_BLOOD);

/** Gives all that comes up unasked its turn. */
const turns = {
  waiting: [] as Turn[],
  /** Whose turn it is, and the window that has come of it. */
  now: null as (Turn & { window: RootWindow }) | null,
  /** The player's last press went into a window that he reads, or has opened one. */
  isAbsorbed: false,

  next(): void {
    const { now, waiting } = turns;
    if (now && !now.window.isShowing) turns.now = null;
    else if (now && !now.besideFights && isFighting()) {
      // It comes again after the fight, if it still matters then.
      turns.now = null;
      if (!waiting.some(({ owner }) => owner === now.owner)) waiting.unshift(now);
      now.window.hideImmediately();
    }
    while (!turns.now && !isReading()) {
      const at = waiting.findIndex(({ besideFights }) => besideFights || !isFighting());
      if (at < 0) break;
      turns.begin(waiting.splice(at, 1)[0]);
    }
    if (turns.now || waiting.length > 0) TimerManager.once(LOOK_MS, turns, turns.next);
  },

  begin(turn: Turn): void {
    const before = Root.topWindow;
    turn.show();
    const window = Root.topWindow;
    if (window && window !== before) turns.now = { ...turn, window };
  },

  onPress({ target }: PointerInfo): void {
    let node: DisplayNode | null = target;
    while (node && !Root.shownWindows.includes(node as RootWindow)) node = node.parent;
    turns.isAbsorbed = node !== null && isRead(node as RootWindow);
  },
};

Stage.root.listen('press', turns, turns.onPress);
Observer.ins().register(EventConsts.VIEW_OPEN, turns, () => {
  turns.isAbsorbed = true;
});
Observer.ins().register(CommonCopyEvent.COPY_TYPE_UPDATE, turns, turns.next);

/** The player is busy with a window: what he had set out for before comes as unasked as anything else. */
export const isAbsorbed = (): boolean => turns.isAbsorbed && isReading();

/**
 * Shows something that nobody has asked for when its turn comes: never over a window that is being read, one after
 * the other, and in copies and fights with bosses only what stands beside them. Its package is loaded without a
 * sign. `show` judges whether it still matters; what the owner asks for later takes the place of the earlier.
 */
export function whenCalm(
  owner: object,
  { _packName }: { readonly _packName: string },
  show: () => void,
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
