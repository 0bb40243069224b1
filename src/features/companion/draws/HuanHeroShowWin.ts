import { BaseView, type BinderClass, PackageSource } from '../../../core/windows/BaseView';
import { BagBinder, UI_HuanHeroShow } from '../../../gen/Bag';
import { HeroDrawBinder, UI_HeroShow } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { DrawService } from './DrawService';
import { showCompanion } from './showCompanion';

/** Pages of the controller that shows or hides the list of skills. */
const Skills = { some: 0, none: 1 } as const;

/**
 * Presents new companions. It is opened with the id of the first one; each click shows the next one, and after the last
 * one the list of drawn items opens.
 */
class CompanionShow<View extends UI_HuanHeroShow | UI_HeroShow> extends BaseView<View> {
  private figure!: UiFigure;

  constructor(
    binder: BinderClass<View>,
    /** Whether the passive skill is shown, too. */
    private readonly withPassive: boolean,
  ) {
    super(binder);
    this.addSource(new PackageSource('Hero'));
    this.addSource(new PackageSource('HeroDraw'));
    this.modal = true;
    this.isEsc = false;
    this.isClearRes = false;
    BagBinder.bindAll();
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    this.figure = new UiFigure(this.view.m_model);
    this.view.onClick(this, this.showNext);
  }

  override onShown(): void {
    this.fillStage();
    this.present(Number(this.data));
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    this.figure.clear();
  }

  private present(id: number): void {
    const row = HeroModel.ins().getHeroCfg(id);
    if (!row) return;
    const { view, withPassive } = this;
    const skillCount = showCompanion(view, row, { withPassive });
    this.figure.show(heroLook(row));
    view.m_c3.selectedIndex = skillCount > 0 ? Skills.some : Skills.none;
    view.m_t0.play();
  }

  private showNext(): void {
    const service = DrawService.ins();
    const id = service.huanShenIdList.shift();
    if (id !== undefined) {
      this.present(id);
      return;
    }
    this.hideImmediately();
    service.showHuanShenRewardItems();
  }
}

/** Presents new companions with their active skills. */
export class HuanHeroShowWin extends CompanionShow<UI_HuanHeroShow> {
  constructor() {
    super(UI_HuanHeroShow, false);
  }
}

/** Presents new companions with their active and passive skills. */
export class HeroDrawEffectWin extends CompanionShow<UI_HeroShow> {
  constructor() {
    super(UI_HeroShow, true);
  }
}
