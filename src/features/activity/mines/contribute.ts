import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { dayData } from '../../../model/day/dayData';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineRobFightView } from './DigMineRobFightView';
import { DigMineService } from './DigMineService';
import { DigMineWin } from './DigMineWin';
import type { Duel } from './records';

/** Adds the mining activity, in which players dig and rob each other. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_DIG_MINE, DigMineWin);
  icons.add(
    GConst.WINDOW_DIG_MINE,
    { hasRed: () => DigMineModel.ins().hasDigReward() },
    DigMineEvent.UPDATE_DIG_MINE_REWARD,
  );
  services.add('mines', () => DigMineService.ins().fought.add(showFight));
  // The icon needs the player's dig for its red dot, also if the window was never opened.
  const askForMines = () => DigMineService.ins().askForMines();
  startGame.add('own dig', askForMines);
  dayData.turned.add(askForMines);
}

function showFight(duel: Duel): void {
  singleton(DigMineRobFightView).open(duel);
}
