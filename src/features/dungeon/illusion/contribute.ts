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

/** The button with the rules, beside the exit button. It is created when it is first needed. */
let rules: MultiTreasureDetailView | undefined;

/** The exit button on the maps of the illusion realm. */
function findWayOut(): WayOut | undefined {
  const stay = IllusionStay.ins();
  if (!stay.isInMultiTreasureMap()) return undefined;
  rules ??= makePart(UI_MultiTreasureDetailView, MultiTreasureDetailView);
  const leave = () => MultiTreasureService.ins().leave();
  return { endsAt: stay.endTime, more: rules, quit: () => stay.showExitConfirmAlert(leave) };
}

/** The player has entered the realm with a key from his bag. The bag closes, so that he sees the monsters. */
function closeBag(): void {
  if (!IllusionStay.ins().checkCurMapIsMultiTreasure()) return;
  WindowManager.ins().closeWindow(GConst.WINDOW_MODULE_BAG);
}

/** Registers the illusion realm: maps that an item opens for a limited time. */
export function contribute(): void {
  registries.windows.register(GConst.WINDOW_MULTI_TREASURE_NPC, MultiTreasureNpcWin);
  registries.services.add('illusion realm', () => MultiTreasureService.ins());
  sceneEntered.add(closeBag);
  waysOut.push(findWayOut);
}
