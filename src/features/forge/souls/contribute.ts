/*
 * Connects soul fusion to the game's events: an alert opens the pop-up for a soul, the role hook
 * passes a fused page to the model, and a first-map task asks the server for the pages.
 */
import { GameEvent } from '../../../core/events/GameEvent';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { RongHunModel } from '../../../model/equipment/RongHunModel';
import { roleHooks } from '../../../model/role/roleHooks';
import { SoulRankService } from '../../../model/role/SoulRankService';
import { EquipSoulAlert } from './EquipSoulAlert';

/** Registers the pop-up in which the player fuses a page of equipment into a soul. */
export function contribute(): void {
  const model = RongHunModel.ins();
  let popup: EquipSoulAlert | undefined;
  Observer.ins().register(GameEvent.SHOW_SOUL_ALERT, model, (soul) => {
    // Built at the first alert and then used again for other souls.
    popup ??= new EquipSoulAlert();
    popup.open(soul);
  });
  roleHooks.soulPage.add((soul) => model.addRongPage(soul));
  registries.firstMap.add('melted pages', () => SoulRankService.ins().askForPages());
}
