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

/** Milliseconds after which a press on the map counts as held. */
const TIMEMOUSEDOWNHOLD = 100;
/**
 * Milliseconds after which a press counts as held if its click has started an action. It is longer than most clicks
 * last, so that a click doesn't become a step.
 */
const LONGEST_CLICK_MS = 400;
/** Pixels that the two presses of a double click may be apart. */
const DOUBLE_CLICK_DISTANCE = 10;
/** Milliseconds that the two presses of a double click may be apart. */
const TIME_CLICK_GAP = 250;
/** Milliseconds after a move of the pointer before the object under it is marked. Earlier moves are skipped. */
const HOVER_MS = 20;
const RIGHT_BUTTON = 2;
const HOW_TO_END = '连续点2次取消挂机';

/** Handles the pointer on the map: clicks, double clicks, and a button that is held to steer. */
export class MouseManager extends BaseClass {
  /** Whether the left button is held on the map. */
  private isLeftDown = false;
  /** Whether a button or finger is held on the map. It stays true when the player comes to another map. */
  private isHeld = false;
  /** The mouse button that is held on the map. */
  private button = 0;
  /** Id of the finger that is held on the map. Other fingers may click meanwhile. */
  private finger = 0;
  /** The object that the last press has hit; null for the ground. */
  private clicked: SceneUnit | null = null;
  /** Where on the stage the last press was. */
  private readonly place = { x: 0, y: 0 };

  constructor() {
    super();
    const { root } = Stage;
    root.listen('down', this, (info) => {
      if (info.button === 0) this.onLeftDown(info);
      else if (info.button === RIGHT_BUTTON) this.onRightDown(info);
    });
    root.listen('up', this, ({ button, finger }) => {
      if (button === this.button && finger === this.finger) this.release();
    });
    root.listen('blur', this, this.release);
    ActMyseflManager.mapReady.add(() => {
      if (this.isHeld) MouseManager.isMouseDown = true;
    });
    root.listen('move', this, ({ finger, stageX, stageY }) => {
      if (finger === this.finger) {
        lead.pressPlace.x = stageX;
        lead.pressPlace.y = stageY;
      }
      TimerManager.once(HOVER_MS, this, this.onHover);
    });
  }

  /** Whether a button is pressed on the map. */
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

  /** Ends the present press, because the player comes to another map. */
  reset(): void {
    MouseManager.isMouseDown = false;
    lead.isRightMouseDown = false;
    this.isLeftDown = false;
    lead.pressedAt = 0;
  }

  /** A press has become a held one: the player steers with it. */
  private static onHeld(): void {
    lead.isMouseDownHold = true;
    // A player who is moving takes the next step when the present one ends.
    if (!ActExecuter.ins().isMoving()) ActExecuter.ins().steer();
  }

  /** Handles a press of the left button. A press on a window isn't meant for the map. */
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

  private release(): void {
    this.isLeftDown = false;
    this.isHeld = false;
    MouseManager.isMouseDown = false;
    lead.isRightMouseDown = false;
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
    this.button = button;
    this.finger = finger;
    this.isHeld = true;
    Observer.ins().notify(operationEvents.MOUSE_DOWN_ALL);
    if (!BaseSceneManager.isWorking) return;
    const isShift = KeyboardManager.ins().isShiftDown();
    const isDouble = Clock.now - lead.pressedAt <= TIME_CLICK_GAP && !skills.activeSkill;
    MouseManager.isMouseDown = true;
    lead.pressedAt = Clock.now;
    const { clicked, place } = this;
    const isSamePlace = Math.hypot(stageX - place.x, stageY - place.y) <= DOUBLE_CLICK_DISTANCE;
    place.x = stageX;
    place.y = stageY;
    Object.assign(lead.pressPlace, place);
    // The map and its figures move under the pointer. Both presses of a double click are meant for the object that
    // the first one has hit.
    const repeatsClick = isDouble && isSamePlace && canStillClick(clicked);
    const under = repeatsClick ? clicked : TargetSelectManager.ins().checkObjUnserMouse();
    this.clicked = under;
    if (isDouble && !under) {
      this.doubleClick();
      return;
    }
    // A double click on an object ends an automatic fight. Otherwise it does the same as a single one.
    if (isDouble && lead.type !== null) lead.stop.run();
    if (under || button !== RIGHT_BUTTON)
      TimerManager.once(LONGEST_CLICK_MS, MouseManager, MouseManager.onHeld);
    this.click(under, isShift);
  }

  /** While a finger is held on the map, another one can click objects, but not the ground. */
  private pressBeside(): void {
    Observer.ins().notify(operationEvents.MOUSE_DOWN_ALL);
    const under = BaseSceneManager.isWorking ? TargetSelectManager.ins().checkObjUnserMouse() : null;
    if (under) this.click(under, false);
  }

  /** A double click on the ground ends every automatic action, and the player walks there. */
  private doubleClick(): void {
    MouseManager.isMouseDown = false;
    TargetSelectManager.ins().checkCustomAttack(null, true);
    Observer.ins().notify(MyselfEvent.DOUBLE_CLICK, [true]);
    this.walkToPointer();
  }

  /** Handles a click on an object, or on the ground if `under` is null. */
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

/**
 * Whether an object can still be clicked. The ground (null) always can; dead figures and objects that have left
 * can't.
 */
function canStillClick(object: SceneUnit | null): boolean {
  if (!object) return true;
  const isDead = object instanceof SceneFightAvatar && object.isDead();
  return object.onStage && !isDead;
}
