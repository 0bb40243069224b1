import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { WindowManager } from '../../../core/windows/WindowManager';
import { UI_MultiTreasureDetailView } from '../../../gen/Main';
import { IllusionStay } from '../../../model/map/IllusionStay';
import { sceneEntered } from '../../../play/sceneWindows';
import { type WayOut, waysOut } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { MultiTreasureDetailView } from './MultiTreasureDetailView';
import { MultiTreasureNpcWin } from './MultiTreasureNpcWin';
import { MultiTreasureService } from './MultiTreasureService';

const service = () => MultiTreasureService.ins();

/** Brings the illusion realm: maps that open for a while to whoever has the key. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MULTI_TREASURE_NPC, MultiTreasureNpcWin);
  registries.services.add('illusion realm', service);

  // The key was used out of the bag; monsters wait behind it.
  sceneEntered.add(() => {
    if (IllusionStay.ins().checkCurMapIsMultiTreasure())
      WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
  });
  let rules: MultiTreasureDetailView | undefined;
  waysOut.push((): WayOut | undefined => {
    const stay = IllusionStay.ins();
    if (!stay.isInMultiTreasureMap()) return undefined;
    rules ??= makePart(UI_MultiTreasureDetailView, MultiTreasureDetailView);
    const leave = () => service().leave();
    return { endsAt: stay.endTime, more: rules, quit: () => stay.showExitConfirmAlert(leave) };
  });
}
