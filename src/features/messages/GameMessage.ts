import { SceneStep } from '../../core/enums';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { GameTextLink } from '../../core/texts/GameTextLink';
import { LayerManager } from '../../core/windows/LayerManager';
import { WindowManager } from '../../core/windows/WindowManager';
import { Stage } from '../../engine';
import { UI_EquipListAlert, UI_flyText } from '../../gen/Main';
import { BroadcastSchedule } from './BroadcastSchedule';
import { FlyLayer } from './FlyLayer';
import type { FlyTextView } from './FlyTextView';
import type { EquipListAlert } from './gains/EquipListAlert';
import { GainTips } from './gains/GainTips';
import { LeftTipLine } from './LeftTipLine';
import { MarqueeBar } from './MarqueeBar';
import { MessageTips } from './MessageTips';
import { MiddleStack } from './MiddleStack';
import { TimedStack } from './TimedStack';

/** The places on the screen where messages can appear. The server uses the same numbers. */
export const MessageType = {
  lowerLeft: 0,
  /** The message appears in a window that the player must close. */
  dialog: 1,
  middle: 10,
  centre: 14,
  upperMiddle: 20,
} as const;

/** Shows short messages, and pictures that fly, above all windows. They disappear by themselves. */
export class GameMessage extends FlyLayer {
  private static instance: GameMessage | null = null;
  /** Shows a text in a window that the player must close. `MsgTipManager` sets this function. */
  static showDialog: (text: string) => void = () => {};

  /** If the screen has a notch (a gap for the camera), wide windows are narrower by this number of pixels. */
  readonly offsetW = 88;

  readonly marquee = new MarqueeBar();
  readonly centerMidd = new TimedStack<FlyTextView>({
    limit: 3,
    onShow: (view) => view.m_t0.play(),
    onRemove: (view) => view.dispose(),
  });
  readonly middUpper = new TimedStack<MessageTips>({ limit: 3, base: -27, onRemove: MessageTips.recover });
  readonly middLower = new MiddleStack();
  readonly rightLower = new TimedStack<LeftTipLine>({
    limit: 5,
    entryY: 10,
    onRemove: (line) => this.rightPool.push(line),
  });
  readonly gains = new GainTips();
  private readonly rightPool: LeftTipLine[] = [];
  private equipList: EquipListAlert | null = null;
  private readonly broadcasts = new BroadcastSchedule(this.marquee);

  /** For each place on the screen (`MessageType`), the function that shows a message there. */
  private readonly shows: Record<number, (text: string) => void> = {
    [MessageType.lowerLeft]: (text) => this.showLowerLeft(text),
    [MessageType.dialog]: (text) => GameMessage.showDialog(text),
    [MessageType.middle]: (text) => this.middLower.push(GameTextLink.itemReplace(text)),
    [MessageType.centre]: (text) => this.showCentre(text),
    [MessageType.upperMiddle]: (text) => this.showUpper(text),
  };

  static ins(): GameMessage {
    GameMessage.instance ??= new GameMessage();
    return GameMessage.instance;
  }

  constructor() {
    super();
    this.touchable = false;
    this.addChild(this.marquee, this.centerMidd, this.middUpper, this.middLower, this.rightLower);
    LayerManager.LAYER_NOTIFY.addChild(this);
    Stage.root.listen('resize', this, this.onResize);
    Observer.ins().register(GameEvent.INPUT_GAME_OK, this, this.fristInputMap);
    Observer.ins().register(operationEvents.SHOWMESSAGE, this, this.showMessage);
    this.onResize();
  }

  /** Whether the screen has a notch, which is a gap for the camera. */
  get isAdaptive(): boolean {
    return GConst.hasNotch;
  }

  /** By how many pixels wide windows must be narrower on this screen, because of its notch; 0 without a notch. */
  get notchWidth(): number {
    return this.isAdaptive ? this.offsetW : 0;
  }

  /**
   * Shows a text. `type` is its place on the screen, see `MessageType`. Does nothing before the player has entered
   * the game.
   */
  showMessage(type: number, text: string): void {
    if (GConst.sceneStep < SceneStep.Game || !text) return;
    this.shows[type]?.(GameTextLink.convertNotice(text));
  }

  /**
   * Shows a text that moves along the top of the screen. Texts are shown one after the other; with `toFront`, this
   * one is the next.
   */
  showMIddle(text: string, toFront = false): void {
    if (GConst.sceneStep >= SceneStep.Game)
      this.marquee.showMarquee(GameTextLink.convertNotice(text), toFront);
  }

  /** If `flag` is 0, starts to repeat a text of the broadcast table; otherwise stops it. */
  showSpeMIddle(entry: number, flag: number): void {
    this.broadcasts.addSpecialMsg(entry, flag);
  }

  /**
   * Called when the player has put on a piece of equipment. Shows all his equipment for a moment. `slot` is the place
   * of the new piece.
   */
  showEquipAlert(slot: number): void {
    this.equipList ??= UI_EquipListAlert.createInstance();
    const { equipList } = this;
    if (!equipList) return;
    const isFresh = !equipList.parent;
    // Add it to the main window. There it is below all other windows.
    if (isFresh) WindowManager.ins().getView(GConst.WINDOW_MODULE_MAIN)?.addChild(equipList);
    equipList.showEquipAlert(slot, isFresh);
  }

  removeEquipAlert(): void {
    this.equipList?.removeSelf();
  }

  /** Called when the player has entered his first map. */
  fristInputMap(): void {
    // Until now, there was no map. From now on, these messages are above the map and below the windows.
    LayerManager.LAYER_MAP.addChild(this.gains, this.rightLower);
    this.broadcasts.checkSpacialMsg();
  }

  onResize(): void {
    const { width, height } = Stage;
    this.marquee.onResize();
    this.centerMidd.position.set(Math.trunc(width / 2), Math.trunc(0.15 * height));
    const middleY = Math.trunc(0.35 * height);
    this.middUpper.y = middleY;
    this.middLower.y = middleY;
    this.rightLower.position.set(5, height - 20);
    this.gains.onResize();
    GConst.GOLD_POS.x = width / 2;
    GConst.GOLD_POS.y = height / 2;
  }

  private showLowerLeft(text: string): void {
    const line = this.rightPool.pop() ?? new LeftTipLine();
    line.setStrTm(GameTextLink.itemReplace(`<font size='12' color='#00ff00'>${text}</font>`));
    this.rightLower.push(line);
  }

  private showUpper(text: string): void {
    const tip = MessageTips.getPools();
    if (!tip) return;
    tip.update(GameTextLink.itemReplace(text));
    this.middUpper.push(tip);
  }

  private showCentre(text: string): void {
    const view = UI_flyText.createInstance();
    if (!view) return;
    view.setText(GameTextLink.itemReplace(`<font size='18' color='#ddccaa'>${text}</font>`));
    this.centerMidd.push(view);
  }
}
