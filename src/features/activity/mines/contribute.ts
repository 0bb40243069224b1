import { singleton } from '../../../core/BaseClass';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { dayData } from '../../../model/day/dayData';
import { DigMineEvent } from './DigMineEvent';
import { DigMineModel } from './DigMineModel';
import { DigMineRobFightView } from './DigMineRobFightView';
import { DigMineService } from './DigMineService';
import { DigMineWin } from './DigMineWin';

/** Brings the mines, where everybody digs and robs. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_DIG_MINE, DigMineWin);
  icons.add(
    GConst.WINDOW_DIG_MINE,
    { hasRed: () => DigMineModel.ins().hasDigReward() },
    DigMineEvent.UPDATE_DIG_MINE_REWARD,
  );
  services.add('mines', () =>
    DigMineService.ins().fought.add((duel) => singleton(DigMineRobFightView).open(duel)),
  );
  // Without the window being opened its mark must show that a dig is over.
  startGame.add('own dig', () => DigMineService.ins().askForMines());
  dayData.turned.add(() => DigMineService.ins().askForMines());
}
