import { CopyType } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { TimerManager } from '../../../core/TimerManager';
import { WindowManager } from '../../../core/windows/WindowManager';
import type { UI_MainView } from '../../../gen/Main';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { OnHookManager } from '../../../play/auto/OnHookManager';
import { copyKinds, type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import type { TaskQuickPanel } from '../../task/panel/TaskQuickPanel';
import { usualWayOut } from './usualWaysOut';

/**
 * Delay before the interface of a dungeon opens. If several dungeons open within this time, only the last one counts.
 */
const OPEN_DELAY_MS = 50;

interface CopyEvent {
  type: CopyType;
}

/** Finds the exit button of the present map: that of the dungeon, or else the first one that fits the map. */
function findWayOut(): WayOut | undefined {
  const { copyType } = CopyTypeModel.ins();
  const kind = copyKinds.get(copyType);
  const ownExit = kind.wayOut ? kind.wayOut() : usualWayOut(copyType);
  if (ownExit) return ownExit;
  for (const find of waysOut) {
    const exit = find(GConst.curSceneId);
    if (exit) return exit;
  }
  return undefined;
}

/** Opens the interface of a dungeon when the player has entered it, and closes it when he has left. */
export class CopyCycle {
  /** The dungeon whose interface is about to open. */
  private next = CopyType.Unknown;

  start(): void {
    const bus = Observer.ins();
    bus.register(GameEvent.COMMAND_OPEN_COPY, this, this.openSoon);
    bus.register(GameEvent.COMMAND_CLOSE_COPY, this, this.close);
    for (const event of [
      GameEvent.CHANGE_MAP,
      GameEvent.INPUT_GAME_OK,
      CommonCopyEvent.COPY_TYPE_UPDATE,
      CommonCopyEvent.WAY_OUT_UPDATE,
    ])
      bus.register(event, this, this.showWayOut);
    bus.register(CommonCopyEvent.AUTO_FIGHT_UPDATE, this, () => this.task?.copyPanel?.showAutoButton());
  }

  private get main(): UI_MainView | undefined {
    return WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN)?.view as UI_MainView | undefined;
  }

  /** The panel of tasks. While the player is in a dungeon, the dungeon's page is shown in its place. */
  private get task(): TaskQuickPanel | undefined {
    return this.main?.m_task;
  }

  private openSoon(copy: CopyEvent): void {
    this.next = copy.type;
    TimerManager.once(OPEN_DELAY_MS, this, this.open, [copy]);
  }

  private open(copy: CopyEvent): void {
    this.next = CopyType.Unknown;
    const { fights, foldsIcons } = copyKinds.get(copy.type);
    CopyTypeModel.ins().copyType = copy.type;
    this.task?.showCopy(copy);
    if (foldsIcons) this.foldIcons(true);
    if (fights) OnHookManager.ins().start();
    else if (fights === false) OnHookManager.ins().stop();
  }

  /** Closes the interface of a dungeon. Without a type, or with `Unknown`, it closes that of any dungeon. */
  private close(copy?: CopyEvent): void {
    const type = copy?.type ?? CopyType.Unknown;
    const isMeant = (dungeon: CopyType) => type === CopyType.Unknown || type === dungeon;
    // The player has left before the interface opened.
    if (isMeant(this.next)) TimerManager.clear(this, this.open);
    const { copyType } = CopyTypeModel.ins();
    if (!isMeant(copyType)) return;
    if (copyKinds.get(copyType).foldsIcons) this.foldIcons(false);
    this.task?.hideCopy();
    CopyTypeModel.ins().copyType = CopyType.Unknown;
  }

  private foldIcons(isFolded: boolean): void {
    if (this.main) this.main.m_top.m_state.selectedIndex = isFolded ? 1 : 0;
  }

  private showWayOut(): void {
    this.main?.m_copyContainer?.show(findWayOut());
  }
}
