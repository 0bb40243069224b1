import { MovieUIType } from '../../../core/kinds';
import { PackageSource } from '../../../core/windows/BaseView';
import { Popup } from '../../../core/windows/Popup';
import { HeroDrawBinder, UI_HeroTips } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { introduce } from './introduce';

/** Tells about a companion who can be drawn. */
export class HeroDetailTipsWin extends Popup<UI_HeroTips, number> {
  private figure!: UiEffect;

  constructor() {
    super(UI_HeroTips);
    this.addSource(new PackageSource('Hero'));
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    this.figure = new UiEffect(this.view.m_model);
  }

  override onReopened(): void {
    this.fill();
  }

  override onHide(): void {
    this.figure.clear();
  }

  protected override fill(): void {
    const row = HeroModel.ins().getHeroCfg(this.data);
    if (!row) return;
    introduce(this.view, row, true);
    this.figure.loop(row.heroModel, {}, MovieUIType.Showc);
  }
}
