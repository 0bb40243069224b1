/*
 * Connects the gifts for the first payment to the registries and starts the pop-up's listener.
 * Window and icon share one id, which `firstRechargeHint.open` also uses to find the icon, so the
 * pop-up can't open without it.
 */
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { dayData } from '../../../model/day/dayData';
import { RechargeService } from '../../../model/day/RechargeService';
import { firstRechargeHint } from './firstRechargeHint';
import { SponsorGiftWin } from './SponsorGiftWin';

/** Registers the gifts for the first payment (recharge), and the pop-up that advertises them. */
export function contribute(): void {
  const { windows, icons, enterGameScene } = registries;
  windows.register(GConst.WINDOW_MODULE_SUPPORTGIFT, SponsorGiftWin);
  // With `true`, `isRed` gives one answer for the icon; `SponsorGiftWin` calls it without an
  // argument and reads one entry per day.
  icons.add(
    GConst.WINDOW_MODULE_SUPPORTGIFT,
    { isShown: () => ActivityModel.ins().isOpenSupportGift(), hasRed: () => ActivityModel.ins().isRed(true) },
    ActivityEvent.GET_SHOW_CHONG,
  );
  dayData.turned.add(() => RechargeService.ins().askForFirstGifts());
  enterGameScene.add('first recharge', () => firstRechargeHint.start());
}
