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

/** A wall of fire: those who don't want to see so many of them see a picture instead. */
const FIRE_WALL = 19_001;
const PICTURE_X = -7;
const PICTURE_Y = -25;

const keyOf = ({ resID, x, y }: SceneBasePro) => `${resID}_${x}_${y}`;

/** Effects that lie on the ground: one of each look on a cell. */
export class GroundEffects {
  /** What shows now, by look and cell. */
  private readonly shown = new Map<string, SceneUnit>();
  private readonly fireWalls = new Map<number, SceneBasePro>();

  constructor(private readonly remove: (id: number) => void) {}

  show(record: SceneBasePro): void {
    record.dir = 0;
    const isFireWall = record.resID === FIRE_WALL;
    if (isFireWall) this.fireWalls.set(record.id, record);
    if (isFireWall && !SettingModel.ins().data.showFireWall) this.showPicture(record);
    else this.showMovie(record, isFireWall);
  }

  /** The player wants them to burn, or not. */
  showFireWalls(burning: boolean): void {
    for (const record of [...this.fireWalls.values()]) {
      const shown = this.shown.get(keyOf(record));
      const burns = shown !== undefined && !(shown.children[0] instanceof ImageSprite);
      if (shown && burns === burning) continue;
      this.show(record);
    }
  }

  removeFireWall(): void {
    for (const id of [...this.fireWalls.keys()]) this.remove(id);
  }

  isBurning({ x, y }: Readonly<Cell>): boolean {
    return [...this.fireWalls.values()].some((wall) => wall.x === x && wall.y === y);
  }

  /** Somebody takes an object off the map. */
  forget(object: SceneUnit): void {
    for (const [key, shown] of this.shown) if (shown === object) this.shown.delete(key);
    if (object.type === AnimaType.Effect) this.fireWalls.delete(object.id);
  }

  reset(): void {
    this.shown.clear();
    this.fireWalls.clear();
  }

  private showMovie(record: SceneBasePro, isFireWall: boolean): void {
    this.clearCell(record);
    const movie = PoolAnimation.createSceneMovie();
    movie.setInfo(ownRecord(record));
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
    // Units from the pool bring the picture along.
    const picture = unit.children.find((child) => child instanceof ImageSprite) ?? new ImageSprite();
    unit.addChild(picture).load(ResUrl.getSceneImgUrl(FIRE_WALL));
    this.add(record, unit, AssectFloorEnum.Avatar);
  }

  private add(record: SceneBasePro, object: SceneUnit, floor: AssectFloorEnum): void {
    this.shown.set(keyOf(record), object);
    BaseSceneManager.assets.addObj(object, true, floor);
  }

  /** The registry may have taken it away already, and the pool given it to somebody else. */
  private clearCell(record: SceneBasePro): void {
    const { assets } = BaseSceneManager;
    const old = this.shown.get(keyOf(record));
    this.shown.delete(keyOf(record));
    if (!old || assets.getObj(old.id, AnimaType.Effect) !== old) return;
    if (old.id !== record.id) this.fireWalls.delete(old.id);
    assets.removeObj(old.id, AnimaType.Effect);
  }
}

/** A movie clears its record when it goes back to the pool; the one that is kept must stay. */
function ownRecord(record: SceneBasePro): SceneBasePro {
  if (record instanceof SceneEffectPro) return record;
  const copy = new SceneEffectPro(record.type);
  copy.copyBasePro(record);
  copy.resID = record.resID;
  copy.name = record.name;
  return copy;
}
