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
import type { CopyContainer } from './CopyContainer';
import { ordinaryWay } from './ordinaryWays';

/** Of several openings within a moment only the last one shows. */
const RENDER_MS = 50;

interface CopyEvent {
  type: CopyType;
}

function wayOut(): WayOut | undefined {
  const { copyType } = CopyTypeModel.ins();
  const kind = copyKinds.get(copyType);
  const own = kind.wayOut ? kind.wayOut() : ordinaryWay(copyType);
  if (own) return own;
  for (const find of waysOut) {
    const way = find(GConst.curSceneId);
    if (way) return way;
  }
  return undefined;
}

/** Shows what belongs to a copy once the player is in it, and takes it away whichever way he leaves. */
export class CopyCycle {
  /** The copy that is about to show. */
  private next = CopyType.Unknown;

  start(): void {
    const bus = Observer.ins();
    bus.register(GameEvent.COMMAND_OPEN_COPY, this, this.onOpen);
    bus.register(GameEvent.COMMAND_CLOSE_COPY, this, this.onClose);
    for (const event of [
      GameEvent.CHANGE_MAP,
      GameEvent.INPUT_GAME_OK,
      CommonCopyEvent.COPY_TYPE_UPDATE,
      CommonCopyEvent.WAY_OUT_UPDATE,
    ])
      bus.register(event, this, this.showWayOut);
  }

  private get main(): UI_MainView | undefined {
    return WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN)?.view as UI_MainView | undefined;
  }

  private get task(): TaskQuickPanel | undefined {
    return this.main?.m_task as TaskQuickPanel | undefined;
  }

  private onOpen(copy: CopyEvent): void {
    this.next = copy.type;
    TimerManager.once(RENDER_MS, this, this.render, [copy]);
  }

  private render(copy: CopyEvent): void {
    this.next = CopyType.Unknown;
    const { fights, foldsIcons } = copyKinds.get(copy.type);
    CopyTypeModel.ins().copyType = copy.type;
    this.task?.showCopy(copy);
    if (foldsIcons) this.foldIcons(true);
    if (fights) OnHookManager.ins().start();
    else if (fights === false) OnHookManager.ins().stop();
  }

  private onClose(copy?: CopyEvent): void {
    const type = copy?.type ?? CopyType.Unknown;
    const ends = (one: CopyType) => type === CopyType.Unknown || type === one;
    // Who has left before it showed doesn't get to see it elsewhere.
    if (ends(this.next)) TimerManager.clear(this, this.render);
    const { copyType } = CopyTypeModel.ins();
    // The end of another copy is none of this one, in which the player still is.
    if (!ends(copyType)) return;
    if (copyKinds.get(copyType).foldsIcons) this.foldIcons(false);
    this.task?.hideCopy();
    CopyTypeModel.ins().copyType = CopyType.Unknown;
  }

  private foldIcons(isFolded: boolean): void {
    if (this.main) this.main.m_top.m_state.selectedIndex = isFolded ? 1 : 0;
  }

  private showWayOut(): void {
    (this.main?.m_copyContainer as CopyContainer | undefined)?.show(wayOut());
  }
}
