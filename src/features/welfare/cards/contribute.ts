/*
 * Hands the card collection to the shared registries: four windows by id, one service and one icon
 * that uses the main window's id. Model and service are passed as functions, so this code asks for
 * neither instance while it registers.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { BagEvent } from '../../../model/item/events';
import { CardModel } from '../../../model/role/CardModel';
import { CardEvent } from './CardEvent';
import { CardMainView } from './CardMainView';
import { CardReplaceView } from './CardReplaceView';
import { CardService } from './CardService';
import { CardSubActView } from './CardSubActView';
import { ItemShowPopView } from './ItemShowPopView';

/** Registers the collection of cards. */
export function contribute(): void {
  const { windows, icons, services } = registries;
  windows.register(GConst.WINDOW_MODULE_CARD_MAIN, CardMainView);
  windows.register(GConst.WINDOW_MODULE_CARD_SUBACT, CardSubActView);
  windows.register(GConst.WINDOW_MODULE_CARD_REPLACE, CardReplaceView);
  windows.register(GConst.WINDOW_MODULE_ITEMSHOWPOPVIEW, ItemShowPopView);
  services.add('cards', () => CardService.ins());
  // Asks the model anew at each call, so the red dot follows the current cards and isn't fixed at
  // registration.
  const hasRed = () => CardModel.ins().getCardCanActivateBy();
  icons.add(
    GConst.WINDOW_MODULE_CARD_MAIN,
    { hasRed },
    CardEvent.CARD_DATA_CALLBACK,
    BagEvent.BAG_DATA_UPDATE,
  );
}
