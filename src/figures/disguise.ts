import { type SceneBasePro, SceneMonsterPro, ScenePlayerPro, SScenePetVO } from './records';

/** Look of the body of disguised players. */
export const specialClothId = 302_043;
/** Look of the weapon of disguised players. */
export const specialWeaponId = 312_043;
/** Name of disguised players and monsters. */
const specialName = '神秘人';
/** Start of the names of disguised pets. */
const specialPetName = '神秘';
/** The Chinese word that is cut out of the name of a disguised pet. */
const PET_WORD = '宝宝';

/**
 * Replaces everything in the data of a figure that would show who it is. Bosses and the own player's pets and
 * beasts aren't disguised.
 */
export function disguise(record: SceneBasePro): void {
  if (record instanceof ScenePlayerPro) {
    record.name = specialName;
    record.faction = '';
    record.clothtid = specialClothId;
    record.swordid = specialWeaponId;
    record.sex = 1;
    record.color = 0;
    record.shieldid = 0;
    record.group = 0;
    record.viplevel = 0;
    record.cardid = 0;
    record.dragonid = 0;
  } else if (record instanceof SScenePetVO) {
    if (record.isMine) return;
    record.name = specialPetName + record.name.replace(PET_WORD, '');
    record.swordid = 0;
    record.ChenghaoList = [];
  } else if (record instanceof SceneMonsterPro && !record.isBoss && !record.isMine) {
    record.name = specialName;
  }
}
