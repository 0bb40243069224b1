/*
 * Connects the bag to the rest of the client through registries and hooks, so that other code can
 * open its window and pop-ups without importing them. `contribute` has to run before the
 * registries do, because it mostly stores callbacks for later. The item hooks tie putting on a
 * piece to the flight of its icon, and recycling to the pop-up with the rewards.
 */
import { GConst } from '../../core/GConst';
import type { ItemCfgRow } from '../../core/ResUrl';
import { registries } from '../../core/registries';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import { UI_BagFullTips } from '../../gen/Main';
import { itemHooks } from '../../model/item/itemHooks';
import { Packages } from '../../toolkit';
import { TipManager } from '../../ui/tips/TipManager';
import { BagView } from './BagView';
import { BagFullTips } from './dialogs/BagFullTips';
import { BoxChooseAlert } from './dialogs/BoxChooseAlert';
import { ChangeNameAlert } from './dialogs/ChangeNameAlert';
import { ItemUseAlert } from './dialogs/ItemUseAlert';
import { RecoverRewardAlert } from './dialogs/RecoverRewardAlert';
import { TurnNoAlert } from './dialogs/TurnNoAlert';
import { equipFlights } from './equipFlights';

/** Registers the bag's window, the pop-ups for items, and the flights of equipment. */
export function contribute(): void {
  // In the `wearing` hook, a slot above 0 announces a flight to that slot, while 0 or less lets
  // the flight land.
  const { windows, services, interfaceReady } = registries;
  windows.register(GConst.WINDOW_MODULE_BAG, BagView);
  services.add('tips', () => TipManager.ins());
  interfaceReady.add('bag notice', () => Packages.bind(UI_BagFullTips.URL, BagFullTips));
  addPopups();
  itemHooks.wearing.add((slot) => (slot > 0 ? equipFlights.expect(slot) : equipFlights.land()));
  itemHooks.worn.add(openSlot);
  itemHooks.recycled.add((rewards) =>
    featurePopups.open('RecoverRewardAlert', (alert) => alert.upRecReward(rewards)),
  );
}

/**
 * Registers factories, so no pop-up is built here. `BagFullTips` goes through `createInstance`,
 * which yields the class with the behaviour only after `contribute`'s interface callback has bound
 * it to the URL.
 */
function addPopups(): void {
  featurePopups.register('ItemUseAlert', () => new ItemUseAlert());
  featurePopups.register('BoxChooseAlert', () => new BoxChooseAlert());
  featurePopups.register('ChangeNameAlert', () => new ChangeNameAlert());
  featurePopups.register('TurnNoAlert', () => new TurnNoAlert());
  featurePopups.register('RecoverRewardAlert', () => new RecoverRewardAlert());
  featurePopups.register('BagFullTips', () => UI_BagFullTips.createInstance());
}

/**
 * Opens the window that has the slot of a piece, after the player has put it on. The piece's icon flies to that slot.
 */
function openSlot(row: ItemCfgRow, window: number): void {
  // `row.entry` is the config id, so the window learns the kind of item and not which owned piece
  // it was.
  equipFlights.createEquipIcon(row);
  WindowManager.ins().openWindowEx(window, { itemId: row.entry });
}
