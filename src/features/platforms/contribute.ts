import { GConst } from '../../core/GConst';
import type { SystemOpenBtnRow } from '../../core/opening/openRules';
import { registries } from '../../core/registries';
import { dayData } from '../../model/day/dayData';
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

/** Icons without a window: the client for the desktop, and the sign of the platform whose game hall has one. */
const [CLIENT, HALL] = [2000, 2001];

function addClientIcons(): void {
  const { icons } = registries;
  const open = ({ plats }: SystemOpenBtnRow) => {
    if (plats === PlatEnum.pKelvo && PlatHelper.ins().isShowWeiduan()) PlatHelper.ins().openClientDownload();
  };
  const hall = () => RuvoHallModel.ins();
  icons.add(CLIENT, { isShown: () => PlatHelper.ins().isShowWeiduan(), click: open });
  icons.add(HALL, { hasRed: () => hall().getHallRed() || hall().getMemberRed(), click: open });
}

/** Brings what the publishers' platforms give their players. */
export function contribute(): void {
  const { windows, icons, services, startGame } = registries;
  windows.register(GConst.WINDOW_MODULE_RUVOHALLVIEW, RuvoHallView);
  windows.register(GConst.WINDOW_MODULE_SARDO, RuvoSardoView);
  windows.register(GConst.WINDOW_MODULE_RUVOMEMBER, RuvoMemberView);
  windows.register(GConst.WINDOW_MODULE_KELVOFULI, PlatKelvoView);
  windows.register(GConst.WINDOW_MODULE_MIRVANGAMECARD, VintaCardView);
  windows.register(GConst.WINDOW_MODULE_PLATSUPERVIP, SupervipView);
  windows.register(GConst.WINDOW_MODULE_PELVUVIEW, PlatPelvuView);
  windows.register(GConst.WINDOW_MODULE_FCM, FcmView);
  windows.register(GConst.WINDOW_MODULE_QRCODE, QrcodeView);
  icons.add(GConst.WINDOW_MODULE_RUVOHALLVIEW, { hasRed: () => RuvoHallModel.ins().getHallRed() });
  icons.add(GConst.WINDOW_MODULE_SARDO, { hasRed: () => RuvoHallModel.ins().getSardoRed() });
  icons.add(GConst.WINDOW_MODULE_RUVOMEMBER, { hasRed: () => RuvoHallModel.ins().getMemberRed() });
  icons.add(GConst.WINDOW_MODULE_KELVOFULI, { hasRed: () => KelvoFuliModel.ins().isHasRedTip() });
  icons.add(GConst.WINDOW_MODULE_PELVUVIEW, { hasRed: () => PelvuMemberModel.ins().getRed() });
  addClientIcons();
  services.add('platforms', () => PlatService.ins());
  startGame.add('platform', () => PlatHelper.ins().start());
  dayData.received.add(({ hallFlag, hallLoginDays }) => {
    Object.assign(RuvoHallModel.ins(), { getFlag: hallFlag, hallloginday: hallLoginDays });
    RuvoHallModel.ins().checkRuvohallRed();
  });
}
