/*
 * Links the ring windows and cooldowns to the rest of the game. The main window is registered by
 * its module id and the pop-up by a name with a factory, while each buff update makes the suit
 * model update its cooldowns.
 */
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { EquipSuitModel } from '../../../model/equipment/EquipSuitModel';
import { SkillEvent } from '../../../model/skill/SkillEvent';
import { OtherTeJieEquip } from './OtherTeJieEquip';
import { TeJieEquipView } from './TeJieEquipView';

/** Registers the windows for special rings and pearls. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_TEJIE, TeJieEquipView);
  featurePopups.register('OtherTeJieEquip', () => new OtherTeJieEquip());
  Observer.ins().register(SkillEvent.BUFF_UPDATE, EquipSuitModel.ins(), EquipSuitModel.ins().updateCd);
}
