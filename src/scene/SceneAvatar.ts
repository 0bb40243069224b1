import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { TimerManager } from '../core/TimerManager';
import { DisplayNode, Tween } from '../engine';
import { UI_MonsterHPBar, UI_nameStr, UI_RoleHPBar } from '../gen/Common1';
import { Packages } from '../toolkit';
import { ZelAstar } from '../world/path/ZelAstar';
import { ZelMapUtil } from '../world/path/ZelMapUtil';
import { AvatarParts, PartEnum } from './AvatarParts';
import { AvatarResUtil } from './AvatarResUtil';
import type { HeadBar } from './HeadBars';
import { AnimaType, Direction, StateInputType } from './kinds';
import { type SceneBasePro, SceneCreaturePro, SceneNpcPro } from './records';

/** A step that follows within this time keeps the figure walking. */
const SETTLE_MS = 35;
const HEAD_HEIGHT = 110;
const HALF_SEEN = 0.5;

const HEAD_BARS: Partial<Record<AnimaType, string>> = {
  [AnimaType.Player]: UI_RoleHPBar.URL,
  [AnimaType.Monster]: UI_MonsterHPBar.URL,
};

/** A figure on the map: it stands, walks from cell to cell, falls, and carries its name above it. */
export class SceneAvatar<Info extends SceneBasePro = SceneBasePro> extends DisplayNode {
  readonly logicPos = { x: 0, y: 0 };
  readonly parts = this.addChild(new AvatarParts());
  readonly headBar: HeadBar | null;

  constructor(
    readonly info: Info,
    /** Pixels from the feet to the top of the head. */
    private readonly headHeight = HEAD_HEIGHT,
  ) {
    super();
    this.headBar = Packages.create(HEAD_BARS[info.type] ?? UI_nameStr.URL) as HeadBar | null;
    if (this.headBar) this.addChild(this.headBar);
    this.refresh();
  }

  get id(): number {
    return this.info.id;
  }

  get isDead(): boolean {
    return this.info.state > 0 && this.info.state < 4;
  }

  get isMoving(): boolean {
    return Tween.isRunning(this);
  }

  /** Shows what the record says now. */
  refresh(): void {
    const { info, headBar } = this;
    this.place(info.x, info.y);
    if (headBar) {
      headBar.updateName(info.name);
      if (info instanceof SceneCreaturePro) headBar.updateHp(info.hp, info.maxhp);
      headBar.position.set(-Math.floor(headBar.width / 2), -this.headHeight - headBar.height);
    }
    this.updateState(info.state);
  }

  updateState(state: number): void {
    const wasDead = this.isDead;
    this.info.state = state;
    if (!this.isDead) this.playAction(StateInputType.idle, -1, true, true);
    else if (!wasDead) this.playAction(StateInputType.dead, -1, false);
    else this.parts.stopAtLast();
  }

  /** Starts an action unless it already goes on in that direction; −1 keeps the direction. */
  playAction(type: StateInputType, direction: Direction | -1 = -1, repeat = true, mustPlay = false): void {
    const { info, parts } = this;
    const facing = direction < 0 ? Math.max(info.dir, Direction.top) : direction;
    if (!mustPlay && repeat && info.actionValue === type && info.dir === facing) return;
    info.dir = facing;
    info.actionValue = type;
    parts.isRepeat = repeat;
    parts.loadAtlasAvatar(AvatarResUtil.getClothUrlByInfo(info), PartEnum.BODY, facing);
    const armed = info instanceof SceneCreaturePro && info.type === AnimaType.Player && info.swordid > 0;
    parts.setPartEnable(PartEnum.WEAPON, armed);
    if (armed) parts.loadAtlasAvatar(AvatarResUtil.getWeaponJsonUrl(info), PartEnum.WEAPON, facing);
    parts.playAtFirst();
  }

  /** Puts the figure on a cell at once. */
  place(x: number, y: number): void {
    Tween.kill(this);
    this.stand(x, y);
    const foot = ZelMapUtil.toLocalByXY(x, y);
    this.position.set(foot.x, foot.y);
    this.checkAlpha();
    this.onUpdatePos();
  }

  /** Walks or runs to a cell nearby. */
  doMove(x: number, y: number, type: MoveType, done?: () => void): void {
    const { logicPos } = this;
    if (this.isDead || (logicPos.x === x && logicPos.y === y)) return;
    if (GConst.isBackStage) {
      this.place(x, y);
      done?.();
      return;
    }
    TimerManager.clear(this, this.settle);
    const action = type === MoveType.Walk ? StateInputType.walk : StateInputType.run;
    this.playAction(action, ZelMapUtil.getDirByXY(logicPos.x, logicPos.y, x, y));
    const { x: toX, y: toY } = ZelMapUtil.toLocalByXY(x, y);
    const time = this.moveTime(toX, toY, type);
    this.stand(x, y);
    Tween.to<DisplayNode>(this, { x: toX, y: toY }, time, {
      onUpdate: () => this.onUpdatePos(),
      onEnd: () => {
        this.checkAlpha();
        TimerManager.once(SETTLE_MS, this, this.settle);
        done?.();
      },
    });
  }

  /** Faces a cell without leaving its own. */
  turnTo(x: number, y: number): void {
    if (this.isMoving || (x === this.logicPos.x && y === this.logicPos.y)) return;
    this.playAction(StateInputType.idle, ZelMapUtil.getDirByXY(this.logicPos.x, this.logicPos.y, x, y));
  }

  /** Whether a place of the stage is on the figure as it is drawn. */
  isUnder(stageX: number, stageY: number): boolean {
    return this.parts.body.hitTestPoint(stageX, stageY);
  }

  dispose(): void {
    Tween.kill(this);
    TimerManager.clearAll(this);
    this.parts.reset();
    this.headBar?.dispose();
    this.removeSelf();
    this.destroy({ children: true });
  }

  protected onUpdatePos(): void {}

  protected stand(x: number, y: number): void {
    this.logicPos.x = this.info.x = x;
    this.logicPos.y = this.info.y = y;
  }

  private settle(): void {
    if (!this.isDead && !this.isMoving) this.playAction(StateInputType.idle);
  }

  private checkAlpha(): void {
    this.alpha = !(this.info instanceof SceneNpcPro) && ZelAstar.isAlpha(this.logicPos) ? HALF_SEEN : 1;
  }

  /** A step takes as long as its way on the screen is in cells; running halves it. */
  private moveTime(toX: number, toY: number, type: MoveType): number {
    const [pixels, isAcross] = ZelMapUtil.getDistanceDirByPos(this.x, this.y, toX, toY);
    const cell = isAcross ? ZelMapUtil.getGridWidth() : ZelMapUtil.getGridHeight();
    const speed = this.info instanceof SceneCreaturePro ? this.info.movespeed : GConst.TIME_MOVE_ONCE;
    return Math.floor(((type === MoveType.Run ? speed / 2 : speed) * pixels) / cell);
  }
}
