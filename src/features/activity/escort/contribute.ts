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
import { openYaBiaoRewardAlert } from './openYaBiaoRewardAlert';
import { YaBiaoSidebar } from './YaBiaoSidebar';
import { YaBiaoView } from './YaBiaoView';

/** Delay of the escort's panel after a change of map. If the new map has a panel of its own, that one opens first. */
const PANEL_DELAY_MS = 400;

/** Adds the escort: the player hires a cart and guards it on its way. Other players can rob it. */
export function contribute(): void {
  const { windows, services, startGame } = registries;
  const askForCart = () => EscortService.ins().askForCart();
  windows.register(GConst.WINDOW_MODULE_BIAOCHE, YaBiaoView);
  services.add('escort', () => EscortService.ins());
  startGame.add('escort', askForCart);
  dayData.turned.add(askForCart);
  copyKinds.add(CopyType.YaBiao, { page: () => makePart(UI_YaBiaoSidebar, YaBiaoSidebar) });
  Observer.ins().register(BiaoCheEvents.SHOW_REWARD, EscortModel.ins(), openYaBiaoRewardAlert);
  lead.begun.add(stopFollowing);
  sceneEntered.add(reopenPanel);
}

/** The player has started to walk or attack by himself: he no longer follows his cart. */
function stopFollowing(): void {
  EscortModel.ins().autoFollowBiaoChe = false;
}

function reopenPanel(): void {
  const service = EscortService.ins();
  TimerManager.once(PANEL_DELAY_MS, service, service.showPanel);
}
