/*
 * Adds the treasure hunt to the shared registries: its window, its icon, its service and the
 * requests at the start of the game.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { dayData } from '../../../model/day/dayData';
import { TreasureEvent } from './TreasureEvent';
import { TREASURE_HUNT, TreasureModel } from './TreasureModel';
import { TreasureService } from './TreasureService';
import { TreasureWin } from './TreasureWin';

/** Adds the treasure hunt, an activity that lasts for some days. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_TREASURE, TreasureWin);
  // The icon's red dot is tied to an event that `TreasureService` raises only when the dot's state
  // flips.
  icons.add(
    GConst.WINDOW_TREASURE,
    {
      isShown: () => ActivityModel.ins().getActivityOpen(TREASURE_HUNT),
      hasRed: () => TreasureModel.ins().redReward(),
    },
    TreasureEvent.UPDATA_RED_TREASURE,
  );
  services.add('treasure hunt', () => TreasureService.ins());
  startGame.add('treasure hunt', () => TreasureService.ins().reqGlobalData());
  // Draws and rewards count per day, so the stored state is outdated once the day turns.
  dayData.turned.add(() => TreasureService.ins().askForRecord());
}
