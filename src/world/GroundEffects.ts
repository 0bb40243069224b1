import { AssectFloorEnum } from '../core/enums';
import { AnimaType } from '../core/kinds';
import { ResUrl } from '../core/ResUrl';
import { PoolAnimation } from '../figures/PoolAnimation';
import { ImageSprite } from '../figures/parts/ImageSprite';
import { type SceneBasePro, SceneEffectPro } from '../figures/records';
import type { SceneUnit } from '../figures/SceneUnit';
import type { Cell } from '../grid/AStar';
import { SettingModel } from '../model/settings/SettingModel';
import { BaseSceneManager } from './BaseSceneManager';

/** Look of a fire wall. Players who have switched fire walls off see a picture in its place. */
const FIRE_WALL = 19_001;
/** Where the picture of a fire wall lies, in pixels from the middle of its cell. */
const PICTURE_X = -7;
const PICTURE_Y = -25;

/** Key of an effect: its look and its cell. A new effect replaces the one with the same key. */
const keyOf = ({ resID, x, y }: SceneBasePro) => `${resID}_${x}_${y}`;

/**
 * Shows the effects that lie on the ground. A new effect replaces one with the same look on the same cell.
 */
export class GroundEffects {
  /** The objects that show the effects, by `keyOf`. */
  private readonly shown = new Map<string, SceneUnit>();
  /** Records of all fire walls on the map, by id. */
  private readonly fireWalls = new Map<number, SceneBasePro>();

  /** `remove` takes the effect with an id off the map. */
  constructor(private readonly remove: (id: number) => void) {}

  show(record: SceneBasePro): void {
    record.dir = 0;
    const isFireWall = record.resID === FIRE_WALL;
    if (isFireWall) this.fireWalls.set(record.id, record);
    if (isFireWall && !SettingModel.ins().data.showFireWall) this.showPicture(record);
    else this.showMovie(record, isFireWall);
  }

  /** Shows all fire walls as burning effects, or as pictures. */
  showFireWalls(asEffects: boolean): void {
    for (const record of [...this.fireWalls.values()]) {
      const shown = this.shown.get(keyOf(record));
      const isEffect = !(shown?.children[0] instanceof ImageSprite);
      if (!shown || isEffect !== asEffects) this.show(record);
    }
  }

  removeFireWall(): void {
    for (const id of [...this.fireWalls.keys()]) this.remove(id);
  }

  /** Whether a fire wall stands on a cell. */
  isBurning({ x, y }: Readonly<Cell>): boolean {
    return [...this.fireWalls.values()].some((wall) => wall.x === x && wall.y === y);
  }

  /** Forgets an object that is taken off the map. */
  forget(object: SceneUnit): void {
    for (const [key, shown] of this.shown) {
      if (shown === object) this.shown.delete(key);
    }
    if (object.type === AnimaType.Effect) this.fireWalls.delete(object.id);
  }

  reset(): void {
    this.shown.clear();
    this.fireWalls.clear();
  }

  private showMovie(record: SceneBasePro, isFireWall: boolean): void {
    this.clearCell(record);
    const movie = PoolAnimation.createSceneMovie();
    movie.setInfo(recordForMovie(record));
    movie.show(record.id, record.x, record.y, record.resID ?? 0);
    this.add(record, movie, isFireWall ? AssectFloorEnum.Avatar : AssectFloorEnum.Bottom);
  }

  private showPicture(record: SceneBasePro): void {
    this.clearCell(record);
    const unit = PoolAnimation.createSceneUnit();
    unit.setInfo(record);
    unit.updatePos();
    unit.x += PICTURE_X;
    unit.y += PICTURE_Y;
    // A unit from the pool may still have the picture that it showed before.
    const picture = unit.children.find((child) => child instanceof ImageSprite) ?? new ImageSprite();
    unit.addChild(picture).load(ResUrl.getSceneImgUrl(FIRE_WALL));
    this.add(record, unit, AssectFloorEnum.Avatar);
  }

  private add(record: SceneBasePro, object: SceneUnit, floor: AssectFloorEnum): void {
    this.shown.set(keyOf(record), object);
    BaseSceneManager.assets.addObj(object, true, floor);
  }

  /**
   * Removes the effect with the same look from the cell of `record`, if it is still there: it may have been
   * removed already, and its object may be in use for another effect.
   */
  private clearCell(record: SceneBasePro): void {
    const { assets } = BaseSceneManager;
    const old = this.shown.get(keyOf(record));
    this.shown.delete(keyOf(record));
    const isStillThere = old !== undefined && assets.getObj(old.id, AnimaType.Effect) === old;
    if (!isStillThere) return;
    if (old.id !== record.id) this.fireWalls.delete(old.id);
    assets.removeObj(old.id, AnimaType.Effect);
  }
}

/**
 * Returns the data for an effect on the ground. Effects clear their data when they go back to the pool, so
 * data that is still needed is copied.
 */
function recordForMovie(record: SceneBasePro): SceneBasePro {
  if (record instanceof SceneEffectPro) return record;
  const copy = new SceneEffectPro(record.type);
  copy.copyBasePro(record);
  copy.resID = record.resID;
  copy.name = record.name;
  return copy;
}
