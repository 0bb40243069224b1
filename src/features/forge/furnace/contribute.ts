import { TransferJobEvent } from '../../../core/events/TransferJobEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { ComposeModel } from '../../../model/equipment/ComposeModel';
import { FurnaceService } from '../../../model/equipment/FurnaceService';
import { FurnaceInheritSelectView } from './FurnaceInheritSelectView';
import { FurnaceResolveSettingView } from './FurnaceResolveSettingView';
import { FurnaceView } from './FurnaceView';

/** Registers the furnace, in which the player makes items and takes them apart. */
export function contribute(): void {
  const { windows, icons, services, startGame, firstMap } = registries;
  windows.register(GConst.WINDOW_MODULE_SHENLU, FurnaceView);
  windows.register(GConst.WINDOW_MODULE_FURNACE_RESOLVE_SETTING, FurnaceResolveSettingView);
  windows.register(GConst.WINDOW_MODULE_FURNACE_INHERIT_SELECT, FurnaceInheritSelectView);
  icons.add(GConst.WINDOW_MODULE_SHENLU, { hasRed: () => ComposeModel.ins().hasFurnaceRed() });
  services.add('furnace', () => FurnaceService.ins());
  startGame.add('god equipment', () => FurnaceService.ins().askForGodPieces());
  startGame.add('furnace', () => {
    FurnaceService.ins().askForTakingApart();
    FurnaceService.ins().askForJewels();
  });
  // Each job has different recipes, so the client lists them again after a change of the job.
  const initRecipes = () => ComposeModel.ins().initComposeInfo();
  firstMap.add('recipes', initRecipes);
  Observer.ins().register(TransferJobEvent.TRANSFERJOB_SUCCESS, FurnaceView, initRecipes);
}
