import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { featurePopups } from '../../../core/windows/featurePopups';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { neighbours } from '../../../model/neighbours';
import { TipManager } from '../../../ui/tips/TipManager';
import { HeroCardWin } from './HeroCardWin';
import { HeroMessageAlert } from './HeroMessageAlert';
import { HeroTipsView } from './HeroTipsView';
import { HeroTuiJianWin } from './HeroTuiJianWin';
import { HeroWin } from './HeroWin';

let tips: HeroTipsView | null = null;

/** Tells about a companion; 0 or less closes that. */
function alertHuanTips(id: number): void {
  if (id <= 0) {
    tips?.hideImmediately();
    return;
  }
  tips ??= new HeroTipsView();
  tips.onUpHuan(id);
  TipManager.ins.showWindow(tips);
}

/** Brings the companions, their window, and what the fight and its skills ask about them. */
export function contribute(): void {
  const model = () => HeroModel.ins;
  registries.windows.register(GConst.WINDOW_HUANGSHENG, HeroWin);
  registries.windows.register(GConst.WINDOW_HUANGSHENG_TUJIAN, HeroCardWin);
  registries.windows.register(GConst.WINDOW_HERO_TUIJIAN, HeroTuiJianWin);
  registries.services.add(39, 'companions', () => HeroService.ins());
  registries.icons.add(GConst.WINDOW_HUANGSHENG, {
    hasRed: () => model().hasLevelRed() || model().hasStarRed(),
  });
  const { hideOthers } = neighbours.tips;
  neighbours.tips.hideOthers = () => {
    hideOthers();
    alertHuanTips(0);
  };
  featurePopups.register('HeroMessageAlert', () => new HeroMessageAlert());
  registries.firstMap.add(28, 'companions', () => {
    HeroModel.ins.initMaters();
    HeroService.ins().reqHeroInfo();
  });
}
