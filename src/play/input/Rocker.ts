import { MyselfEvent } from '../../core/events/MyselfEvent';
import { GConst } from '../../core/GConst';
import type { Direction } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Host, type PointerInfo, Stage } from '../../engine';
import { UI_Rocker } from '../../gen/Main';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { SceneEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';

/** Pixels that the knob must be pushed before the player moves. */
const DEAD_ZONE = 10;
/** Pixels that the knob can be pushed. */
const moveRadius = 86;
/** When the knob is pushed at least this many pixels, the player takes two cells in one step. */
const moveRadiusTwoGridGap = 43;
/** Milliseconds between the touch and the appearance of the joystick under the finger. */
const START_MS = 10;
/** The picture of the arrow points up, but angles count from the right. */
const ARROW_ANGLE = 90;
/** Pixels between the joystick and the menu. */
const FROM_MENU = 31;

/** The joystick on the screen. The player moves in the direction in which its knob is pushed. */
export class Rocker extends UI_Rocker {
  /** The joystick that a finger holds; null for none. */
  private static held: Rocker | null = null;

  /** Id of the finger that holds the knob. Other fingers may press buttons meanwhile. */
  private finger = 0;
  /** The direction in which the knob is pushed; null if it isn't. */
  private direction: Direction | null = null;
  /** Pixels that the finger is away from the middle. */
  private distance = 0;
  /** Place of the joystick while no finger holds it. */
  private readonly home = { x: 0, y: 0 };
  /** Place of the knob while it isn't pushed. */
  private readonly knobHome = { x: 0, y: 0 };
  /** `x` of the joystick in the layout. */
  private firstX = 0;

  /** Whether a knob is pushed. A finger that only rests on it doesn't count. */
  static get isSteering(): boolean {
    return Rocker.held !== null && Rocker.held.direction !== null;
  }

  /** Takes a step in the direction of the knob. Returns false if the player can't go there now. */
  static step(): boolean {
    return Rocker.held?.step() ?? false;
  }

  /** Shows the joystick on devices with a touch screen. */
  initPanel(): void {
    if (!GConst.isMoble && !Host.isTouch) return;
    this.visible = true;
    // The finger may touch the area around the knob, too.
    this.through = false;
    this.listen('down', this, this.onPress);
  }

  /** Places the joystick beside the menu. */
  resetPos(menuX: number): void {
    this.home.x = this.firstX + FROM_MENU + Math.trunc((menuX - this.width) / 2);
    this.m_main.x = this.home.x;
  }

  protected override onConstruct(): void {
    const base = this.m_main;
    this.home.x = base.x;
    this.home.y = base.y;
    this.knobHome.x = base.m_rockerImg.x;
    this.knobHome.y = base.m_rockerImg.y;
    this.firstX = base.x;
    base.m_arrow.visible = false;
  }

  private onPress(info: PointerInfo): void {
    if (Rocker.held) return;
    this.finger = info.finger;
    Stage.root.listen('up', this, this.onUp);
    Stage.root.listen('blur', this, this.onRelease);
    TimerManager.once(START_MS, this, this.begin, [info.stageX, info.stageY]);
  }

  /** Moves the joystick under the finger, and stops what the player is doing. */
  private begin(stageX: number, stageY: number): void {
    const base = this.m_main;
    const { x, y } = this.fromStage(stageX, stageY);
    Rocker.held = this;
    base.position.set(x, y);
    const facing = Math.max(BaseSceneManager.myPlayer.getDir(), 0);
    base.m_arrow.angle = ZelMapUtil.dirToAngle(facing) + ARROW_ANGLE;
    base.m_arrow.visible = true;
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    lead.begun.run(true);
    // The double click that is announced above keeps a goal if somebody is under the pointer. The joystick always
    // ends it.
    ActExecuter.ins().clearQueueAndTarget();
    Stage.root.listen('move', this, this.onDrag);
  }

  private onUp({ finger }: PointerInfo): void {
    if (finger === this.finger) this.onRelease();
  }

  private onDrag(info: PointerInfo): void {
    if (info.finger !== this.finger) return;
    const { m_main: base, knobHome } = this;
    const { x, y } = base.fromStage(info.stageX, info.stageY);
    const distance = Math.hypot(x, y);
    if (distance < DEAD_ZONE) return;
    const scale = Math.min(1, moveRadius / distance);
    base.m_rockerImg.position.set(knobHome.x + x * scale, knobHome.y + y * scale);
    const angle = ZelMapUtil.getAngle(0, 0, x, y);
    base.m_arrow.angle = angle + ARROW_ANGLE;
    TimerManager.frameOnce(1, this, this.turn, [ZelMapUtil.angleToArpgDir(angle), distance]);
  }

  private turn(direction: Direction, distance: number): void {
    this.distance = distance;
    if (direction === this.direction) return;
    this.direction = direction;
    ActExecuter.ins().steer();
  }

  private step(): boolean {
    const { direction, distance } = this;
    const most = distance >= moveRadiusTwoGridGap ? 2 : 1;
    return direction !== null && ActExecuter.ins().stepToward(direction, most);
  }

  private onRelease(): void {
    const { m_main: base, home, knobHome } = this;
    Rocker.held = null;
    this.direction = null;
    this.distance = 0;
    TimerManager.clearAll(this);
    Stage.root.unlistenAll(this);
    base.position.set(home.x, home.y);
    base.m_rockerImg.position.set(knobHome.x, knobHome.y);
    base.m_arrow.visible = false;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_Rocker.URL]: Rocker;
  }
}
