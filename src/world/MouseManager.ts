import { TimerManager } from '../core/TimerManager';
import { type PointerInfo, Stage } from '../engine';
import { AnimaType } from '../scene/kinds';
import type { MapManager } from './MapManager';
import { ZelMapUtil } from './path/ZelMapUtil';

const HOLD_MS = 100;
const NPC_REACH = 2;

/** Walks to what the player clicks, and toward the pointer while it is held. */
export class MouseManager {
  /** The cell walked to last: holding still plans no new way. */
  private goal = { x: -1, y: -1 };

  constructor(private readonly map: Pick<MapManager, 'assets' | 'player' | 'view'>) {
    Stage.root.listen<PointerInfo>('down', this, this.onPress);
    Stage.root.listen('up', this, () => TimerManager.clear(this, this.steer));
  }

  /** Only a press that hits no window is meant for the map. */
  private onPress({ target }: PointerInfo): void {
    const { player, assets } = this.map;
    if (target !== Stage.root || !player?.parent) return;
    const [object] = assets.getObjectsUnderMouse().filter((one) => one !== player);
    const type = object?.info.type;
    if (type === AnimaType.NPC || type === AnimaType.Port) {
      const { x, y } = object.logicPos;
      player.walkTo(x, y, type === AnimaType.NPC ? NPC_REACH : 0, () => player.turnTo(x, y));
      return;
    }
    this.goal = { x: -1, y: -1 };
    this.steer();
    TimerManager.loop(HOLD_MS, this, this.steer);
  }

  private steer(): void {
    const place = this.map.view.fromStage(Stage.pointerX, Stage.pointerY);
    const { x, y } = ZelMapUtil.toLogicByXY(place.x, place.y);
    if (x === this.goal.x && y === this.goal.y) return;
    this.goal = { x, y };
    this.map.player?.walkTo(x, y);
  }
}
