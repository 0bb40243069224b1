import { GConst } from '../../../core/GConst';
import { Direction } from '../../../core/kinds';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { UI_ChooseAlert, type UI_ChooseButton } from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import type { HeroVo } from '../../../model/companion/HeroVo';
import { getChooseHeroList } from '../../../model/companion/heroLists';
import { SkillModel } from '../../../model/skill/SkillModel';
import { SkillService } from '../../../model/skill/SkillService';
import { TaskTraceModel } from '../../../model/task/TaskTraceModel';
import { TaskGuideManager } from '../../task/guide/TaskGuideManager';
import { showHead } from './heroHead';

const State = { list: 0, none: 1, alone: 2 } as const;
/** Beside the first slot, which stands in the middle. */
const ASIDE = 300;
const FORMATION_GUIDE = 3;

/** Lists who can stand in a slot of the formation. */
export class HeroChooseAlert extends BaseView<UI_ChooseAlert> {
  private slot = -1;
  private heroes: HeroVo[] = [];

  constructor() {
    super(UI_ChooseAlert);
    this.name = GConst.POPKEY;
    this.modal = true;
    // Its package is that of the window below.
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.itemRenderer = (i, cell) => this.showHero(this.heroes[i], cell as UI_ChooseButton);
    view.m_c1.listen('change', this, this.showList);
    if (this.slot >= 0) this.upChoose(this.slot);
  }

  upChoose(slot: number): void {
    this.slot = slot;
    if (!this.view) return;
    this.view.m_c1.selectedIndex = 0;
    this.showList();
    this.onResize();
    this.point();
  }

  override onResize(): void {
    const aside = this.slot === 1 ? ASIDE : 0;
    const middle = (room: number, size: number) => Math.trunc((room - size) / 2);
    this.setXY(middle(Stage.width, this.width) + aside, middle(Stage.height, this.height));
  }

  override onHide(): void {
    this.slot = -1;
    TaskGuideManager.ins().stopGuide(this.view.m_list);
  }

  private point(): void {
    const guide = TaskGuideManager.ins();
    const { m_list } = this.view;
    if (
      guide.getGuideByWinId(GConst.WINDOW_HUANGSHENG)?.getSubIdx(GConst.WINDOW_HUANGSHENG) === FORMATION_GUIDE
    )
      guide.showGuide(m_list, Direction.left, '', 0, -90);
    else if (TaskTraceModel.ins().isHeroShangZhen() && this.heroes.length > 0)
      guide.showGuide(m_list, Direction.left, '', 0, -40);
  }

  private showList(): void {
    const { m_c1, m_c2, m_list } = this.view;
    this.heroes = getChooseHeroList(m_c1.selectedIndex, this.slot);
    m_list.numItems = this.heroes.length;
    const isAlone = this.heroes.length === 1 && HeroModel.ins().getZhengId(this.slot) > 0;
    m_c2.selectedIndex = this.heroes.length === 0 ? State.none : isAlone ? State.alone : State.list;
  }

  private showHero(hero: HeroVo, cell: UI_ChooseButton): void {
    const row = HeroModel.ins().getHeroCfg(hero.id);
    if (!row) return;
    const { m_choose: card } = cell;
    card.m_nameTxt.text = row.name;
    card.m_levelTxt.text = `${hero.zhanli}`;
    card.m_c2.selectedIndex = row.quality - 1;
    const skill = SkillModel.ins().records.getSkillNewById(row.skill);
    card.m_skillSigns.text = skill && skill.skillSignsDes !== '0' ? skill.skillSignsDes : '';
    card.m_c1.selectedIndex = skill?.skillSigns ?? 0;
    showHead(card.m_head, hero.id, hero.level);
    cell.m_c1.selectedIndex = hero.zhen === this.slot ? 1 : 0;
    cell.m_upBtn.setClick(this, this.takeDown);
    card.setClick(this, () => this.choose(hero));
  }

  private choose(hero: HeroVo): void {
    const { slot } = this;
    if (hero.zhen === slot) {
      HeroService.ins().onReqShangZheng(slot, 0);
      return;
    }
    const current = HeroModel.ins().getZhengInfo(slot);
    if (hero.zhen > 0 || (current && current.level > hero.level)) return;
    HeroService.ins().onReqShangZheng(slot, hero.id);
    const skills = SkillModel.ins();
    skills.plans.clearHeroSkillByType(skills.plans.currUseSkillPlan, hero.skillId);
    skills.plans.saveHeroSkillSet(skills.plans.currUseSkillPlan, slot - 1, hero.skillId);
    SkillService.ins().savePlans();
  }

  private takeDown(): void {
    HeroService.ins().onReqShangZheng(this.slot, 0);
    SkillModel.ins().plans.saveHeroSkillSet(SkillModel.ins().plans.currUseSkillPlan, this.slot - 1, 0);
    SkillService.ins().savePlans();
  }
}
