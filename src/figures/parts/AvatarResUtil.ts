import { BaseClass } from '../../core/BaseClass';
import {
  AnimaType,
  Direction,
  drawnDirection,
  EntityAction,
  RenderType,
  ResPathConst,
  StateInputType,
} from '../../core/kinds';
import { LoaderRes } from '../../core/LoaderRes';
import { ResUrl } from '../../core/ResUrl';
import type { SceneBasePro } from '../records/SceneBaseVO';

/**
 * The letter that stands for an action in the names of sprite sheets. All other actions have the letter of
 * standing.
 */
const ACTION_SIGNS: Partial<Record<number, string>> = {
  [StateInputType.walk]: EntityAction.WALK,
  [StateInputType.run]: EntityAction.RUN,
  [StateInputType.attack]: EntityAction.ATTACK,
  [StateInputType.magic]: EntityAction.CAST,
  [StateInputType.stuck]: EntityAction.STUCK,
  [StateInputType.dead]: EntityAction.DIE,
  [StateInputType.attackOver]: 'b',
};

/** The folders of sprite sheets of bodies and effects. All other kinds lie in the folder of the NPCs. */
const BODY_FOLDERS: Partial<Record<RenderType, string>> = {
  [RenderType.player]: ResPathConst.RES_ATLAS_BODY,
  [RenderType.shadow]: ResPathConst.RES_ATLAS_BODY,
  [RenderType.hero]: ResPathConst.RES_ATLAS_BODY,
  [RenderType.monster]: ResPathConst.RES_ATLAS_MONSTER,
  [RenderType.other]: ResPathConst.RES_ATLAS_EFFECT,
  [RenderType.eff]: ResPathConst.RES_ATLAS_EFFECT,
  [RenderType.showPlayer]: ResPathConst.RES_ATLAS_SHOWC,
  [RenderType.skill]: ResPathConst.RES_ATLAS_SKILL,
  [RenderType.pet]: ResPathConst.RES_ATKAS_A,
};

/** How the objects of each kind are drawn. */
const RENDER_TYPES: Partial<Record<AnimaType, RenderType>> = {
  [AnimaType.Effect]: RenderType.eff,
  [AnimaType.Collection]: RenderType.eff,
  [AnimaType.Skill]: RenderType.skill,
  [AnimaType.Port]: RenderType.port,
  [AnimaType.NPC]: RenderType.npc,
  [AnimaType.Monster]: RenderType.monster,
  [AnimaType.MagicMonster]: RenderType.monster,
  [AnimaType.Pet]: RenderType.monster,
  [AnimaType.Player]: RenderType.player,
  [AnimaType.SceneHero]: RenderType.hero,
};

/** Address of a sprite sheet. `key` is its name in the folder, without the file extension. */
const address = (folder: string, key: string) =>
  LoaderRes.getResVar(ResUrl.revertUrl(`${folder}${key}.json`));

/** Builds the names and addresses of the sprite sheets of figures and effects. */
export class AvatarResUtil extends BaseClass {
  getActionSign(state: number): string {
    return ACTION_SIGNS[state] ?? EntityAction.IDLE;
  }

  /**
   * Returns the direction whose picture is drawn. Directions to the left show the mirrored picture of the right side.
   */
  changeFiveDir(direction: Direction): Direction {
    return drawnDirection(direction);
  }

  getOpossiteDir(direction: Direction): Direction {
    return direction in Direction ? (direction + 4) % 8 : direction;
  }

  /** The end of a sprite sheet's name: the drawn direction and the letter of the action, for example `2w`. */
  getDrawnAction(direction: Direction, action: number): string {
    return `${this.changeFiveDir(direction)}${this.getActionSign(action)}`;
  }

  getSceneClothForName(cloth: number): string {
    return cloth > 0 ? `${cloth}` : '00000';
  }

  getClothFileNameInScene(cloth: number, state: number, direction: Direction): string {
    return `${this.getSceneClothForName(cloth)}_0_${this.getDrawnAction(direction, state)}`;
  }

  getWeaponResNameInScene(weapon: number, state: number, direction: Direction): string {
    return `${weapon}_0_${this.getDrawnAction(direction, state)}`;
  }

  getShieldResNameInScene(shield: number, state: number, direction: Direction): string {
    return `${shield}_0_${this.getDrawnAction(direction, state)}`;
  }

  getHatName(hat: number, direction: Direction): string {
    return `${hat}_0_${this.changeFiveDir(direction)}`;
  }

  getFileNameInSceneByClothIdAndDir(id: number, direction: Direction): string {
    return `${id}_${this.changeFiveDir(direction)}`;
  }

  getClothJsonUrl(key: string, kind: RenderType): string {
    return address(BODY_FOLDERS[kind] ?? ResPathConst.RES_ATLAS_NPC, key);
  }

  getWeaponJsonUrl(key: string, kind: RenderType): string {
    const isShow = kind === RenderType.showWeapon;
    return address(isShow ? ResPathConst.RES_ATLAS_SHOWW : ResPathConst.RES_ATLAS_WEAPON, key);
  }

  getShieldidJsonUrl(key: string, kind: RenderType): string {
    const isShow = kind === RenderType.showShield;
    return address(isShow ? ResPathConst.RES_ATLAS_SHOWS : ResPathConst.RES_ATLAS_SHIELD, key);
  }

  getHatidJsonUrl(key: string, kind: RenderType): string {
    const isShow = kind === RenderType.showHat;
    return address(isShow ? ResPathConst.RES_ATLAS_SHOWH : ResPathConst.RES_ATLAS_HAT, key);
  }

  /** Address of a ghost of a soul card, for the map or for windows. */
  getGhostJsonUrl(key: string | null, inScene = true): string | null {
    if (!key) return null;
    return address(inScene ? ResPathConst.RES_ATKAS_GHOST : ResPathConst.RES_ATKAS_GHOST_SHOW, key);
  }

  /** Address of a figure's own shadow; without a key, of the plain shadow that most figures have. */
  getOtherShadow(key?: string): string {
    if (key) return address(ResPathConst.RES_ATLAS_EFFECT, key);
    return LoaderRes.getResVar(ResUrl.revertUrl(`${ResPathConst.RES_ATLAS_EFFECT}0/0.png`));
  }

  /**
   * Address of the sheet that shows an object in its present action and direction; null for kinds without
   * sheets.
   */
  getClothUrlByInfo(record: SceneBasePro): string | null {
    const kind = RENDER_TYPES[record.type];
    if (kind === undefined) return null;
    const isClothed = kind === RenderType.player || kind === RenderType.hero;
    const folder = isClothed ? this.getSceneClothForName(record.look) : record.look;
    return this.getClothJsonUrl(`${folder}/${record.getClothFileName()}`, kind);
  }
}
