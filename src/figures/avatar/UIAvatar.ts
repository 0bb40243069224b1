import { ConfigData } from '../../core/ConfigData';
import { Direction, MovieUIType, RenderType, StateInputType } from '../../core/kinds';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { DisplayNode, Tween } from '../../engine';
import type { UIMovie } from '../movies/UIMovie';
import { PoolAnimation } from '../PoolAnimation';
import { AvatarParts, PART_DEPTH_BOTTOM, PartEnum } from '../parts/AvatarParts';
import { AvatarResUtil } from '../parts/AvatarResUtil';
import { SceneUnit } from '../SceneUnit';
import { EntityStates } from './EntityStates';
import type { StateInput } from './StateInput';

/** Value for a ghost that was never set. */
const NO_GHOST = -10;
/** Row of the table `CommonParams` with the milliseconds between two appearances of the second ghost. */
export const GHOST_PAUSE_ROW = 20;

/** Returns the address of the sprite sheet for a look; null when the look has none. */
type SheetUrl = (id: number, direction: Direction, state: StateInputType) => string | null;
type SheetUrls = Partial<Record<PartEnum, SheetUrl>>;

const urls = AvatarResUtil.ins();
const { BODY, WEAPON, SHIELD, HAT, SHADOW } = PartEnum;
const { getSceneClothForName } = AvatarResUtil.prototype;

/** A look with only one sheet, for example `2005/2005`. */
const singleSheet = (id: number) => `${getSceneClothForName(id)}/${getSceneClothForName(id)}`;
/** A monster with a sheet for each direction and action, for example `2005/2005_2w`. */
const monsterSheet = (id: number, direction: Direction, state: StateInputType) =>
  `${id}/${id}_${urls.getDrawnAction(direction, state)}`;
/** A player with a sheet for each direction and action, for example `302043/302043_0_2w`. */
const playerSheet = (id: number, direction: Direction, state: StateInputType) =>
  `${getSceneClothForName(id)}/${urls.getClothFileNameInScene(id, state, direction)}`;

/** Changes a function for addresses: a part whose look is 0 has no sprite sheet. */
const ifWorn =
  (url: SheetUrl): SheetUrl =>
  (id, direction, state) =>
    id > 0 ? url(id, direction, state) : null;
const petSheet = ifWorn((id) => urls.getClothJsonUrl(singleSheet(id), RenderType.pet));

/** The sprite sheet of each part, by the way in which the figure is drawn. */
const SHEETS: Partial<Record<MovieUIType, SheetUrls>> = {
  [MovieUIType.PlayerUI]: {
    [BODY]: (id) => (id >= 0 ? urls.getClothJsonUrl(singleSheet(id), RenderType.showPlayer) : null),
    [WEAPON]: ifWorn((id) => urls.getWeaponJsonUrl(singleSheet(id), RenderType.showWeapon)),
    [SHIELD]: ifWorn((id) => urls.getShieldidJsonUrl(singleSheet(id), RenderType.showShield)),
    [HAT]: ifWorn((id) => urls.getHatidJsonUrl(singleSheet(id), RenderType.showHat)),
  },
  [MovieUIType.MonsterUI]: {
    [BODY]: ifWorn((...look) => urls.getClothJsonUrl(monsterSheet(...look), RenderType.monster)),
    [WEAPON]: ifWorn((...look) => urls.getWeaponJsonUrl(monsterSheet(...look), RenderType.weapon)),
    [SHADOW]: ifWorn((...look) => urls.getClothJsonUrl(monsterSheet(...look), RenderType.eff)),
  },
  [MovieUIType.PlayerScene]: {
    [BODY]: (...look) => urls.getClothJsonUrl(playerSheet(...look), RenderType.player),
    [WEAPON]: ifWorn((...look) => urls.getWeaponJsonUrl(playerSheet(...look), RenderType.weapon)),
    [SHIELD]: ifWorn((...look) => urls.getShieldidJsonUrl(playerSheet(...look), RenderType.shield)),
  },
  [MovieUIType.PetUI]: {
    [BODY]: petSheet,
    [WEAPON]: petSheet,
    [SHIELD]: petSheet,
    [HAT]: petSheet,
    [SHADOW]: petSheet,
  },
};

/** A figure in a window, or the mount under a player. It can play actions, but doesn't stand on a cell. */
export class UIAvatar extends DisplayNode {
  readonly parts = this.addChild(new AvatarParts());
  /** The way in which the figure is drawn; a key of `SHEETS`. */
  private mode = MovieUIType.PlayerUI;
  private clothId = 0;
  private weaponId = 0;
  private dragon: UIMovie | null = null;
  /** The ghost that is always shown. */
  private ghost: UIMovie | null = null;
  /** The ghost that appears from time to time. */
  private ghost2: UIMovie | null = null;
  private ghostId = NO_GHOST;
  private changeId = NO_GHOST;
  /** Runs each time when the animation of the present action has ended. */
  private onPass: (() => void) | null = null;
  /** Height in pixels to which the figure is scaled; 0 for the size of its sheet. */
  private targetHeight = 0;

  constructor() {
    super();
    SceneUnit.checkCreate?.(this);
    this.touchable = false;
    this.parts.isRepeat = true;
    this.parts.body.listen('complete', this, () => this.onPass?.());
    this.parts.body.listen('sheet', this, this.updateScale);
  }

  setClothId(
    id: number,
    mode = MovieUIType.PlayerUI,
    direction = Direction.bottom,
    state = StateInputType.idle,
  ): void {
    this.clothId = id;
    this.mode = mode;
    this.showPart(BODY, id, direction, state);
  }

  setWeaponId(id: number, direction = Direction.bottom, state = StateInputType.idle): void {
    this.weaponId = id;
    this.showPart(WEAPON, id, direction, state);
  }

  setShieldId(id: number, direction = Direction.bottom, state = StateInputType.idle): void {
    this.showPart(SHIELD, id, direction, state);
  }

  setHatId(id: number, direction = Direction.bottom, state = StateInputType.idle): void {
    this.showPart(HAT, id, direction, state);
  }

  setShadowId(
    id: number,
    mode = MovieUIType.PlayerUI,
    direction = Direction.bottom,
    state = StateInputType.idle,
  ): void {
    this.mode = mode;
    this.showPart(SHADOW, id, direction, state);
  }

  /** Shows an effect on top of the figure. A negative id removes it. */
  setDragonId(id: number): void {
    if (id < 0) {
      this.dragon?.recycle();
      this.dragon = null;
      return;
    }
    this.dragon ??= this.addChild(PoolAnimation.createUIMovie());
    this.dragon.play(id, MovieUIType.SceneEff, true);
  }

  /**
   * Shows the two ghosts of a soul card behind the figure. The second one appears from time to time. 0
   * removes a ghost.
   */
  setGhostId(ghost: number, change: number): void {
    if (ghost !== this.ghostId) this.showGhost(ghost);
    if (change !== this.changeId) this.showChange(change);
    this.ghostId = ghost;
    this.changeId = change;
  }

  /** Scales the figure to a height in pixels. Monsters are drawn in very different sizes. */
  fitTo(height: number): void {
    this.targetHeight = height;
    this.updateScale();
  }

  /**
   * Plays an action, and gives the request back to the pool. `onPass` runs each time when the animation has
   * ended.
   */
  handState(request: StateInput, onPass: (() => void) | null = null): void {
    this.playState(request, onPass);
    request.recycle();
  }

  /** Like `handState`, but the request isn't given back to the pool. */
  playState({ type, dir }: StateInput, onPass: (() => void) | null = null): void {
    const state = type ?? StateInputType.idle;
    const direction = dir < 0 ? Direction.bottom : dir;
    this.parts.isRepeat = EntityStates.getState(state).isRepeat;
    this.onPass = onPass;
    this.showPart(BODY, this.clothId, direction as Direction, state);
    this.showPart(WEAPON, this.weaponId, direction as Direction, state);
    this.parts.playAtFirst();
  }

  play(): void {
    this.parts.play(this.parts.isRepeat);
  }

  stop(): void {
    this.parts.stop();
  }

  isPlaying(): boolean {
    return this.parts.body.playing;
  }

  reset(): void {
    Tween.kill(this);
    this.visible = true;
    this.alpha = 1;
    this.ghostId = NO_GHOST;
    this.changeId = NO_GHOST;
    this.clothId = 0;
    this.weaponId = 0;
    this.mode = MovieUIType.PlayerUI;
    this.onPass = null;
    this.targetHeight = 0;
    this.setDragonId(-1);
    this.showGhost(0);
    this.showChange(0);
  }

  recycle(): void {
    this.reset();
    this.parts.reset();
    this.parts.isRepeat = true;
    this.position.set(0, 0);
    this.scale.set(1);
    this.removeSelf();
    SceneUnit.recycleHandler?.(this);
  }

  /** Destroys the figure, so that it isn't used again. */
  dispose(): void {
    this.reset();
    this.removeSelf();
    this.destroy({ children: true });
  }

  private updateScale(): void {
    const { frame } = this.parts.body;
    const drawnHeight = frame?.trim?.height ?? frame?.height ?? 0;
    if (this.targetHeight > 0 && drawnHeight > 0) this.scale.set(this.targetHeight / drawnHeight);
  }

  private showPart(part: PartEnum, id: number, direction: Direction, state: StateInputType): void {
    // A figure that is drawn as on the map keeps its weapon and shield when their id is 0.
    if (this.mode === MovieUIType.PlayerScene && part !== BODY && id === 0) return;
    const url = SHEETS[this.mode]?.[part]?.(id, direction, state) ?? null;
    this.parts.setPartEnable(part, url !== null);
    this.parts.loadAtlasAvatar(url, part, direction);
    this.parts.sortPart(PART_DEPTH_BOTTOM);
  }

  private showGhost(id: number): void {
    if (id <= 0) {
      this.ghost?.recycle();
      this.ghost = null;
      return;
    }
    this.ghost ??= PoolAnimation.createUIMovie();
    this.ghost.playUrl(ResUrl.getShowgUI(id), true);
    this.addChildAt(this.ghost, 0);
  }

  /** Plays the second ghost once, and again after a pause. */
  private showChange(id: number): void {
    TimerManager.clear(this, this.showChange);
    if (id <= 0) {
      this.ghost2?.recycle();
      this.ghost2 = null;
      return;
    }
    this.ghost2 ??= PoolAnimation.createUIMovie();
    this.ghost2.playUrl(ResUrl.getShowgUI(id), false, () => {
      const pause = ConfigData.ins().CommonParams[GHOST_PAUSE_ROW]?.Params?.[0];
      if (pause) TimerManager.once(pause, this, this.showChange, [id]);
    });
    this.addChildAt(this.ghost2, this.ghost?.parent === this ? 1 : 0);
  }
}

declare module '../PoolAnimation' {
  interface Pooled {
    UIAvatar: UIAvatar;
  }
}

PoolAnimation.register('UIAvatar', UIAvatar);
