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

/** No ghost was ever asked for. */
const NO_GHOST = -10;
/** Row of the table that says how long the second ghost stays away. */
export const GHOST_PAUSE_ROW = 20;

type Sheet = (id: number, direction: Direction, state: StateInputType) => string | null;
type Sheets = Partial<Record<PartEnum, Sheet>>;

const urls = AvatarResUtil.ins();
const { BODY, WEAPON, SHIELD, HAT, SHADOW } = PartEnum;
const { getSceneClothForName } = AvatarResUtil.prototype;

const twice = (id: number) => `${getSceneClothForName(id)}/${getSceneClothForName(id)}`;
const moving = (id: number, direction: Direction, state: StateInputType) =>
  `${id}/${id}_${urls.getDrawnAction(direction, state)}`;
const dressed = (id: number, direction: Direction, state: StateInputType) =>
  `${getSceneClothForName(id)}/${urls.getClothFileNameInScene(id, state, direction)}`;
const worn =
  (sheet: Sheet): Sheet =>
  (id, direction, state) =>
    id > 0 ? sheet(id, direction, state) : null;
const pet = worn((id) => urls.getClothJsonUrl(twice(id), RenderType.pet));

/** Which sheet shows a part, by the way in which the figure is drawn. */
const SHEETS: Partial<Record<MovieUIType, Sheets>> = {
  [MovieUIType.PlayerUI]: {
    [BODY]: (id) => (id >= 0 ? urls.getClothJsonUrl(twice(id), RenderType.showPlayer) : null),
    [WEAPON]: worn((id) => urls.getWeaponJsonUrl(twice(id), RenderType.showWeapon)),
    [SHIELD]: worn((id) => urls.getShieldidJsonUrl(twice(id), RenderType.showShield)),
    [HAT]: worn((id) => urls.getHatidJsonUrl(twice(id), RenderType.showHat)),
  },
  [MovieUIType.MonsterUI]: {
    [BODY]: worn((...look) => urls.getClothJsonUrl(moving(...look), RenderType.monster)),
    [WEAPON]: worn((...look) => urls.getWeaponJsonUrl(moving(...look), RenderType.weapon)),
    [SHADOW]: worn((...look) => urls.getClothJsonUrl(moving(...look), RenderType.eff)),
  },
  [MovieUIType.PlayerScene]: {
    [BODY]: (...look) => urls.getClothJsonUrl(dressed(...look), RenderType.player),
    [WEAPON]: worn((...look) => urls.getWeaponJsonUrl(dressed(...look), RenderType.weapon)),
    [SHIELD]: worn((...look) => urls.getShieldidJsonUrl(dressed(...look), RenderType.shield)),
  },
  [MovieUIType.PetUI]: { [BODY]: pet, [WEAPON]: pet, [SHIELD]: pet, [HAT]: pet, [SHADOW]: pet },
};

/** The figure that windows show, and the mount under a player: it has looks and actions, but no place. */
export class UIAvatar extends DisplayNode {
  readonly parts = this.addChild(new AvatarParts());
  private mode = MovieUIType.PlayerUI;
  private clothId = 0;
  private weaponId = 0;
  private dragon: UIMovie | null = null;
  private ghost: UIMovie | null = null;
  private ghost2: UIMovie | null = null;
  private ghostId = NO_GHOST;
  private changeId = NO_GHOST;
  private onPass: (() => void) | null = null;
  /** How tall the figure shall be drawn; 0 as its sheet has it. */
  private fitted = 0;

  constructor() {
    super();
    SceneUnit.checkCreate?.(this);
    this.touchable = false;
    this.parts.isRepeat = true;
    this.parts.body.listen('complete', this, () => this.onPass?.());
    this.parts.body.listen('sheet', this, this.fit);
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

  /** An effect on top of the figure; below 0 for none. */
  setDragonId(id: number): void {
    if (id < 0) {
      this.dragon?.recycle();
      this.dragon = null;
      return;
    }
    this.dragon ??= this.addChild(PoolAnimation.createUIMovie());
    this.dragon.play(id, MovieUIType.SceneEff, true);
  }

  /** The figures of a soul card: one behind all, one that comes and goes. */
  setGhostId(ghost: number, change: number): void {
    if (ghost !== this.ghostId) this.showGhost(ghost);
    if (change !== this.changeId) this.showChange(change);
    this.ghostId = ghost;
    this.changeId = change;
  }

  /** Draws the figure that tall, whatever the size of its sheet: beasts come in all sizes. */
  fitTo(height: number): void {
    this.fitted = height;
    this.fit();
  }

  /** Plays an action and gives the request back; `onPass` hears the end of every pass. */
  handState(request: StateInput, onPass: (() => void) | null = null): void {
    this.playState(request, onPass);
    request.recycle();
  }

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
    this.ghostId = this.changeId = NO_GHOST;
    this.clothId = this.weaponId = 0;
    this.mode = MovieUIType.PlayerUI;
    this.onPass = null;
    this.fitted = 0;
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

  /** For figures that must not be used again. */
  dispose(): void {
    this.reset();
    this.removeSelf();
    this.destroy({ children: true });
  }

  private fit(): void {
    const { frame } = this.parts.body;
    const drawn = frame?.trim?.height ?? frame?.height ?? 0;
    if (this.fitted > 0 && drawn > 0) this.scale.set(this.fitted / drawn);
  }

  private showPart(part: PartEnum, id: number, direction: Direction, state: StateInputType): void {
    // A figure dressed as in the scene keeps what it held.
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
