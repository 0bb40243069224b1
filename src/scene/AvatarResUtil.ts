/*
 * Builds the addresses of the sheets from which figures are drawn. The kind of record picks the
 * folder, while its look, direction and action pick the file. Body and weapon share one naming
 * scheme, which keeps both layers on the same view and action.
 */
import { LoaderRes } from '../core/LoaderRes';
import { ResUrl } from '../core/ResUrl';
import { AnimaType, Direction, ResPathConst, StateInputType } from './kinds';
import { type SceneBasePro, SceneCreaturePro } from './records';

/**
 * States without a letter here, idle among them, fall back to 's'.
 */
const ACTION_SIGNS: Partial<Record<number, string>> = {
  [StateInputType.walk]: 'w',
  [StateInputType.run]: 'r',
  [StateInputType.attack]: 'a',
  [StateInputType.magic]: 'c',
  [StateInputType.stuck]: 'h',
  [StateInputType.dead]: 'd',
  [StateInputType.attackOver]: 'b',
};

const address = (folder: string, key: string) =>
  LoaderRes.getResVar(ResUrl.revertUrl(`${folder}${key}.json`));

/** Where the sheets of figures lie. */
export const AvatarResUtil = {
  getActionSign: (state: number) => ACTION_SIGNS[state] ?? 's',

  /** Only five directions are drawn; those on the left are the mirrored right. */
  changeFiveDir: (direction: Direction) => (direction > Direction.bottom ? 8 - direction : direction),

  // Sword 7, facing 6 and walking, gives 7/7_0_2w.json in the weapon folder, as direction 6 is
  // drawn as 8 − 6 = 2.
  getWeaponJsonUrl({ swordid, dir, actionValue }: SceneCreaturePro): string {
    return address(ResPathConst.RES_ATLAS_WEAPON, `${swordid}/${layerName(swordid, dir, actionValue)}`);
  },

  getClothUrlByInfo(record: SceneBasePro): string {
    const { type, resID, dir, actionValue } = record;
    // These have one sheet for all directions and actions.
    if (type === AnimaType.NPC || type === AnimaType.Port)
      return address(ResPathConst.RES_ATLAS_NPC, `${resID}/${resID}`);
    // Only creatures carry clothtid, so other records must leave here.
    if (!(record instanceof SceneCreaturePro))
      return address(ResPathConst.RES_ATLAS_EFFECT, `${resID}/${resID}`);
    const { clothtid } = record;
    if (type === AnimaType.Monster) {
      const drawn = AvatarResUtil.changeFiveDir(dir);
      // Monster files lack the _0_ of the other layers: 31 running in direction 6 is 31_2r.
      const file = `${clothtid}_${drawn}${AvatarResUtil.getActionSign(actionValue)}`;
      return address(ResPathConst.RES_ATLAS_MONSTER, `${clothtid}/${file}`);
    }
    // A player without clothes still needs a body to draw.
    const cloth = clothtid > 0 ? `${clothtid}` : '00000';
    return address(ResPathConst.RES_ATLAS_BODY, `${cloth}/${layerName(cloth, dir, actionValue)}`);
  },
};

function layerName(id: string | number, direction: Direction, action: number): string {
  return `${id}_0_${AvatarResUtil.changeFiveDir(direction)}${AvatarResUtil.getActionSign(action)}`;
}
