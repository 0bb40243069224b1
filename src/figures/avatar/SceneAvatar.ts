import { ColorConst } from '../../core/ColorConst';
import { AnimaType, Direction, StateInputType } from '../../core/kinds';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, FlatNode, Loader, Tween } from '../../engine';
import { UI_nameStr } from '../../gen/Common1';
import type { Cell } from '../../grid/AStar';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { Packages } from '../../toolkit';
import type { HeadBar } from '../bars/HeadBar';
import type { SkillEffMovie } from '../movies/SkillEffMovie';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarParts, PartEnum } from '../parts/AvatarParts';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { ImageSprite } from '../parts/ImageSprite';
import { type SceneBasePro, SceneCreaturePro } from '../records';
import { SceneUnit } from '../SceneUnit';
import { EntityStates } from './EntityStates';
import type { ExeActionInfo } from './ExeActionInfo';
import { SkillEffects } from './SkillEffects';
import { StandIn } from './StandIn';
import { StateInput } from './StateInput';
import { Walk } from './Walk';

/** Delay before the title is placed. The head bar has its final size by then. */
const TITLE_MS = 50;
/** Pixels between the title and the head bar. */
const TITLE_GAP = 2;
/** Opacity of a figure behind a building. */
const HALF_SEEN = 0.5;
/** The looks from this one to `LAST_STATUE` are statues. A statue doesn't fall down when it dies. */
const FIRST_STATUE = 5460;
const LAST_STATUE = 5463;
/** The state of a figure that is stunned by a hit. */
const STUNNED = 5;

/** What a figure does when the animation of an action has ended, by the `StateInputType` of the action. */
export type ActionFuncs = Partial<Record<number, () => void>>;

/**
 * Base of all figures on the map: players, monsters, companions, pets and NPCs. It plays their actions, moves them from
 * cell to cell, and shows the name above the head. The own player's class replaces some of this by rules of its own.
 */
export class SceneAvatar extends SceneUnit {
  private static ring: UIMovie | null = null;

  declare info: SceneBasePro | null;
  /** State of the figure: 0 alive, 1 to 3 dead, 5 stunned; −1 while the figure is in the pool. */
  state = -1;
  /** Whether the head bar is shown. */
  isShowHpAndName = false;
  needHeadBar = true;

  readonly mainBody = this.addChild(new DisplayNode());
  readonly parts = this.mainBody.addChild(new AvatarParts());
  protected bar: HeadBar | null = null;
  protected imgTitle: ImageSprite | null = null;
  /** Upper end of the head, in pixels from the feet; a negative number. */
  protected top = -110;
  protected readonly actionFunc: ActionFuncs = this.setActOverCall();
  /** Runs when the animation of the present action has ended for the first time. */
  protected actionCallback: (() => void) | null = null;
  /** The action that was requested last; null before the first request. */
  protected current: StateInputType | null = null;
  private readonly barPlace = new FlatNode();
  private readonly walk = new Walk(this);
  private readonly skillEffects = SkillEffects.on(this);
  private shadow: ImageSprite | null = null;
  private readonly standIn = new StandIn(this.mainBody);
  /** Runs when a body has loaded. It is stored in order not to create a function for every action. */
  private readonly onBodyLoaded = () => this.onBodyShown();

  constructor(type: AnimaType) {
    super(type);
    this.parts.body.listen('complete', this, this.playerOver);
  }

  /** The ring under the own player's target. There is only one. */
  static get lockEff(): UIMovie {
    SceneAvatar.ring ??= PoolAnimation.createUIMovie();
    return SceneAvatar.ring;
  }

  get headBar(): HeadBar | null {
    return this.bar;
  }

  override get isStranger(): boolean {
    return this.info instanceof SceneCreaturePro && !this.info.isMine;
  }

  override setInfo(record: SceneBasePro): void {
    super.setInfo(record);
    this.updateHead();
    this.updatePos();
    this.checkAlpha();
    this.updateTitle();
    this.updateTopPos();
    this.updateState(record.state);
  }

  /**
   * Plays an action. With the direction −1 the figure doesn't turn. `callback` runs at the end of the animation.
   * `mustPlay` starts the action again even if it is already going on. Returns false when nothing has started.
   */
  playAction(
    type = StateInputType.idle,
    direction: Direction | -1 = -1,
    repeat = true,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): boolean {
    const { info, parts } = this;
    if (!info) return false;
    // A figure outside the screen doesn't need to fall. `mustPlay` is set for one that already lies on the ground.
    if (type === StateInputType.dead && !mustPlay && !this.onStage) return false;
    const isGoingOn = repeat && info.actionValue === type && type !== StateInputType.attack;
    if (!mustPlay && isGoingOn && direction >= 0 && direction === info.dir) return false;
    const before = info.actionValue;
    info.dir = direction < 0 ? Math.max(info.dir, Direction.top) : direction;
    parts.isRepeat = repeat;
    if (before === StateInputType.walk || before === StateInputType.run) this.stopTween();
    this.actionCallback = callback;
    this.showAction(type);
    return true;
  }

  /** Shows another action without stopping the figure's move to a cell. */
  protected showAction(type: StateInputType): void {
    if (!this.info) return;
    this.info.actionValue = type;
    this.setAvatar();
    this.setShadow();
    this.parts.playAtFirst();
  }

  /**
   * Plays the requested action, and gives the request back to the pool. Without a request, a standing figure
   * plays the standing animation.
   */
  handState(request: StateInput | null = null): void {
    const isStanding = this.current === null || this.current === StateInputType.idle;
    if (request) this.playState(request);
    else if (isStanding) this.playState(StateInput.create());
  }

  playState(request: StateInput): void {
    const { type, dir, callback, mustPlay, stopEnd } = request;
    request.recycle();
    // Only a standing figure is stunned by a hit.
    if (type === null || (type === StateInputType.stuck && this.current !== StateInputType.idle)) return;
    this.current = type;
    this.playAction(type, dir, EntityStates.getState(type).isRepeat, callback, mustPlay);
    if (stopEnd) this.parts.stopAtLast();
  }

  /** The server says whether the figure lives: 0 alive, 1 to 3 dead, 5 stunned. */
  updateState(state: number): void {
    this.state = state;
    const { current } = this;
    const request = this.createStateRequest(state);
    if (!request) return;
    const { type } = request;
    const isStanding = current === null || current === StateInputType.idle;
    const isRevived = current === StateInputType.dead && type === StateInputType.idle;
    const mustInterrupt = type === StateInputType.dead || type === StateInputType.stuck;
    if (isStanding || isRevived || mustInterrupt) this.handState(request);
    else request.recycle();
  }

  getStateInput(): StateInputType | null {
    return this.current;
  }

  /** Makes a request keep the direction and the callback of the present action. */
  copyToStateInput(request: StateInput): void {
    request.dir = this.getDir();
    request.callback = this.actionCallback;
  }

  /** Ends a move where the figure is, and lets it stand. */
  resetIdle(mustPlay = false): void {
    this.walk.stop();
    if (this.info) this.handState(StateInput.create(StateInputType.idle, this.getDir(), null, mustPlay));
  }

  /** Turns the figure. Its action continues. */
  setDir(direction: Direction): void {
    const { info, parts, actionCallback } = this;
    if (info) this.playAction(info.actionValue, direction, parts.isRepeat, actionCallback);
  }

  getDir(): Direction | -1 {
    return this.info?.dir ?? -1;
  }

  /** Walks or runs to a cell one or two cells away. Gives `move` back to the pool. */
  doMove(move: ExeActionInfo | null): void {
    if (!move) return;
    if (this.info && !this.isDead()) this.walk.start(move);
    move.recyle();
  }

  /** Milliseconds that a move takes. */
  getMoveSpeed(move: ExeActionInfo): number {
    return this.walk.getTime(move);
  }

  stopTween(): void {
    Tween.kill(this);
  }

  /** Runs in every frame of a move, but only for the own player. */
  onUpdatePos(): void {}

  /** The figure has arrived on its cell: lets it stand still a moment later. */
  onMoveDone(): void {
    if (!this.info) return;
    this.checkAlpha();
    if (!this.isDead()) this.walk.end();
  }

  /** Shows or hides the head bar. */
  showHpAndName(show = true): void {
    if (this.isShowHpAndName === show) return;
    this.isShowHpAndName = show;
    if (!show) {
      this.bar?.removeSelf();
      return;
    }
    this.bar ??= this.createHeadBar();
    if (!this.bar) return;
    this.addChild(this.barPlace).content.addChild(this.bar);
    this.setNameColor(ColorConst.WHITE);
    this.updateHead();
  }

  /** Writes the name into the head bar. Returns false when no bar is shown. */
  updateHead(): boolean {
    const { info, bar } = this;
    if (!this.isShowHpAndName || !info || !bar) return false;
    bar.updateName(info.name);
    this.placeHeadBar(bar);
    return true;
  }

  /** Colours the name. An empty colour changes nothing. */
  setNameColor(colour: string): void {
    if (colour) this.bar?.setNameColor(colour);
  }

  updateTitle(): void {}

  /** Places everything above the head a moment later. */
  updateTopPos(): void {
    TimerManager.once(TITLE_MS, this, this.onUpdateTopPos);
  }

  onUpdateTopPos(): void {
    const { imgTitle, bar } = this;
    if (!imgTitle) return;
    const top = this.isShowHpAndName && bar ? bar.y : this.getTopY();
    imgTitle.y = top - TITLE_GAP - imgTitle.height;
  }

  /** Shows the body in the action and direction that its data names. */
  setAvatar(): void {
    if (!this.info) return;
    const url = AvatarResUtil.ins().getClothUrlByInfo(this.info);
    const isLoading = url !== null && !Loader.has(url);
    const hasNoBody = this.parts.body.count === 0;
    this.showDefaultBody(isLoading && hasNoBody);
    this.parts.loadAtlasAvatar(url, PartEnum.BODY, this.info.dir, this.onBodyLoaded);
  }

  /** The body's next sprite sheet has loaded, and begins to play. */
  protected onBodyShown(): void {
    this.showDefaultBody(false);
  }

  /** Changes the look of the body. */
  changeCloth(cloth: number): void {
    if (!(this.info instanceof SceneCreaturePro)) return;
    this.info.clothtid = cloth;
    this.setAvatar();
  }

  setShadow(): void {
    this.setShadowUrl(AvatarResUtil.ins().getOtherShadow());
  }

  setShadowUrl(path: string): void {
    this.shadow ??= new ImageSprite();
    if (this.children[0] !== this.shadow) this.addChildAt(this.shadow, 0);
    if (this.shadow.name === path) return;
    this.shadow.name = path;
    this.shadow.load(path, (image) => image.pivot.set(image.width / 2, image.height / 2));
  }

  /** Shows a grey figure in place of the body, or hides it. */
  showDefaultBody(on: boolean): void {
    if (on) this.standIn.show();
    else this.standIn.hide();
  }

  /** Makes the figure half transparent if it stands behind a building or tree. */
  checkAlpha(): void {
    this.alpha = ZelAstar.isAlpha(this.getCurPos()) ? HALF_SEEN : 1;
  }

  /** The cell on which the figure is drawn now. `logicPos` is the cell where its present move ends. */
  getCurPos(): Readonly<Cell> {
    return ZelMapUtil.toLogicByXY(this.x, this.y);
  }

  getTopY(): number {
    return this.top;
  }

  /** Height on the map at which the numbers of hits appear, in pixels: the middle of the figure. */
  getHitY(): number {
    return this.y + Math.floor(this.getTopY() / 2);
  }

  /** Only the drawn pixels of the body can be clicked. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    return this.parts.body.hitTestPoint(stageX, stageY);
  }

  /** Whether the figure is neither dead nor stunned. */
  canMove(): boolean {
    return this.state === 0;
  }

  isDead(): boolean {
    return this.state > 0 && this.state < 4;
  }

  isMe(): boolean {
    return false;
  }

  isMonster(): boolean {
    return this.type === AnimaType.Monster;
  }

  isSlow(): boolean {
    return false;
  }

  /** Whether the figure is moving, or has just arrived and may go on with the next step. */
  isMoving(): boolean {
    return this.walk.isMoving;
  }

  override isPlaying(): boolean {
    return this.parts.body.playing;
  }

  play(): void {
    this.parts.play();
  }

  stop(): void {
    this.parts.stop();
  }

  /** The figure becomes the own player's target, or is no longer his target. */
  setBeLocked(_on: boolean): void {}

  /** Shows the effect of a skill on the figure, in front of it or behind it. */
  addSkillEff(effect: SkillEffMovie, atBack = false): void {
    this.skillEffects.add(effect);
    if (atBack) this.addChildAt(effect, 0);
    else this.addChild(effect);
  }

  filterReapeatSkill(effect: SkillEffMovie): void {
    this.skillEffects.filterReapeatSkill(effect);
  }

  removeSkilEff(effect: SkillEffMovie): void {
    this.skillEffects.remove(effect);
  }

  onRemoveSkillRecorde(effect: SkillEffMovie): void {
    this.skillEffects.forget(effect);
  }

  /** Called when the player has changed a setting that decides which other figures are shown. */
  onSettingOne(_key: string, _value: unknown): void {}

  override mouseOut(): void {
    this.parts.filters = [];
  }

  override reset(): void {
    this.skillEffects.clear();
    super.reset();
    this.needHeadBar = true;
    this.state = -1;
  }

  override recycle(): void {
    this.walk.stop();
    TimerManager.clearAll(this);
    this.info = null;
    this.parts.reset();
    this.standIn.hide();
    this.actionCallback = null;
    this.current = null;
    this.setBeLocked(false);
    this.bar?.clear();
    this.mainBody.visible = true;
    super.recycle();
  }

  /**
   * Returns what follows after each action. This runs in the constructor: it may refer to methods, but must
   * not read fields.
   */
  protected setActOverCall(): ActionFuncs {
    return {};
  }

  /** Creates the head bar. The figure keeps it in the pool. */
  protected createHeadBar(): HeadBar | null {
    return this.createBar(UI_nameStr.URL);
  }

  protected createBar(url: string): HeadBar | null {
    const bar = Packages.create(url) as HeadBar | null;
    if (!bar) return null;
    bar.touchable = false;
    bar.x = Math.floor(-bar.width / 2);
    this.placeHeadBar(bar);
    return bar;
  }

  protected placeHeadBar(bar: HeadBar): void {
    bar.y = this.getTopY() - bar.height;
  }

  /** Shows a layer of the figure, for example its weapon. Without an address, the layer is hidden. */
  protected showPart(part: PartEnum, url: string | false | null): void {
    this.parts.setPartEnable(part, Boolean(url));
    if (url && this.info) this.parts.loadAtlasAvatar(url, part, this.info.dir);
  }

  /**
   * The animation of the present action has ended: runs the callback of the action, and what follows such an action.
   */
  protected playerOver(): void {
    const { actionCallback } = this;
    this.actionCallback = null;
    actionCallback?.();
    if (this.info) this.actionFunc[this.info.actionValue]?.call(this);
  }

  /** The request for the action that shows a state; null when the figure already lies dead. */
  private createStateRequest(state: number): StateInput | null {
    const isLying = state === 2 || state === 3;
    if (isLying && this.current === StateInputType.dead) return null;
    const request = StateInput.create();
    this.copyToStateInput(request);
    request.mustPlay = state === 0 || isLying;
    request.stopEnd = isLying || state === STUNNED;
    if (state === STUNNED) request.type = StateInputType.stuck;
    else if (this.isDead() && !this.isStatue()) request.type = StateInputType.dead;
    return request;
  }

  private isStatue(): boolean {
    const resID = this.info?.resID ?? 0;
    return resID >= FIRST_STATUE && resID <= LAST_STATUE;
  }
}
