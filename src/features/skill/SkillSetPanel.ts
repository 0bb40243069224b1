import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { ResUrl } from '../../core/ResUrl';
import { Scope } from '../../core/Scope';
import { type UI_HeroSetSkillNode, type UI_SkillBtn, UI_SkillSetNewPanel } from '../../gen/Skill';
import { HeroEvent } from '../../model/companion/HeroEvent';
import { getHasHeroSkill } from '../../model/companion/heroLists';
import { HERO_KEYS } from '../../model/skill/heroKeys';
import { SkillEvent } from '../../model/skill/SkillEvent';
import { SkillModel } from '../../model/skill/SkillModel';
import { SkillService } from '../../model/skill/SkillService';
import { skillSpots } from '../../model/skill/skillSpots';
import type { SkillsRow } from '../../model/skill/skillTables';
import type { ItemClick } from '../../toolkit';
import { TipManager } from '../../ui/tips/TipManager';
import { HeroSide } from './HeroSide';
import { WheelSide } from './WheelSide';

/** Page that the rows of the skill list have on this panel. */
const SET_LIST = 1;
/** Half the size of an icon in pixels: icons fly from the middle of the clicked one. */
const HALF_ICON = 30;
/** Keys of the slots in `skillSpots.Q_UI_POSS`: positions for the player's skills, quick keys for companion skills. */
const PLACES = [1, 2, 3, 4, 5, ...HERO_KEYS];
/** Pages of a row that tell whether the skill has a slot. The plain attack needs none. */
const Placed = { no: 0, attack: 1, yes: 2 } as const;

/** The page on which the player puts his skills and those of his companions into three plans. */
export class SkillSetPanel extends UI_SkillSetNewPanel {
  private wheel!: WheelSide;
  private heroes!: HeroSide;
  private skills: SkillsRow[] = [];
  private heroSkills: readonly number[] = [];
  /** Index of the shown plan. */
  private page = 0;
  private readonly scope = new Scope(this);

  protected override onConstruct(): void {
    // An earlier panel may have shown another plan last. This panel begins with the first plan.
    SkillModel.ins().plans.currUISkillPlan = this.page + 1;
    const events = { onChoice: () => this.showLists(), onChanged: () => this.publish() };
    const { m_skill1, m_skill2, m_skill3, m_skill4, m_skill5, m_hero1, m_hero2, m_hero3 } = this;
    this.wheel = new WheelSide([m_skill1, m_skill2, m_skill3, m_skill4, m_skill5], events);
    this.heroes = new HeroSide([m_hero1, m_hero2, m_hero3], {
      onChoice: events.onChoice,
      onChanged: () => this.showHeroes(),
    });
    this.m_skilllist.renderOwner = this;
    this.m_heroSkill.renderOwner = this;
    this.m_skilllist.itemRenderer = this.showSkill;
    this.m_heroSkill.itemRenderer = this.showHeroSkill;
    this.m_skilllist.listen('clickItem', this, this.onSkill);
    this.m_heroSkill.listen('clickItem', this, this.onHeroSkill);
    this.m_sceneBtn.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL_SCENE));
    this.m_keyBtn.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_SKILL_KEY));
    this.m_openBtn.onClick(this, this.useThisPlan);
    this.m_c1.listen('change', this, this.onPage);
  }

  initPanel(): void {
    const { scope } = this;
    scope.on(SkillEvent.UP_SKILL_SET_PANEL_SKILL, this.showPlan);
    scope.on(SkillEvent.UP_SKILL_SET_PANEL_HERO_SKILL, this.showHeroes);
    scope.on(operationEvents.UPDATE_QUICKKEY, this.showHeroes);
    scope.on(HeroEvent.ON_HERO_ZHENG_INFO, () => this.heroes.showLocks());
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.showTabs);
    scope.on(GameEvent.PLAYER_TURN_LEVEL_UP, this.showTabs);
    const slots = [...this.wheel.slots, ...this.heroes.slots];
    for (const [i, slot] of slots.entries()) skillSpots.Q_UI_POSS[PLACES[i]] = slot.toStage(0, 0);
    this.heroes.showLocks();
    this.upGridLock();
    this.showTabs();
    this.showPlan();
  }

  onRemove(): void {
    SkillService.ins().savePlans();
    this.scope.release();
    skillSpots.CLICK_POS = null;
    this.clearChoices();
  }

  upQuickSkill(): void {
    this.showPlan();
  }

  upGridLock(): void {
    this.wheel.showLocks();
  }

  /** Shows another plan. If that plan isn't open yet, the player is told why and the old one stays. */
  private onPage(): void {
    const page = this.m_c1.selectedIndex;
    if (page === this.page) return;
    if (!SkillModel.ins().checkSkillTab(page)) {
      this.m_c1.selectedIndex = this.page;
      return;
    }
    this.page = page;
    SkillModel.ins().plans.currUISkillPlan = page + 1;
    this.clearChoices();
    this.showPlan();
  }

  private clearChoices(): void {
    this.wheel.clear();
    this.heroes.clear();
    this.m_skilllist.clearSelection();
    this.m_heroSkill.clearSelection();
  }

  private showTabs(): void {
    for (const [i, tab] of [this.m_tab0, this.m_tab1, this.m_tab2].entries())
      tab.grayed = !SkillModel.ins().getIsOpenSkillTab(i);
  }

  /** Makes the shown plan the one that the player fights with. */
  private useThisPlan(): void {
    const { currUISkillPlan, currUseSkillPlan } = SkillModel.ins().plans;
    if (currUISkillPlan === currUseSkillPlan || SkillService.ins().onChangePlan(currUISkillPlan))
      notices.tip('启用成功');
  }

  /** The skills of the plan have changed: saves them, and updates the skill bar if it shows this plan. */
  private publish(): void {
    const { currUISkillPlan, currUseSkillPlan } = SkillModel.ins().plans;
    this.showPlan();
    if (currUISkillPlan === currUseSkillPlan) Observer.ins().notify(SkillEvent.UP_QUICK_SKILL_PANEL);
    SkillService.ins().savePlans();
  }

  private showPlan(): void {
    this.skills = SkillModel.ins().learned.getSkillUIByTab(0, -1, -1, 1);
    this.wheel.show();
    this.showHeroes();
  }

  private showHeroes(): void {
    this.heroSkills = getHasHeroSkill();
    this.heroes.show();
    this.showLists();
  }

  /** Fills both lists, and selects the chosen skills in them. */
  private showLists(): void {
    const { wheel, heroes } = this;
    const isSameAs = (chosen: number) => (id: number) =>
      chosen > 0 && SkillModel.ins().records.isSameSkill(id, chosen);
    this.m_skilllist.numItems = this.skills.length;
    this.m_heroSkill.numItems = this.heroSkills.length;
    const skillIds = this.skills.map(({ id }) => id);
    this.m_skilllist.selectedIndex = skillIds.findIndex(isSameAs(wheel.chosenSkill));
    this.m_heroSkill.selectedIndex = this.heroSkills.findIndex(isSameAs(heroes.chosenSkill));
  }

  private showSkill(index: number, row: UI_SkillBtn): void {
    const { id, name, subType, generalAttack } = this.skills[index];
    const isAttack = generalAttack === 1;
    let placed: number = this.wheel.isPlaced(id) ? Placed.yes : Placed.no;
    if (isAttack) placed = Placed.attack;
    row.m_c4.selectedIndex = SET_LIST;
    row.m_c1.selectedIndex = 1;
    row.m_c2.selectedIndex = subType === 0 ? 1 : 0;
    row.m_c3.selectedIndex = placed;
    row.m_skillName.text = name;
    row.m_sred.text = '';
    row.m_red.visible = false;
    row.m_red2.visible = !isAttack && this.wheel.isCandidate(id);
    const icon = row.m_icons;
    icon.isAccept = false;
    icon.setSkillId(id);
    icon.initDrag();
  }

  private showHeroSkill(index: number, row: UI_HeroSetSkillNode): void {
    const id = this.heroSkills[index];
    row.m_skillNameTxt.text = SkillModel.ins().records.getSkillNewById(id)?.name ?? '';
    row.m_c3.selectedIndex = this.heroes.isPlaced(id) ? 1 : 0;
    row.m_c4.selectedIndex = this.heroes.isCandidate(id) ? 1 : 0;
    const icon = row.m_skill;
    icon.isAccept = false;
    icon.setSkillId(id, undefined, true);
    icon.initDrag();
  }

  /** The first click on a skill chooses it; the second one shows its tip. */
  private onSkill({ index, item }: ItemClick): void {
    const { id } = this.skills[index];
    if (id === this.wheel.chosenSkill) {
      TipManager.ins().showSkillTip(id, -1, 'left');
      return;
    }
    const spot = item.toStage(0, 0);
    skillSpots.CLICK_POS = spot;
    this.fly(id, spot, this.wheel.clickSkill(id));
  }

  private onHeroSkill({ index, item }: ItemClick): void {
    const id = this.heroSkills[index];
    if (id === this.heroes.chosenSkill) {
      TipManager.ins().showSkillTip(id, -1, 'left', true);
      return;
    }
    const spot = item.toStage(0, 0);
    skillSpots.CLICK_POS_HERO = spot;
    const slot = this.heroes.clickSkill(id);
    this.fly(id, spot, slot < 0 ? slot : this.wheel.slots.length + slot);
  }

  /** Flies a skill's icon to the slot that it went into. `slot` counts the slots of both sides; −1 for none. */
  private fly(skill: number, from: { x: number; y: number }, slot: number): void {
    if (slot < 0) return;
    const icon = SkillModel.ins().records.getSkillNewById(skill)?.initSkill ?? skill;
    const url = ResUrl.getUiImageUrl(icon, 'skill');
    const to = skillSpots.Q_UI_POSS[PLACES[slot]] ?? null;
    notices.flyPicture(url, from.x + HALF_ICON, from.y + HALF_ICON, to);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_SkillSetNewPanel.URL]: SkillSetPanel;
  }
}
