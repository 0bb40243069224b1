import { type SceneBasePro, SceneMonsterPro, ScenePlayerPro, SScenePetVO } from './records';

/** What everybody looks like where nobody is to be known. */
export const specialClothId = 302_043;
export const specialWeaponId = 312_043;
const specialName = '神秘人';
const specialPetName = '神秘';
const PET_WORD = '宝宝';

/** Takes from a record what would tell who it is. */
export function disguise(record: SceneBasePro): void {
  if (record instanceof ScenePlayerPro) {
    Object.assign(record, {
      name: specialName,
      faction: '',
      clothtid: specialClothId,
      swordid: specialWeaponId,
      sex: 1,
      color: 0,
      shieldid: 0,
      group: 0,
      viplevel: 0,
      cardid: 0,
      dragonid: 0,
    });
  } else if (record instanceof SScenePetVO) {
    if (record.isMine) return;
    record.name = specialPetName + record.name.replace(PET_WORD, '');
    record.swordid = 0;
    record.ChenghaoList = [];
  } else if (record instanceof SceneMonsterPro && !record.isBoss && !record.isMine) {
    record.name = specialName;
  }
}
