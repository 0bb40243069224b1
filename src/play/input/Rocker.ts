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

const DEAD_ZONE = 10;
const moveRadius = 86;
/** From here on the player takes two cells at once. */
const moveRadiusTwoGridGap = 43;
const START_MS = 10;
const QUARTER = 90;
const FROM_MENU = 31;

/** The joystick on the screen: the way the knob is held leads the player. */
export class Rocker extends UI_Rocker {
  private static held: Rocker | null = null;

  /** The finger that holds the knob; others may use skills meanwhile. */
  private finger = 0;
  private direction: Direction | null = null;
  private distance = 0;
  private readonly home = { x: 0, y: 0 };
  private readonly knobHome = { x: 0, y: 0 };
  private firstX = 0;

  /** The knob of one is pushed; a thumb that only lies on it leads nowhere. */
  static get isSteering(): boolean {
    return Rocker.held !== null && Rocker.held.direction !== null;
  }

  /** Takes the step after the one that is done; false where it leads nowhere. */
  static goOn(): boolean {
    return Rocker.held?.step() ?? false;
  }

  /** Players with a mouse have no use for it. */
  initPanel(): void {
    if (!GConst.isMoble && !Host.isTouch) return;
    this.visible = true;
    // A finger anywhere around takes the knob.
    this.through = false;
    this.listen<PointerInfo>('down', this, this.onPress);
  }

  /** Stands beside the menu, wherever that is. */
  resetPos(menuX: number): void {
    this.home.x = this.firstX + FROM_MENU + Math.trunc((menuX - this.width) / 2);
    this.m_main.x = this.home.x;
  }

  protected override onConstruct(): void {
    const { m_main: base } = this;
    Object.assign(this.home, { x: base.x, y: base.y });
    Object.assign(this.knobHome, { x: base.m_rockerImg.x, y: base.m_rockerImg.y });
    this.firstX = base.x;
    base.m_arrow.visible = false;
  }

  private onPress(info: PointerInfo): void {
    if (Rocker.held) return;
    this.finger = info.finger;
    Stage.root.listen<PointerInfo>('up', this, this.onUp);
    Stage.root.listen('blur', this, this.onRelease);
    TimerManager.once(START_MS, this, this.begin, [info.stageX, info.stageY]);
  }

  private begin(stageX: number, stageY: number): void {
    const { m_main: base } = this;
    const { x, y } = this.fromStage(stageX, stageY);
    Rocker.held = this;
    base.position.set(x, y);
    const facing = Math.max(BaseSceneManager.myPlayer.getDir(), 0);
    base.m_arrow.angle = ZelMapUtil.dirToAngle(facing) + QUARTER;
    base.m_arrow.visible = true;
    Observer.ins().notify(SceneEvent.UPDATE_ATTACK, [0]);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK);
    lead.begun.run(true);
    // Whoever the finger has touched last: a double click on somebody keeps the goal, the joystick doesn't.
    ActExecuter.ins().clearQueueAndTarget();
    Stage.root.listen<PointerInfo>('move', this, this.onDrag);
  }

  private onUp({ finger }: PointerInfo): void {
    if (finger === this.finger) this.onRelease();
  }

  private onDrag(info: PointerInfo): void {
    if (info.finger !== this.finger) return;
    const { m_main: base, knobHome } = this;
    const { x, y } = base.fromStage(info.stageX, info.stageY);
    const far = Math.hypot(x, y);
    if (far < DEAD_ZONE) return;
    const held = Math.min(1, moveRadius / far);
    base.m_rockerImg.position.set(knobHome.x + x * held, knobHome.y + y * held);
    const angle = ZelMapUtil.getAngle(0, 0, x, y);
    base.m_arrow.angle = angle + QUARTER;
    TimerManager.frameOnce(1, this, this.turn, [ZelMapUtil.angleToArpgDir(angle), far]);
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
