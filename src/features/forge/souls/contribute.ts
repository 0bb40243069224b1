import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { roleHooks } from '../../../model/role/roleHooks';
import { SoulRankService } from '../../../model/role/SoulRankService';
import { EquipSoulAlert } from './EquipSoulAlert';

/** Brings the souls into which full pages of equipment melt. */
export function contribute(): void {
  const model = RongHunModel.ins();
  featurePopups.register('EquipSoulAlert', () => new EquipSoulAlert());
  roleHooks.soulPage.add((soul) => model.addRongPage(soul));
  registries.firstMap.add('melted pages', () => SoulRankService.ins().askForPages());
}
