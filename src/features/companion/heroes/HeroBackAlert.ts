/*
 * Stores a companion's id, level and experience, and works out from them the materials that
 * sending it back returns. The button only sends a request; the pop-up stays open until the
 * server's answer arrives as an event. The list filled before is then used for the flying rewards,
 * and the pop-up closes.
 */
import { Popup } from '../../../core/windows/Popup';
import { UI_HeroBackAlert } from '../../../gen/Hero';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import type { ItemCost } from '../../../model/companion/heroTables';
import { flyListitemToPackage, showRewards } from '../../../ui/rewards';
import { showHead } from './heroHead';

/** Asks whether the player wants to send a companion back, and lists the materials that he gets for it. */
export class HeroBackAlert extends Popup<UI_HeroBackAlert> {
  private heroId = 0;
  private level = 0;
  /** The companion's experience in its present level. */
  private exp = 0;
  private materials: ItemCost[] = [];

  constructor() {
    super(UI_HeroBackAlert);
  }

  override InitUI(): void {
    this.view.m_backBtn.onClick(this, this.sendBack);
  }

  /** Sets the companion. Call `show` afterwards. */
  upBack(id: number, level: number, exp: number): void {
    this.heroId = id;
    this.level = level;
    this.exp = exp;
    if (this.view && this.isShowing) this.fill();
  }

  override onShown(): void {
    this.scope.on(HeroEvent.ON_HERO_BACK_OVER, this.onSentBack);
  }

  protected override fill(): void {
    const model = HeroModel.ins();
    const row = model.getHeroCfg(this.heroId);
    // An id without a row leaves the former texts and `materials` as they were.
    if (!row) return;
    const { view } = this;
    view.m_nameTxt.text = row.name;
    view.m_level1.text = `${this.level}`;
    showHead(view.m_hero, this.heroId, this.level);
    // Adds the experience for the level to that within it: 50 on top of 300 gives materials for
    // 350.
    this.materials = model.getReturnExpAry(this.exp + model.getHeroExpByLv(this.level));
    showRewards(view.m_getList, this.materials);
  }

  private sendBack(): void {
    // The id is 0 until `upBack` sets one, and then nothing is sent.
    if (this.heroId > 0) HeroService.ins().onHeroBack(this.heroId);
  }

  private onSentBack(): void {
    flyListitemToPackage(this.view.m_getList, this.materials);
    this.hideImmediately();
  }
}
