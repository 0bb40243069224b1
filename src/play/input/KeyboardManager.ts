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
/** The first that is held wins. */
const WALK_KEYS = new Map([
  [65, Direction.left],
  [87, Direction.top],
  [68, Direction.right],
  [83, Direction.bottom],
]);
const FIRST_PAD_KEY = 97;
const LAST_PAD_KEY = 101;
const PAD_TO_DIGIT = 48;
/** The slot of the job's own attack has no key. */
const NO_KEY = 99_999;
const NO_KEY_NAME = '100';

/** The keys that are held, and the walk they lead. */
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
    Stage.root.listen<KeyInfo>('keydown', this, this.onDown);
    Stage.root.listen<KeyInfo>('keyup', this, this.onUp);
    Stage.root.listen('up', this, () => this.held.delete(SHIFT));
    // Keys that are let go elsewhere are never heard of again.
    for (const type of ['blur', 'typing']) Stage.root.listen(type, this, this.letGo);
  }

  isShiftDown(): boolean {
    return this.held.has(SHIFT);
  }

  keyIsDown(code: number): boolean {
    return this.held.has(code);
  }

  /** The own player has died: what is held now must not lead it when it lives again. */
  doDead(): void {
    this.letGo();
  }

  /** Takes the next step that the keys ask for. @returns whether one of them is held. */
  checkMoveContinue(): boolean {
    ActExecuter.ins().steer();
    return this.isSteering;
  }

  /** A walking key is held. */
  get isSteering(): boolean {
    return this.direction !== undefined;
  }

  /** @returns whether the keys lead anywhere: against a wall they don't. */
  goOn(): boolean {
    const { direction } = this;
    return direction !== undefined && ActExecuter.ins().stepToward(direction);
  }

  private get direction(): Direction | undefined {
    return [...WALK_KEYS].find(([code]) => this.held.has(code))?.[1];
  }

  private letGo(): void {
    this.held.clear();
  }

  private onDown(info: KeyInfo): void {
    const { keyCode } = info;
    // Shortcuts of the browser: some never tell that their keys were let go.
    if (info.meta || TextBridge.active || BaseSceneManager.myPlayer.isDead()) return;
    if (keyCode === TAB) {
      info.preventDefault();
      return;
    }
    const isPad = keyCode >= FIRST_PAD_KEY && keyCode <= LAST_PAD_KEY;
    const code = isPad ? keyCode - PAD_TO_DIGIT : keyCode;
    if (this.held.has(code)) return;
    this.held.add(code);
    if (code === SHIFT) Observer.ins().notify(operationEvents.PRESS_SHIFT);
    // Where another one leads, it has to wait.
    const leads = WALK_KEYS.has(code) && WALK_KEYS.get(code) === this.direction;
    if (leads && this.slots.getQuickKeyByKeyCode(code)) this.checkMoveContinue();
  }

  private onUp(info: KeyInfo): void {
    const { keyCode } = info;
    const isPad = keyCode >= FIRST_PAD_KEY && keyCode <= LAST_PAD_KEY;
    this.held.delete(isPad ? keyCode - PAD_TO_DIGIT : keyCode);
    if (keyCode !== TAB || TextBridge.active || BaseSceneManager.myPlayer.isDead()) return;
    info.preventDefault();
    TargetSelectManager.ins().autoChangeTarget();
  }
}
