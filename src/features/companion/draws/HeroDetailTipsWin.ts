/*
 * Shows one companion in a popup: its description with the passive skill, and its looping model
 * effect. `showCompanion` fills the view from the table row, and `UiEffect` plays the model until
 * the window hides.
 */
import { MovieUIType } from '../../../core/kinds';
import { PackageSource } from '../../../core/windows/BaseView';
import { Popup } from '../../../core/windows/Popup';
import { HeroDrawBinder, UI_HeroTips } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { showCompanion } from './showCompanion';

/** Describes a companion that can be drawn. The window is opened with the companion's id. */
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

  /**
   * `fill` reads `data` afresh, so a reopening with another id replaces the description and the
   * figure.
   */
  override onReopened(): void {
    this.fill();
  }

  override onHide(): void {
    this.figure.clear();
  }

  protected override fill(): void {
    const row = HeroModel.ins().getHeroCfg(this.data);
    if (!row) return;
    showCompanion(this.view, row, { withPassive: true });
    this.figure.loop(row.heroModel, {}, MovieUIType.Showc);
  }
}
