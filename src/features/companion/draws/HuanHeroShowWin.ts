import { BaseView, type BinderClass, PackageSource } from '../../../core/windows/BaseView';
import { BagBinder, UI_HuanHeroShow } from '../../../gen/Bag';
import { HeroDrawBinder, UI_HeroShow } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { DrawService } from './DrawService';
import { introduce } from './introduce';

const Skills = { some: 0, none: 1 } as const;

/** Presents the companions who have come, one after the other. */
class CompanionShow<View extends UI_HuanHeroShow | UI_HeroShow> extends BaseView<View> {
  private figure!: UiFigure;

  constructor(
    binder: BinderClass<View>,
    private readonly withPassive: boolean,
  ) {
    super(binder);
    for (const name of ['Hero', 'HeroDraw']) this.addSource(new PackageSource(name));
    this.modal = true;
    this.isEsc = false;
    this.isClearRes = false;
    BagBinder.bindAll();
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    this.figure = new UiFigure(this.view.m_model);
    this.view.onClick(this, this.next);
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
    const { view } = this;
    const count = introduce(view, row, this.withPassive);
    this.figure.show(heroLook(row));
    view.m_c3.selectedIndex = count > 0 ? Skills.some : Skills.none;
    view.m_t0.play();
  }

  private next(): void {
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

/** Shows who has come out of a draw. */
export class HuanHeroShowWin extends CompanionShow<UI_HuanHeroShow> {
  constructor() {
    super(UI_HuanHeroShow, false);
  }
}

/** The same with both skills. */
export class HeroDrawEffectWin extends CompanionShow<UI_HeroShow> {
  constructor() {
    super(UI_HeroShow, true);
  }
}
