import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { UI_HeroPnl } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { type HeroTabVo, TabType } from '../../../model/companion/heroLists';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { SUMMON_TAB } from '../summon/HuanModel';
import { FormationSlots } from './FormationSlots';
import { HeroBackAlert } from './HeroBackAlert';
import { showStars } from './stars';

/**
 * The large picture on two pages of the companions' window. It shows the formation on one page and a single companion
 * on the other, with buttons for the summon slots, the book of cards and the recommendations.
 */
export class HeroPnl extends UI_HeroPnl {
  private slots!: FormationSlots;
  private figure!: UiFigure;
  /** The shown companion; null if the player doesn't have it. */
  private hero: HeroVo | null = null;
  private backAlert: HeroBackAlert | null = null;

  initPanel(open = true): void {
    if (open) {
      this.upRed();
      return;
    }
    this.hero = null;
    this.figure.clear();
    this.slots.close();
    this.onBackHander(-1);
  }

  setData(hero: HeroVo | null): void {
    this.hero = hero;
    this.upZhenInfo();
  }

  /** Shows the formation. */
  upZhenInfo(): void {
    this.slots.show();
  }

  /** Updates the formation. `slot` is the slot that has got a companion, or −1 after any other change. */
  upZhengBack(slot: number): void {
    this.slots.onPlaced(slot);
  }

  /** Shows a single companion. */
  setHeroStarVo({ type, heroId }: HeroTabVo): void {
    const row = HeroModel.ins().getHeroCfg(heroId);
    if (type !== TabType.hero || !row) return;
    this.hero = HeroModel.ins().getHeroSInfo(heroId);
    this.m_nameTxt.text = row.name;
    this.m_c1.selectedIndex = row.quality - 1;
    this.figure.show(heroLook(row));
    showStars(this.m_starList, this.hero ? this.hero.star + 1 : 0);
    this.m_backBtn.visible = this.hero !== null;
  }

  /** Updates the red dot of the book of cards. */
  upRed(): void {
    this.m_tuBtn.m_isred.selectedIndex = HeroModel.ins().hasHeroTuJianRed() ? 1 : 0;
  }

  /** Opens the question whether to send the companion back. A `flag` below 0 closes it. */
  onBackHander(flag = 0): void {
    const { hero } = this;
    if (flag < 0 || !hero) {
      this.backAlert?.dispose();
      this.backAlert = null;
      return;
    }
    const hasUsedMaterials = hero.level > 1 || hero.exp > 0;
    if (!hasUsedMaterials) {
      notices.tip(Lang.get('hero_tips7'));
      return;
    }
    if (hero.zhen > 0) {
      notices.tip(Lang.get('hero_tips2'));
      return;
    }
    this.backAlert ??= new HeroBackAlert();
    this.backAlert.upBack(hero.id, hero.level, hero.exp);
    this.backAlert.show();
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.slots = new FormationSlots([this.m_hero1, this.m_hero2, this.m_hero3]);
    this.figure = new UiFigure(this.m_model);
    this.m_huanBtn.onClick(this, this.openSummons);
    this.m_tuBtn.onClick(this, this.openCards);
    this.m_tuiJianBtn.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_HERO_TUIJIAN));
    this.m_backBtn.onClick(this, () => this.onBackHander());
  }

  /** The data that open this page again when the player returns from another window. */
  private get wayBack(): { tab: number } {
    return { tab: HeroModel.ins().tabIdx };
  }

  private openCards(): void {
    ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG_TUJIAN, null, true, this.wayBack);
  }

  private openSummons(): void {
    const windows = ViewOpenManager.ins();
    // The last argument makes `isOpenByWinId` tell the player why he can't use the summon slots yet.
    const isOpen = windows.isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB, -1, true);
    if (isOpen) windows.openWindow(GConst.WINDOW_MODULE_BAG, { tab: SUMMON_TAB }, true, this.wayBack);
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroPnl.URL]: HeroPnl;
  }
}
