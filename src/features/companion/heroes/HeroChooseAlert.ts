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
import { moveSkillInPlan } from './moveSkillInPlan';

/** Pages of the pop-up. `alone`: the list only contains the companion that is in the slot already. */
const State = { list: 0, none: 1, alone: 2 } as const;
/** For the first slot the pop-up moves aside by this many pixels, because that slot is in the middle of the window. */
const ASIDE = 300;
/** Step of the companions' guide that lets the player fill the formation. */
const FORMATION_STEP = 3;

/** The pop-up in which the player chooses a companion for a slot of the formation. */
export class HeroChooseAlert extends BaseView<UI_ChooseAlert> {
  /** Number of the slot, from 1; −1 while the pop-up is closed. */
  private slot = -1;
  private heroes: HeroVo[] = [];

  constructor() {
    super(UI_ChooseAlert);
    this.name = GConst.POPKEY;
    this.modal = true;
    // Keep the package loaded when this pop-up closes, because the window below uses it, too.
    this.isClearRes = false;
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.itemRenderer = (i, cell) => this.showHero(this.heroes[i], cell);
    view.m_c1.listen('change', this, this.showList);
    if (this.slot >= 0) this.upChoose(this.slot);
  }

  /** Lists the companions for a slot. */
  upChoose(slot: number): void {
    this.slot = slot;
    // `InitUI` calls this method again when the content is loaded.
    if (!this.view) return;
    this.view.m_c1.selectedIndex = 0;
    this.showList();
    this.onResize();
    this.showGuide();
  }

  override onResize(): void {
    const aside = this.slot === 1 ? ASIDE : 0;
    const x = Math.trunc((Stage.width - this.width) / 2);
    const y = Math.trunc((Stage.height - this.height) / 2);
    this.setXY(x + aside, y);
  }

  override onHide(): void {
    this.slot = -1;
    TaskGuideManager.ins().stopGuide(this.view.m_list);
  }

  /** Points at the first companion if a guide or the main task wants the player to fill the formation. */
  private showGuide(): void {
    const guide = TaskGuideManager.ins();
    const { m_list } = this.view;
    const step = guide.getGuideByWinId(GConst.WINDOW_HUANGSHENG)?.getSubIdx(GConst.WINDOW_HUANGSHENG);
    if (step === FORMATION_STEP) guide.showGuide(m_list, Direction.left, '', 0, -90);
    else if (TaskTraceModel.ins().isHeroShangZhen() && this.heroes.length > 0)
      guide.showGuide(m_list, Direction.left, '', 0, -40);
  }

  private showList(): void {
    const { m_c1, m_c2, m_list } = this.view;
    this.heroes = getChooseHeroList(m_c1.selectedIndex, this.slot);
    m_list.numItems = this.heroes.length;
    m_c2.selectedIndex = this.getState();
  }

  private getState(): number {
    if (this.heroes.length === 0) return State.none;
    const isSlotFilled = HeroModel.ins().getZhengId(this.slot) > 0;
    return this.heroes.length === 1 && isSlotFilled ? State.alone : State.list;
  }

  private showHero(hero: HeroVo, cell: UI_ChooseButton): void {
    const row = HeroModel.ins().getHeroCfg(hero.id);
    if (!row) return;
    const card = cell.m_choose;
    card.m_nameTxt.text = row.name;
    card.m_levelTxt.text = `${hero.zhanli}`;
    card.m_c2.selectedIndex = row.quality - 1;
    const skill = SkillModel.ins().records.getSkillNewById(row.skill);
    card.m_skillSigns.text = skill && skill.skillSignsDes !== '0' ? skill.skillSignsDes : '';
    card.m_c1.selectedIndex = skill?.skillSigns ?? 0;
    showHead(card.m_head, hero.id, hero.level);
    cell.m_c1.selectedIndex = hero.zhen === this.slot ? 1 : 0;
    cell.m_upBtn.setClick(this, this.emptySlot);
    card.setClick(this, () => this.choose(hero));
  }

  /** Puts a companion into the slot. A click on the companion that is there already takes it out. */
  private choose(hero: HeroVo): void {
    const { slot } = this;
    if (hero.zhen === slot) {
      HeroService.ins().onReqShangZheng(slot, 0);
      return;
    }
    const current = HeroModel.ins().getZhengInfo(slot);
    const isInOtherSlot = hero.zhen > 0;
    const isWeaker = current !== null && current.level > hero.level;
    if (isInOtherSlot || isWeaker) return;
    HeroService.ins().onReqShangZheng(slot, hero.id);
    moveSkillInPlan(slot, hero.skillId);
    SkillService.ins().savePlans();
  }

  private emptySlot(): void {
    HeroService.ins().onReqShangZheng(this.slot, 0);
    const { plans } = SkillModel.ins();
    plans.saveHeroSkillSet(plans.currUseSkillPlan, this.slot - 1, 0);
    SkillService.ins().savePlans();
  }
}
