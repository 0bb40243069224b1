/*
 * Connects the pets to the game's registries under shared keys. Most entries are callbacks, so the
 * model and service are first fetched when a registry runs them; on entering the scene, `init`
 * runs before `getPetCache`.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { PetModel } from '../../../model/companion/PetModel';
import { PetService } from './PetService';
import { PetView } from './PetView';

/** Registers the window, the icon and the service of pets. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_HERO, PetView);
  const hasRed = () => PetModel.ins().updatePetRed1() || PetModel.ins().updatePetRed2();
  registries.icons.add(GConst.WINDOW_MODULE_HERO, { hasRed });
  registries.services.add('pets', () => PetService.ins());
  registries.enterGameScene.add('pets', () => {
    PetModel.ins().init();
    PetModel.ins().getPetCache();
  });
  registries.firstMap.add('pets', () => PetService.ins().initReq());
}
