import { registries } from '../../../core/registries';
import { featureUses } from '../../../ui/menus/itemUses';
import { HuanService } from './HuanService';
import { talisman } from './talisman';

/** Brings the summon slots. */
export function contribute(): void {
  registries.services.add('summon slots', () => HuanService.ins());
  registries.firstMap.add('summon slots', () => HuanService.ins().askForSlots());
  featureUses.push(talisman);
}
