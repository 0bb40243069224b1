import { BaseClass } from '../../core/BaseClass';
import { ConfigData } from '../../core/ConfigData';
import { operationEvents } from '../../core/events/operationEvents';
import { Direction } from '../../core/kinds';
import { Observer } from '../../core/Observer';
import { type KeyInfo, Stage, TextBridge } from '../../engine';
import { QuickSlots } from '../../model/skill/QuickSlots';
import { SkillModel } from '../../model/skill/SkillModel';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ActExecuter } from '../actions/ActExecuter';
import { TargetSelectManager } from '../target/TargetSelectManager';

const TAB = 9;
const SHIFT = 16;
/** The walking keys A, W, D and S. If the player holds several, the first of the list counts. */
const WALK_KEYS = new Map([
  [65, Direction.left],
  [87, Direction.top],
  [68, Direction.right],
  [83, Direction.bottom],
]);
/** Keys 1 to 5 of the number pad. */
const FIRST_PAD_KEY = 97;
const LAST_PAD_KEY = 101;
/** Difference between the code of a key of the number pad and that of the same digit above the letters. */
const PAD_TO_DIGIT = 48;
/** Key code and name of the slot for the job's plain attack, which no key uses. */
const NO_KEY = 99_999;
const NO_KEY_NAME = '100';

/** Knows which keys are held, and lets the player walk with them. */
export class KeyboardManager extends BaseClass {
  private readonly held = new Set<number>();
  private readonly slots = QuickSlots.ins();

  init(): void {
    for (const row of Object.values(ConfigData.ins().KeyCode)) this.slots.add(row);
    this.slots.add({
      index: SkillModel.ins().defauIndex,
      keyCode: NO_KEY,
      key: NO_KEY_NAME,
      data: '',
      tips: '',
    });
    this.slots.isInitCfg = true;
    SkillModel.ins().learned.initZhuanCfg();
    Stage.root.listen('keydown', this, this.onDown);
    Stage.root.listen('keyup', this, this.onUp);
    Stage.root.listen('up', this, () => this.held.delete(SHIFT));
    // While the page has no focus or the player types, it isn't told which keys are released.
    for (const type of ['blur', 'typing'] as const) Stage.root.listen(type, this, this.releaseAll);
  }

  isShiftDown(): boolean {
    return this.held.has(SHIFT);
  }

  keyIsDown(code: number): boolean {
    return this.held.has(code);
  }

  /** Forgets all keys when the own player dies. Keys that he holds now must not move him after his revival. */
  doDead(): void {
    this.releaseAll();
  }

  /** Takes the next step that the player steers. Returns whether a walking key is held. */
  checkMoveContinue(): boolean {
    ActExecuter.ins().steer();
    return this.isSteering;
  }

  /** Whether a walking key is held. */
  get isSteering(): boolean {
    return this.direction !== undefined;
  }

  /** Takes a step in the direction of the keys. Returns false if the player can't go there now. */
  step(): boolean {
    const { direction } = this;
    return direction !== undefined && ActExecuter.ins().stepToward(direction);
  }

  private get direction(): Direction | undefined {
    return [...WALK_KEYS].find(([code]) => this.held.has(code))?.[1];
  }

  private releaseAll(): void {
    this.held.clear();
  }

  private onDown(info: KeyInfo): void {
    const { keyCode } = info;
    // For some shortcuts of the browser, the page isn't told when their keys are released.
    if (info.meta || TextBridge.active || BaseSceneManager.myPlayer.isDead()) return;
    if (keyCode === TAB) {
      info.preventDefault();
      return;
    }
    const code = toDigitKey(keyCode);
    if (this.held.has(code)) return;
    this.held.add(code);
    if (code === SHIFT) Observer.ins().notify(operationEvents.PRESS_SHIFT);
    // Another walking key that is held may come first.
    const setsDirection = WALK_KEYS.has(code) && WALK_KEYS.get(code) === this.direction;
    if (setsDirection && this.slots.getQuickKeyByKeyCode(code)) this.checkMoveContinue();
  }

  private onUp(info: KeyInfo): void {
    const { keyCode } = info;
    this.held.delete(toDigitKey(keyCode));
    if (keyCode !== TAB || TextBridge.active || BaseSceneManager.myPlayer.isDead()) return;
    info.preventDefault();
    TargetSelectManager.ins().autoChangeTarget();
  }
}

/** A digit of the number pad counts as the same digit above the letters. */
function toDigitKey(keyCode: number): number {
  const isPad = keyCode >= FIRST_PAD_KEY && keyCode <= LAST_PAD_KEY;
  return isPad ? keyCode - PAD_TO_DIGIT : keyCode;
}
