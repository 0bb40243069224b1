/*
 * Hooks the draws into the program: it ties window ids to classes, gives the draw icon its red
 * mark and hands over the two services as functions that fetch the instance on demand.
 */
import { HeroDrawEvent } from '../../../core/events/HeroDrawEvent';
import { GConst } from '../../../core/GConst';
import { registries } from '../../../core/registries';
import { DrawService } from './DrawService';
import { DrawShopService } from './DrawShopService';
import { HeroDetailTipsWin } from './HeroDetailTipsWin';
import { DrawKind, HeroDrawModel } from './HeroDrawModel';
import { HeroDrawPreviewWin } from './HeroDrawPreviewWin';
import { HeroDrawRewardWin } from './HeroDrawRewardWin';
import { HeroDrawWin } from './HeroDrawWin';
import { HuanHeroRewardWin } from './HuanHeroRewardWin';
import { HeroDrawEffectWin, HuanHeroShowWin } from './HuanHeroShowWin';

/** Registers the windows and services for draws of companions. */
export function contribute(): void {
  const { windows, icons, services, firstMap } = registries;
  windows.register(GConst.WINDOW_HUANGSHENG_DRAW, HeroDrawWin);
  windows.register(GConst.WINDOW_HUANGSHENG_DRAW_EFFECT, HeroDrawEffectWin);
  windows.register(GConst.WINDOW_HUANGSHENG_DRAW_REWARD_PREVIEW, HeroDrawPreviewWin);
  windows.register(GConst.WINDOW_HUANGSHENG_DETAIL_TIPS, HeroDetailTipsWin);
  windows.register(GConst.WINDOW_HUANGSHENG_DRAW_REWARD, HeroDrawRewardWin);
  windows.register(GConst.WINDOW_HUAN_SHEN_ALERT, HuanHeroShowWin);
  windows.register(GConst.WINDOW_HUAN_SHEN_REWARD_ALERT, HuanHeroRewardWin);
  // The mark is on while a single draw is free. The event belongs to it because `DrawShopService`
  // sends it after storing a new `callFreeTime`, on which `isFree` depends.
  icons.add(
    GConst.WINDOW_HUANGSHENG_DRAW,
    { hasRed: () => HeroDrawModel.ins().isFree(DrawKind.single) },
    HeroDrawEvent.UPDATE_DRAW_TOTAL_INFO,
  );
  // The handler for the offers is registered in the constructor, so no offers are stored until the
  // instance exists.
  services.add("companions' shop", () => DrawShopService.ins());
  firstMap.add('draws', () => DrawService.ins());
}
