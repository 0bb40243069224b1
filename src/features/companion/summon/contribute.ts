import { GameEvent } from '../../../core/events/GameEvent';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { featureUses } from '../../../ui/menus/itemUses';
import { HuanService } from './HuanService';
import { talisman } from './talisman';

/** Brings the summon slots; what is in them is asked for as soon as the player is on a map. */
export function contribute(): void {
  registries.services.add(41, 'summon slots', () => {
    const service = HuanService.ins();
    Observer.ins().register(GameEvent.INPUT_GAME_OK, service, service.reqCMD2650);
  });
  featureUses.push(talisman);
}
