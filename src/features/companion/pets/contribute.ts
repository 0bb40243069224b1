import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { PetModel } from '../../../model/companion/PetModel';
import { PetService } from './PetService';
import { PetView } from './PetView';

/** Brings pets and their window. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MODULE_HERO, PetView);
  const hasRed = () => PetModel.ins().updatePetRed1() || PetModel.ins().updatePetRed2();
  registries.icons.add(GConst.WINDOW_MODULE_HERO, { hasRed });
  registries.services.add(39, 'pets', () => PetService.ins());
  registries.enterGameScene.add(9, 'pets', () => {
    PetModel.ins().init();
    PetModel.ins().getPetCache();
  });
  registries.firstMap.add(2, 'pets', () => PetService.ins().initReq());
}
