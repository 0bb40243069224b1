import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { Lang } from '../../../core/texts/Lang';
import { UI_HeroPnl } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { type HeroTabVo, TabType } from '../../../model/companion/heroLists';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { FormationSlots } from './FormationSlots';
import { HeroBackAlert } from './HeroBackAlert';
import type { HeroZhenWei } from './HeroZhenWei';
import { showStars } from './stars';

const SUMMON_TAB = 2;

/** The terrace of the companions: the formation, or one of them. From here the player reaches what belongs to it. */
export class HeroPnl extends UI_HeroPnl {
  private slots!: FormationSlots;
  private figure!: UiFigure;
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

  upZhenInfo(): void {
    this.slots.show();
  }

  upZhengBack(slot: number): void {
    this.slots.onPlaced(slot);
  }

  /** Shows one companion of the list. */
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

  upRed(): void {
    this.m_tuBtn.m_isred.selectedIndex = HeroModel.ins().hasHeroTuJianRed() ? 1 : 0;
  }

  /** Offers to send the companion back for its materials; below 0 closes the offer. */
  onBackHander(flag = 0): void {
    const { hero } = this;
    if (flag < 0 || !hero) {
      this.backAlert?.dispose();
      this.backAlert = null;
      return;
    }
    const refuse = (key: string) => notices.tip(Lang.get(key));
    if (hero.level === 1 && hero.exp === 0) refuse('hero_tips7');
    else if (hero.zhen > 0) refuse('hero_tips2');
    else {
      this.backAlert ??= new HeroBackAlert();
      this.backAlert.upBack(hero.id, hero.level, hero.exp);
      this.backAlert.show();
    }
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.slots = new FormationSlots([this.m_hero1, this.m_hero2, this.m_hero3] as HeroZhenWei[]);
    this.figure = new UiFigure(this.m_model);
    const windows = ViewOpenManager.ins();
    this.m_huanBtn.onClick(this, this.openSummons);
    this.m_tuBtn.onClick(this, () =>
      windows.openWindow(GConst.WINDOW_HUANGSHENG_TUJIAN, null, true, this.wayBack),
    );
    this.m_tuiJianBtn.onClick(this, () => windows.openWindow(GConst.WINDOW_HERO_TUIJIAN));
    this.m_backBtn.onClick(this, () => this.onBackHander());
  }

  /** What the window is opened with when the player comes back. */
  private get wayBack(): { tab: number } {
    return { tab: HeroModel.ins().tabIdx };
  }

  private openSummons(): void {
    const windows = ViewOpenManager.ins();
    if (windows.isOpenByWinId(GConst.WINDOW_MODULE_BAG, SUMMON_TAB, -1, true))
      windows.openWindow(GConst.WINDOW_MODULE_BAG, { tab: SUMMON_TAB }, true, this.wayBack);
  }
}
