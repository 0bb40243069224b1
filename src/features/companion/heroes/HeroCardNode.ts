import { MovieUIType } from '../../../core/kinds';
import type { UIMovie } from '../../../figures/movies/UIMovie';
import { UI_CardNode } from '../../../gen/Hero';
import { heroLook, UiFigure } from '../../../ui/UiFigure';
import { HeroModel } from './HeroModel';
import type { HeroInfoRow } from './heroTables';
import { showStars } from './stars';

const ACTIVATED = 82;

/** A card of the book; grey until it is activated. */
export class HeroCardNode extends UI_CardNode {
  private figure!: UiFigure;

  setData(row: HeroInfoRow): void {
    const { ins: model } = HeroModel;
    this.data = row.index;
    this.m_nameTxt.text = row.name;
    this.m_c1.selectedIndex = row.quality - 1;
    this.m_c2.selectedIndex = model.getHeroCardActType(row.index);
    this.figure.show(heroLook(row));
    const star = model.getCardStarValue(row.index);
    this.m_mode.grayed = star < 0;
    showStars(this.m_starList, star + 1);
  }

  celebrate(light: UIMovie): void {
    this.m_mode.addChild(light);
    light.play(ACTIVATED, MovieUIType.EffUI);
  }

  clear(): void {
    this.figure.clear();
  }

  override dispose(): void {
    this.clear();
    super.dispose();
  }

  protected override onConstruct(): void {
    this.figure = new UiFigure(this.m_mode);
  }
}
