/*
 * Shows name, quality, sign, figure and skill of one companion, all read from the config tables by
 * its id. `onUpHuan` stores the id, and `fill` turns it into content. `fill` keeps the skill ids
 * in `skills`, from which the list's renderer picks by index. Hiding the pop-up clears the figure,
 * and `fill` shows it again.
 */
import { ResUrl } from '../../../core/ResUrl';
import { PackageSource } from '../../../core/windows/BaseView';
import { Popup } from '../../../core/windows/Popup';
import { BagBinder, type UI_HuanSkill, UI_HuanTips } from '../../../gen/Bag';
import { HeroModel } from '../../../model/companion/HeroModel';
import { SkillModel } from '../../../model/skill/SkillModel';
import { heroLook, UiFigure } from '../../../ui/exhibits/UiFigure';
import { TipManager } from '../../../ui/tips/TipManager';

/** Pages of the label that names the kind of a skill. */
const Kind = { active: 1, passive: 2 } as const;

/** A pop-up that describes a companion, whether the player has it or not. */
export class HeroTipsView extends Popup<UI_HuanTips> {
  private heroId = 0;
  private skills: number[] = [];
  private figure!: UiFigure;

  constructor() {
    super(UI_HuanTips);
    this.addSource(new PackageSource('Hero'));
    BagBinder.bindAll();
  }

  override InitUI(): void {
    this.figure = new UiFigure(this.view.m_model);
    this.view.m_skillList.itemRenderer = (i, cell) => this.showSkill(this.skills[i], cell);
  }

  /** Sets the companion. Call `show` afterwards. */
  onUpHuan(id: number): void {
    this.heroId = id;
    // While the pop-up is closed, the id is just kept, so a call before the view exists touches no
    // view.
    if (this.isShowing && this.view) this.fill();
  }

  protected override fill(): void {
    const row = HeroModel.ins().getHeroCfg(this.heroId);
    if (!row) return;
    const { view } = this;
    view.m_huanNameTxt.text = row.name;
    // Quality and sign count from 1 but pages from 0, so quality 3 selects page 2.
    view.m_c1.selectedIndex = row.quality - 1;
    view.m_c2.selectedIndex = row.signs - 1;
    this.figure.show(heroLook(row));
    // A skill of 0 means none, and gives an empty list instead of a cell for skill 0. The array
    // must be replaced before `numItems` is set, because the renderer reads it.
    this.skills = row.skill > 0 ? [row.skill] : [];
    view.m_skillList.numItems = this.skills.length;
  }

  override onHide(): void {
    this.figure.clear();
  }

  private showSkill(skill: number, cell: UI_HuanSkill): void {
    const row = SkillModel.ins().records.getSkillNewById(skill);
    cell.m_levelTxt.text = '1';
    if (row) {
      cell.m_skillIcon.url = ResUrl.getUiImageUrl(row.initSkill, 'skill', true);
      cell.m_c1.selectedIndex = row.subType === 0 ? Kind.passive : Kind.active;
    }
    cell.setClick(this, () => TipManager.ins().showSkillTip(skill, 1));
  }
}
