import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { Clock } from '../engine';
import type { ScenePlayerPro } from '../scene/records';
import { SceneAvatar } from '../scene/SceneAvatar';
import { ClientMovieManager } from './ClientMovieManager';
import { type MoveList, PathUtil } from './path/PathUtil';
import { SceneObjEvent } from './SceneObjEvent';
import { SceneService } from './SceneService';

/** An answer that takes longer is lost; the next wish to walk doesn't wait for it. */
const ANSWER_MS = 2000;

/** The own player's figure and its ways: one step at a time, each told to the server first. */
export class OwnPlayer extends SceneAvatar<ScenePlayerPro> {
  private readonly planner = new PathUtil((scene) => ClientMovieManager.ins().getSceneTransit(scene));
  private way: MoveList = { paths: [], types: [] };
  private arrived: (() => void) | null = null;
  private stepSent = 0;

  constructor(
    info: ScenePlayerPro,
    private readonly follow: (x: number, y: number) => void,
  ) {
    super(info);
  }

  /** Walks to within a distance of a cell; a newer call takes over after the step that is under way. */
  walkTo(x: number, y: number, distance = 0, arrived?: () => void): void {
    const way = this.planner.autoFindPath(this.logicPos, { x, y }, distance, MoveType.Run, !this.isDead);
    this.way = way ?? { paths: [], types: [] };
    this.arrived = arrived ?? null;
    this.nextStep();
  }

  stopWalking(): void {
    this.way = { paths: [], types: [] };
    this.arrived = null;
    this.stepSent = 0;
  }

  /** The server's answer to a step, or its word on where the player stands. */
  onAnswer(x: number, y: number, type: number): void {
    this.stepSent = 0;
    if (type > MoveType.Run) this.force(x, y);
    else if (x !== this.logicPos.x || y !== this.logicPos.y) this.doMove(x, y, type, () => this.nextStep());
    else this.nextStep();
  }

  force(x: number, y: number): void {
    this.stopWalking();
    this.place(x, y);
    this.updateState(this.info.state);
  }

  protected override stand(x: number, y: number): void {
    super.stand(x, y);
    GConst.curSceneX = x;
    GConst.curSceneY = y;
    Observer.ins().notify(SceneObjEvent.MAINPLAYER_UPDATE_POS);
  }

  protected override onUpdatePos(): void {
    // The first placing happens while the figure is being built.
    this.follow?.(this.x, this.y);
  }

  private nextStep(): void {
    if (this.isMoving || (this.stepSent > 0 && Clock.now - this.stepSent < ANSWER_MS)) return;
    const cell = this.way.paths.shift();
    const type = this.way.types.shift();
    if (!cell || !type) {
      const run = this.arrived;
      this.arrived = null;
      run?.();
      return;
    }
    this.stepSent = Clock.now;
    SceneService.ins().sendMove(cell.x, cell.y, type);
    this.doMove(cell.x, cell.y, type, () => this.onStepped());
  }

  private onStepped(): void {
    const port = ClientMovieManager.ins().getPortAt(this.logicPos.x, this.logicPos.y);
    if (port) {
      this.stopWalking();
      SceneService.ins().clickPort(port.id);
    } else {
      this.nextStep();
    }
  }
}
