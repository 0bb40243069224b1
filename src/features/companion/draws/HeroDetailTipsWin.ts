import { PackageSource } from '../../../core/BaseView';
import { Popup } from '../../../core/Popup';
import { HeroDrawBinder, UI_HeroTips } from '../../../gen/HeroDraw';
import { heroLook, UiFigure } from '../../../ui/UiFigure';
import { HeroModel } from '../heroes/HeroModel';
import { headUrl } from '../heroes/heroHead';
import { showSkills } from './skillCells';

/** Tells about a companion who can be drawn. */
export class HeroDetailTipsWin extends Popup<UI_HeroTips, number> {
  private figure!: UiFigure;

  constructor() {
    super(UI_HeroTips);
    this.addSource(new PackageSource('Hero'));
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    this.figure = new UiFigure(this.view.m_model);
  }

  override onReopened(): void {
    this.fill();
  }

  override onHide(): void {
    this.figure.clear();
  }

  protected override fill(): void {
    const row = HeroModel.ins.getHeroCfg(this.data);
    if (!row) return;
    const { view } = this;
    view.m_heroName.text = row.name;
    view.m_c1.selectedIndex = row.quality - 1;
    view.m_c2.selectedIndex = row.signs - 1;
    view.m_positionDes.text = row.positionDes;
    view.m_head.url = headUrl(row.icon);
    this.figure.show(heroLook(row));
    showSkills(view.m_skillList, row, true);
  }
}
