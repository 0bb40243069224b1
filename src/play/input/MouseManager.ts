import { BaseClass } from '../../core/BaseClass';
import { EnumPlayerAction } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { TimerManager } from '../../core/TimerManager';
import { Clock, type PointerInfo, Stage } from '../../engine';
import { SceneFightAvatar } from '../../figures/avatar/SceneFightAvatar';
import type { SceneUnit } from '../../figures/SceneUnit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { lead } from '../../world/lead';
import { ActExecuter } from '../actions/ActExecuter';
import { ActMyseflManager } from '../actions/ActMyseflManager';
import { OnHookManager } from '../auto/OnHookManager';
import { NewSkillManager } from '../skill/NewSkillManager';
import { TargetSelectManager } from '../target/TargetSelectManager';
import { KeyboardManager } from './KeyboardManager';

const TIMEMOUSEDOWNHOLD = 100;
/** Most clicks last longer than that: they lead where they point, or to whom, and only whoever holds on steers. */
const LONGEST_CLICK_MS = 400;
/** The second press of a double click may be so many pixels off. */
const TREMBLE = 10;
const TIME_CLICK_GAP = 250;
/** Of many moves in a row only the last is looked at. */
const HOVER_MS = 20;
const RIGHT = 2;
const HOW_TO_END = '连续点2次取消挂机';

/** What the pointer does to the map: clicks, double clicks, and the button that is held to walk on. */
export class MouseManager extends BaseClass {
  private isLeftDown = false;
  /** The press goes on, whatever scene has begun since. */
  private isHeld = false;
  /** The button or finger whose press on the map is held; others may click meanwhile. */
  private button = 0;
  private finger = 0;
  /** What the last press has hit, and where. */
  private clicked: SceneUnit | null = null;
  private readonly place = { x: 0, y: 0 };

  constructor() {
    super();
    const { root } = Stage;
    root.listen<PointerInfo>('down', this, (info) => {
      if (info.button === 0) this.onLeftDown(info);
      else if (info.button === RIGHT) this.onRightDown(info);
    });
    root.listen<PointerInfo>('up', this, ({ button, finger }) => {
      if (button === this.button && finger === this.finger) this.letGo();
    });
    root.listen('blur', this, this.letGo);
    ActMyseflManager.mapReady.add(() => {
      if (this.isHeld) MouseManager.isMouseDown = true;
    });
    root.listen<PointerInfo>('move', this, ({ finger, stageX, stageY }) => {
      if (finger === this.finger) Object.assign(lead.pressPlace, { x: stageX, y: stageY });
      TimerManager.once(HOVER_MS, this, this.onHover);
    });
  }

  /** A press on the map is held, by either button. */
  static get isMouseDown(): boolean {
    return lead.isMouseDown;
  }

  static set isMouseDown(value: boolean) {
    lead.isMouseDown = value;
    lead.isMouseDownHold = false;
    if (value) TimerManager.once(TIMEMOUSEDOWNHOLD, MouseManager, MouseManager.onHeld);
    else TimerManager.clear(MouseManager, MouseManager.onHeld);
  }

  static get isMouseDownHold(): boolean {
    return lead.isMouseDownHold;
  }

  static get isRightMouseDown(): boolean {
    return lead.isRightMouseDown;
  }

  /** Another scene begins. */
  reset(): void {
    MouseManager.isMouseDown = lead.isRightMouseDown = this.isLeftDown = false;
    lead.pressedAt = 0;
  }

  private static onHeld(): void {
    lead.isMouseDownHold = true;
    // Whoever stands sets out; whoever doesn't is asked after his step.
    if (!ActExecuter.ins().isMoving()) ActExecuter.ins().steer();
  }

  /** Only a press that hits no window is meant for the map. */
  private onLeftDown(info: PointerInfo): void {
    lead.isRightMouseDown = false;
    Observer.ins().notify(operationEvents.MOUSE_DOWN, [info]);
    if (info.target !== Stage.root) return;
    this.isLeftDown = true;
    this.press(info);
  }

  private onRightDown(info: PointerInfo): void {
    if (info.target !== Stage.root || !BaseSceneManager.isWorking || this.isLeftDown) return;
    lead.isRightMouseDown = true;
    this.press(info);
  }

  private letGo(): void {
    this.isLeftDown = this.isHeld = false;
    MouseManager.isMouseDown = lead.isRightMouseDown = false;
  }

  private onHover(): void {
    if (BaseSceneManager.isWorking) TargetSelectManager.ins().checkObjUnserMouse();
  }

  private press({ button, finger, stageX, stageY }: PointerInfo): void {
    const skills = NewSkillManager.ins();
    if (this.isHeld && finger !== this.finger && !skills.activeSkill) {
      this.pressBeside();
      return;
    }
    Object.assign(this, { button, finger, isHeld: true });
    Observer.ins().notify(operationEvents.MOUSE_DOWN_ALL);
    if (!BaseSceneManager.isWorking) return;
    const isShift = KeyboardManager.ins().isShiftDown();
    const isDouble = Clock.now - lead.pressedAt <= TIME_CLICK_GAP && !skills.activeSkill;
    MouseManager.isMouseDown = true;
    lead.pressedAt = Clock.now;
    const { clicked, place } = this;
    const isSamePlace = Math.hypot(stageX - place.x, stageY - place.y) <= TREMBLE;
    Object.assign(place, { x: stageX, y: stageY });
    Object.assign(lead.pressPlace, place);
    // The map, and who is on it, move on under the pointer: both presses are meant for what the first has hit.
    const under =
      isDouble && isSamePlace && isThere(clicked) ? clicked : TargetSelectManager.ins().checkObjUnserMouse();
    this.clicked = under;
    if (isDouble && !under) {
      this.doubleClick();
      return;
    }
    // Two clicks on somebody or something are as good as one.
    if (isDouble && lead.type !== null) lead.stop.run();
    if (under || button !== RIGHT) TimerManager.once(LONGEST_CLICK_MS, MouseManager, MouseManager.onHeld);
    this.click(under, isShift);
  }

  /** While one finger holds the map, another one is for whoever it hits. */
  private pressBeside(): void {
    Observer.ins().notify(operationEvents.MOUSE_DOWN_ALL);
    const under = BaseSceneManager.isWorking ? TargetSelectManager.ins().checkObjUnserMouse() : null;
    if (under) this.click(under, false);
  }

  private doubleClick(): void {
    MouseManager.isMouseDown = false;
    TargetSelectManager.ins().checkCustomAttack(null, true);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK, [true]);
    this.walkToPointer();
  }

  private click(under: SceneUnit | null, isShift: boolean): void {
    const skills = NewSkillManager.ins();
    const targets = TargetSelectManager.ins();
    const actions = ActMyseflManager.ins();
    const hook = OnHookManager.ins();
    if (!under && hook.isAutoDoding) {
      skills.checkUseActSkill();
      targets.checkNpcUnserMouse();
      if (hook.isHolding) notices.tip(HOW_TO_END);
      return;
    }
    if (!under && MouseManager.isRightMouseDown && !isShift && !skills.activeSkill) {
      actions.executeAction(EnumPlayerAction.EXECUTE_MOVE_ONCE_MOUSE);
      return;
    }
    targets.checkCustomAttack(under, false);
    if (targets.mouseClickSceneUnit(under, isShift)) return;
    const { x, y } = BaseSceneManager.assets.getMouseLogicPos();
    if (isShift) {
      const skill = skills.getGeneralSingleSkill();
      actions.executeAction(EnumPlayerAction.EXECUTE_ACTION_ATTACK_NULL, 0, x, y, 0, skill);
      return;
    }
    if (BaseSceneManager.myPlayer.isChangeDirAtMyPos()) return;
    if (skills.checkUseActSkill({ x, y }) || skills.activeSkill) return;
    skills.continueSkill = 0;
    if (hook.isHolding) notices.tip(HOW_TO_END);
    this.walkToPointer();
  }

  private walkToPointer(): void {
    const { x, y } = BaseSceneManager.assets.getMouseLogicPos();
    ActMyseflManager.ins().executeAction(EnumPlayerAction.MOUSE_CLICK_TARGET_MOVE, GConst.curSceneId, x, y);
  }
}

/** The ground always is; whoever has fallen or left isn't meant any more. */
function isThere(object: SceneUnit | null): boolean {
  return !object || (object.onStage && !(object instanceof SceneFightAvatar && object.isDead()));
}
