import { registries } from '../../../core/registries';
import { featureUses } from '../../../ui/menus/itemUses';
import { HuanService } from './HuanService';
import { talisman } from './talisman';

/** Registers the service of the summon slots, and the use of talismans. */
export function contribute(): void {
  registries.services.add('summon slots', () => HuanService.ins());
  registries.firstMap.add('summon slots', () => HuanService.ins().askForSlots());
  featureUses.push(talisman);
}
