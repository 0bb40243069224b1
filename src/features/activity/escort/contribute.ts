import { CopyType } from '../../../core/enums';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { registries } from '../../../core/registries';
import { TimerManager } from '../../../core/TimerManager';
import { UI_YaBiaoSidebar } from '../../../gen/Main';
import { dayData } from '../../../model/day/dayData';
import { BiaoCheEvents, EscortModel } from '../../../model/map/EscortModel';
import { sceneEntered } from '../../../play/sceneWindows';
import { copyKinds } from '../../../ui/copies/copyKinds';
import { makePart } from '../../../ui/copies/makePart';
import { lead } from '../../../world/lead';
import { EscortService } from './EscortService';
import { openYaBiaoRewardAlert } from './payment';
import { YaBiaoSidebar } from './YaBiaoSidebar';
import { YaBiaoView } from './YaBiaoView';

/** What belongs to the new map itself shows first. */
const RETURN_MS = 400;

/** Brings the escort: carts that players guard on their way, and rob. */
export function contribute(): void {
  const { windows, services, startGame } = registries;
  const model = EscortModel.ins();
  const service = () => EscortService.ins();
  windows.register(GConst.WINDOW_MODULE_BIAOCHE, YaBiaoView);
  services.add('escort', service);
  startGame.add('escort', () => service().askForCart());
  dayData.turned.add(() => service().askForCart());
  copyKinds.add(CopyType.YaBiao, { page: () => makePart(UI_YaBiaoSidebar, YaBiaoSidebar) });
  Observer.ins().register(BiaoCheEvents.SHOW_REWARD, model, openYaBiaoRewardAlert);
  // Keys and joystick lead away from the cart as a click does, and nobody is led off a fight.
  lead.begun.add(() => {
    model.autoFollowBiaoChe = false;
  });
  sceneEntered.add(() => TimerManager.once(RETURN_MS, service(), service().showPanel));
}
