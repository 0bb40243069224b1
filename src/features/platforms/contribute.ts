/*
 * Connects the features for the publishing platforms to the shared registries. `contribute` hands
 * over classes and callbacks, and the callbacks look up their model with `ins()` only when they
 * run, so registering them reads no state of the player. Data flow back through `storeHallData`,
 * which copies the hall's part of the day's data into `RuvoHallModel`. The red dots of the hall
 * ask that same model.
 */
import { GConst } from '../../core/GConst';
import type { SystemOpenBtnRow } from '../../core/opening/openRules';
import { registries } from '../../core/registries';
import { type DayData, dayData } from '../../model/day/dayData';
import { KelvoFuliModel } from '../../model/platform/KelvoFuliModel';
import { PelvuMemberModel } from '../../model/platform/PelvuMemberModel';
import { PlatEnum } from '../../model/platform/PlatEnum';
import { PlatHelper } from '../../model/platform/PlatHelper';
import { PlatService } from '../../model/platform/PlatService';
import { RuvoHallModel } from '../../model/platform/RuvoHallModel';
import { FcmView } from './FcmView';
import { PlatKelvoView } from './kelvo/PlatKelvoView';
import { SupervipView } from './kelvo/SupervipView';
import { VintaCardView } from './kelvo/VintaCardView';
import { PlatPelvuView } from './pelvu/PlatPelvuView';
import { QrcodeView } from './QrcodeView';
import { RuvoHallView } from './ruvo/RuvoHallView';
import { RuvoMemberView } from './ruvo/RuvoMemberView';
import { RuvoSardoView } from './ruvo/RuvoSardoView';

/** The icon that downloads the client for the desktop. It has no window. */
const CLIENT_ICON = 2000;
/** The icon of the game hall. It has no window. */
const HALL_ICON = 2001;

/** Adds the windows for the platforms on which the game is published, with their gifts and memberships. */
export function contribute(): void {
  const { services, startGame } = registries;
  services.add('platforms', () => PlatService.ins());
  startGame.add('platform', () => PlatHelper.ins().start());
  dayData.received.add(storeHallData);
  addWindows();
  addRedDots();
  addIconsWithoutWindow();
}

function addWindows(): void {
  const { windows } = registries;
  windows.register(GConst.WINDOW_MODULE_RUVOHALLVIEW, RuvoHallView);
  windows.register(GConst.WINDOW_MODULE_SARDO, RuvoSardoView);
  windows.register(GConst.WINDOW_MODULE_RUVOMEMBER, RuvoMemberView);
  windows.register(GConst.WINDOW_MODULE_KELVOFULI, PlatKelvoView);
  windows.register(GConst.WINDOW_MODULE_MIRVANGAMECARD, VintaCardView);
  windows.register(GConst.WINDOW_MODULE_PLATSUPERVIP, SupervipView);
  windows.register(GConst.WINDOW_MODULE_PELVUVIEW, PlatPelvuView);
  windows.register(GConst.WINDOW_MODULE_FCM, FcmView);
  windows.register(GConst.WINDOW_MODULE_QRCODE, QrcodeView);
}

/**
 * The windows for game cards, super VIPs, minors and QR codes have no entry here, so they get no
 * red dot from this function.
 */
function addRedDots(): void {
  const { icons } = registries;
  icons.add(GConst.WINDOW_MODULE_RUVOHALLVIEW, { hasRed: () => RuvoHallModel.ins().getHallRed() });
  icons.add(GConst.WINDOW_MODULE_SARDO, { hasRed: () => RuvoHallModel.ins().getSardoRed() });
  icons.add(GConst.WINDOW_MODULE_RUVOMEMBER, { hasRed: () => RuvoHallModel.ins().getMemberRed() });
  icons.add(GConst.WINDOW_MODULE_KELVOFULI, { hasRed: () => KelvoFuliModel.ins().isHasRedTip() });
  icons.add(GConst.WINDOW_MODULE_PELVUVIEW, { hasRed: () => PelvuMemberModel.ins().getRed() });
}

function addIconsWithoutWindow(): void {
  const { icons } = registries;
  // One icon stands for two windows here: a due gift of the hall or of the membership is enough to
  // light it. Gifts of `WINDOW_MODULE_SARDO` don't count.
  const hasHallRed = () => RuvoHallModel.ins().getHallRed() || RuvoHallModel.ins().getMemberRed();
  icons.add(CLIENT_ICON, { isShown: () => PlatHelper.ins().isShowWeiduan(), click: downloadClient });
  icons.add(HALL_ICON, { hasRed: hasHallRed, click: downloadClient });
}

/** Downloads the client for the desktop. Only Kelvo offers one. */
function downloadClient({ plats }: SystemOpenBtnRow): void {
  // Both icons without a window share this handler, and the hall icon has no `isShown` rule here.
  // So the condition is tested again on the click, and a row of another platform does nothing.
  if (plats === PlatEnum.pKelvo && PlatHelper.ins().isShowWeiduan()) PlatHelper.ins().openClientDownload();
}

function storeHallData({ hallFlag, hallLoginDays }: DayData): void {
  const hall = RuvoHallModel.ins();
  hall.getFlag = hallFlag;
  hall.hallloginday = hallLoginDays;
  // Comes last so that the check runs with the new flag and login days, not with the old ones.
  hall.checkRuvohallRed();
}
