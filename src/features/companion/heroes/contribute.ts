/*
 * Connects the companions to the registries through which the rest of the program reaches them.
 * Models, services and pop-ups are looked up or created inside callbacks, so `contribute` itself
 * creates none of them and can run early.
 */
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { HeroCardWin } from './HeroCardWin';
import { HeroMessageAlert } from './HeroMessageAlert';
import { HeroTipsView } from './HeroTipsView';
import { HeroTuiJianWin } from './HeroTuiJianWin';
import { HeroWin } from './HeroWin';

/** Registers the windows, the icon, the pop-ups and the service of companions. */
export function contribute(): void {
  const model = () => HeroModel.ins();
  registries.windows.register(GConst.WINDOW_HUANGSHENG, HeroWin);
  registries.windows.register(GConst.WINDOW_HUANGSHENG_TUJIAN, HeroCardWin);
  registries.windows.register(GConst.WINDOW_HERO_TUIJIAN, HeroTuiJianWin);
  registries.services.add('companions', () => HeroService.ins());
  registries.icons.add(GConst.WINDOW_HUANGSHENG, {
    // `HeroWin` uses the same two checks for its tabs, so the icon and the pages agree about red
    // dots.
    hasRed: () => model().hasLevelRed() || model().hasStarRed(),
  });
  featurePopups.register('HeroTips', () => new HeroTipsView());
  featurePopups.register('HeroMessageAlert', () => new HeroMessageAlert());
  // The materials are prepared before the request goes out, so its answer finds them ready.
  registries.firstMap.add('companions', () => {
    HeroModel.ins().initMaters();
    HeroService.ins().reqHeroInfo();
  });
}
