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

/** Titles are placed when the head bar has taken its size. */
const TITLE_MS = 50;
const TITLE_GAP = 2;
const HALF_SEEN = 0.5;
/** Statues: they never fall. */
const FIRST_STATUE = 5460;
const LAST_STATUE = 5463;

/** What follows when an action's pass is over. */
export type ActionFuncs = Partial<Record<number, () => void>>;

/**
 * A figure on the map: it stands, walks from cell to cell, plays actions, falls, and carries its name
 * above it. Everybody else moves it; the own player has its own rules.
 */
export class SceneAvatar extends SceneUnit {
  private static ring: UIMovie | null = null;

  declare info: SceneBasePro | null;
  /** Life as the server tells it: 0 alive, 1 to 3 dead, 5 stunned; −1 while nobody is shown. */
  state = -1;
  isShowHpAndName = false;
  needHeadBar = true;

  readonly mainBody = this.addChild(new DisplayNode());
  readonly parts = this.mainBody.addChild(new AvatarParts());
  protected bar: HeadBar | null = null;
  protected imgTitle: ImageSprite | null = null;
  /** Pixels from the feet up to the top of the head, negative. */
  protected top = -110;
  protected readonly actionFunc: ActionFuncs = this.setActOverCall();
  protected actionCallback: (() => void) | null = null;
  protected current: StateInputType | null = null;
  private readonly barPlace = new FlatNode();
  private readonly walk = new Walk(this);
  private readonly skillEffects = SkillEffects.on(this);
  private shadow: ImageSprite | null = null;
  private readonly standIn = new StandIn(this.mainBody);
  // One for all bodies.
  private readonly onBody = () => this.showDefaultBody(false);

  constructor(type: AnimaType) {
    super(type);
    this.parts.body.listen('complete', this, this.playerOver);
  }

  /** The one ring that lies under the target. */
  static get lockEff(): UIMovie {
    SceneAvatar.ring ??= PoolAnimation.createUIMovie();
    return SceneAvatar.ring;
  }

  get headBar(): HeadBar | null {
    return this.bar;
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

  /** @returns false when the figure doesn't take the action, or does it already. */
  playAction(
    type = StateInputType.idle,
    direction: Direction | -1 = -1,
    repeat = true,
    callback: (() => void) | null = null,
    mustPlay = false,
  ): boolean {
    const { info, parts } = this;
    if (!info) return false;
    // Nobody sees it fall. One that lies already is shown as soon as it is there.
    if (type === StateInputType.dead && !mustPlay && !this.onStage) return false;
    const goesOn = repeat && info.actionValue === type && type !== StateInputType.attack;
    if (!mustPlay && goesOn && direction >= 0 && direction === info.dir) return false;
    const { actionValue: before } = info;
    info.dir = direction < 0 ? Math.max(info.dir, Direction.top) : direction;
    parts.isRepeat = repeat;
    if (before === StateInputType.walk || before === StateInputType.run) this.stopTween();
    this.actionCallback = callback;
    this.showAction(type);
    return true;
  }

  /** Shows how the figure does that; where it is on its way doesn't change. */
  protected showAction(type: StateInputType): void {
    if (!this.info) return;
    this.info.actionValue = type;
    this.setAvatar();
    this.setShadow();
    this.parts.playAtFirst();
  }

  /** Plays what is asked for and gives the request back; without one an idle figure goes on standing. */
  handState(request: StateInput | null = null): void {
    const isStanding = this.current === null || this.current === StateInputType.idle;
    if (request) this.playState(request);
    else if (isStanding) this.playState(StateInput.create());
  }

  playState(request: StateInput): void {
    const { type, dir, callback, mustPlay, stopEnd } = request;
    request.recycle();
    if (type === null || (type === StateInputType.stuck && this.current !== StateInputType.idle)) return;
    this.current = type;
    this.playAction(type, dir, EntityStates.getState(type).isRepeat, callback, mustPlay);
    if (stopEnd) this.parts.stopAtLast();
  }

  updateState(state: number): void {
    this.state = state;
    const { current } = this;
    const request = this.makeStateRequest(state);
    if (!request) return;
    const { type } = request;
    const isStanding = current === null || current === StateInputType.idle;
    const revives = current === StateInputType.dead && type === StateInputType.idle;
    if (isStanding || revives || type === StateInputType.dead || type === StateInputType.stuck)
      this.handState(request);
    else request.recycle();
  }

  getStateInput(): StateInputType | null {
    return this.current;
  }

  copyToStateInput(request: StateInput): void {
    request.dir = this.getDir();
    request.callback = this.actionCallback;
  }

  resetIdle(mustPlay = false): void {
    this.walk.stop();
    if (this.info) this.handState(StateInput.create(StateInputType.idle, this.getDir(), null, mustPlay));
  }

  /** Goes on with its action in another direction. */
  setDir(direction: Direction): void {
    const { info, parts, actionCallback } = this;
    if (info) this.playAction(info.actionValue, direction, parts.isRepeat, actionCallback);
  }

  getDir(): Direction | -1 {
    return this.info?.dir ?? -1;
  }

  /** Walks or runs to a cell nearby; consumes the record. */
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

  /** The own player stands anew, every frame of a move. */
  onUpdatePos(): void {}

  onMoveDone(): void {
    if (!this.info) return;
    this.checkAlpha();
    if (!this.isDead()) this.walk.end();
  }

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

  /** @returns whether there is a bar to write to. */
  updateHead(): boolean {
    const { info, bar } = this;
    if (!this.isShowHpAndName || !info || !bar) return false;
    bar.updateName(info.name);
    this.placeHeadBar(bar);
    return true;
  }

  setNameColor(colour: string): void {
    if (colour) this.bar?.setNameColor(colour);
  }

  updateTitle(): void {}

  updateTopPos(): void {
    TimerManager.once(TITLE_MS, this, this.onUpdateTopPos);
  }

  onUpdateTopPos(): void {
    const { imgTitle, bar } = this;
    if (!imgTitle) return;
    const top = this.isShowHpAndName && bar ? bar.y : this.getTopY();
    imgTitle.y = top - TITLE_GAP - imgTitle.height;
  }

  /** Loads the body for the action and direction of the record. */
  setAvatar(): void {
    if (!this.info) return;
    const url = AvatarResUtil.ins().getClothUrlByInfo(this.info);
    const isThere = !url || Loader.has(url);
    this.showDefaultBody(!isThere && this.parts.body.count === 0);
    this.parts.loadAtlasAvatar(url, PartEnum.BODY, this.info.dir, this.onBody);
  }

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

  /** A grey figure stands in for a body that takes its time. */
  showDefaultBody(on: boolean): void {
    if (on) this.standIn.show();
    else this.standIn.hide();
  }

  /** Half transparent behind buildings and trees. */
  checkAlpha(): void {
    this.alpha = ZelAstar.isAlpha(this.getCurPos()) ? HALF_SEEN : 1;
  }

  /** The cell under its feet now, while it may be on its way to another. */
  getCurPos(): Readonly<Cell> {
    return ZelMapUtil.toLogicByXY(this.x, this.y);
  }

  getTopY(): number {
    return this.top;
  }

  /** Where hits show. */
  getHitY(): number {
    return this.y + Math.floor(this.getTopY() / 2);
  }

  /** Only the body counts, as it is drawn. */
  override hitTestPoint(stageX: number, stageY: number): boolean {
    return this.parts.body.hitTestPoint(stageX, stageY);
  }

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

  /** Between the start of a step and the moment it stands again. */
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

  setBeLocked(_on: boolean): void {}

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

  /** A display setting has changed. */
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

  /** It runs while the figure is being built: it may name methods, but read no field. */
  protected setActOverCall(): ActionFuncs {
    return {};
  }

  /** Built once and kept. */
  protected createHeadBar(): HeadBar | null {
    return this.makeHeadBar(UI_nameStr.URL);
  }

  protected makeHeadBar(url: string): HeadBar | null {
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

  /** Loads the sheet of a layer in the figure's direction; without one the layer is off. */
  protected showPart(part: PartEnum, url: string | false | null): void {
    this.parts.setPartEnable(part, Boolean(url));
    if (url && this.info) this.parts.loadAtlasAvatar(url, part, this.info.dir);
  }

  /** The body has shown the last frame of a pass. */
  protected playerOver(): void {
    const run = this.actionCallback;
    this.actionCallback = null;
    run?.();
    if (this.info) this.actionFunc[this.info.actionValue]?.call(this);
  }

  /** What a life state looks like; nothing for one who lies dead already. */
  private makeStateRequest(state: number): StateInput | null {
    const isLying = state === 2 || state === 3;
    if (isLying && this.current === StateInputType.dead) return null;
    const request = StateInput.create();
    this.copyToStateInput(request);
    request.mustPlay = state === 0 || isLying;
    request.stopEnd = isLying || state === 5;
    if (state === 5) request.type = StateInputType.stuck;
    else if (this.isDead() && !this.isStatue()) request.type = StateInputType.dead;
    return request;
  }

  private isStatue(): boolean {
    const { resID = 0 } = this.info ?? {};
    return resID >= FIRST_STATUE && resID <= LAST_STATUE;
  }
}
