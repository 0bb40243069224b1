import { notices } from '../../../core/notices';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import {
  type UI_CostButton,
  UI_HeroHeadTabBtn,
  UI_HeroStarPanel,
  UI_HeroStarTabBtn,
} from '../../../gen/Hero';
import { HeroModel } from '../../../model/companion/HeroModel';
import { HeroService } from '../../../model/companion/HeroService';
import { getTabAllHero, type HeroTabVo, TabType } from '../../../model/companion/heroLists';
import {
  type HeroInfoRow,
  type HeroStarRow,
  type ItemCost,
  starRow,
} from '../../../model/companion/heroTables';
import type { UiObject } from '../../../toolkit';
import { canPay, showCost } from '../../../ui/costs';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { helpOnClick } from '../../../ui/helpOnClick';
import { TipManager } from '../../../ui/tips/TipManager';
import type { HeroHeadTabBtn } from './HeroHeadTabBtn';
import { showStars } from './stars';
import {
  attackLabel,
  attackText,
  defenceText,
  growthText,
  type SpecialAttribute,
  specialOf,
} from './starTexts';

/** Pages of the panel. `missing`: the player doesn't have the companion. */
const State = { growing: 0, highestStar: 1, missing: 2 } as const;
/** Pages of an attribute's line: with the values of two stars, or only with the present value. */
const Columns = { both: 0, present: 1 } as const;
/** Stands for "no group", "no companion", "no star" and "no key". */
const NONE = -1;
/** The effect over a new star: its id, and its position relative to the star. */
const STAR_EFFECT = { id: 41, x: 52, y: 14 };
/** Milliseconds between the start of the effect for a new star and the change of the panel. */
const REFRESH_MS = 300;

/**
 * The page with the list of all companions, by groups. It shows the chosen companion with the attributes and the price
 * of its next star.
 */
export class HeroStarPanel extends UI_HeroStarPanel {
  /** The lines of the list: the titles of all groups, and the companions of the open group. */
  private rows: HeroTabVo[] = [];
  /** Number of the open group. */
  private tabQue = NONE;
  private currHeroId = NONE;
  private cost: readonly ItemCost[] = [];
  /** Key of the feature of the game through which the player can get the companion. */
  private currOpenKId = NONE;
  /** Number that the window of this feature needs to show the companion. */
  private currOpenPop = 0;
  /** The companion's skill at its present level. */
  private currSkillId = NONE;
  /** The companion's skill at its first level. Each level has an id of its own; they follow each other. */
  private initSkill = 0;
  /** The companion's star when the player asked for the next one; `NONE` if he hasn't asked. */
  private starBefore = NONE;
  /** Whether the effect for a new star is playing. The panel changes after it. */
  private isCelebrating = false;
  private light!: UiEffect;

  initPanel(open = true, _heroId = NONE): void {
    this.m_hero.initPanel(open);
    if (open) {
      this.upPanel(true);
      return;
    }
    this.currSkillId = NONE;
    this.currHeroId = NONE;
    this.starBefore = NONE;
    this.isCelebrating = false;
    this.light.clear();
    TimerManager.clearAll(this);
  }

  /** Shows all data again. With `rebuild`, the first companion that can get a new star is chosen. */
  upPanel(rebuild = false): void {
    if (this.isCelebrating) return;
    if (this.hasNewStar()) {
      this.celebrate();
      return;
    }
    if (rebuild) {
      this.chooseReady();
    } else {
      this.m_heroList.refresh();
      const entry = this.findChosen();
      if (entry) this.showHero(entry);
    }
    this.m_hero.upRed();
  }

  /** Updates the red dots after the bag has changed. */
  upMaterList(): void {
    this.m_heroList.refresh();
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.light = new UiEffect(this.m_model);
    this.m_hero.m_c2.selectedIndex = 1;
    helpOnClick(this.m_tipsBtn);
    const list = this.m_heroList;
    list.itemProvider = (i) =>
      this.rows[i]?.type === TabType.group ? UI_HeroStarTabBtn.URL : UI_HeroHeadTabBtn.URL;
    list.itemRenderer = (i, cell) => this.showRow(this.rows[i], cell);
    list.selectMode = 'none';
    list.listen('clickItem', this, ({ index }) => this.onRow(this.rows[index]));
    this.m_costList.itemRenderer = (i, cell) => this.showCostItem(this.cost[i], cell);
    this.m_upBtn.onClick(this, this.raiseStar);
    this.m_goBtn.onClick(this, this.openWayToGet);
    this.m_skill1.onClick(this, () => this.showSkillTip(0));
    this.m_skill2.onClick(this, () => this.showSkillTip(1));
  }

  /** Opens the group of the first companion that can get a new star, or else the first group. */
  private chooseReady(): void {
    const isReady = ({ heroId }: HeroTabVo) => HeroModel.ins().hasRedByHeroId(heroId);
    const groups = getTabAllHero();
    const group = groups.find(({ subList }) => subList.some(isReady)) ?? groups[0];
    if (group) this.openGroup(group.tabQue, group.subList.find(isReady) ?? group.subList[0]);
  }

  /** Opens a group in place of the present one; `NONE` closes it. A companion is shown only if `chosen` is given. */
  private openGroup(tabQue: number, chosen?: HeroTabVo): void {
    this.tabQue = tabQue;
    this.rows = getTabAllHero().flatMap((group) =>
      group.tabQue === tabQue ? [group, ...group.subList] : [group],
    );
    if (chosen) {
      this.currHeroId = chosen.heroId;
      this.starBefore = NONE;
    }
    this.m_heroList.numItems = this.rows.length;
    if (!chosen) return;
    const row = this.rows.findIndex(({ heroId }) => heroId === chosen.heroId);
    // One row less, so that the title of the group stays visible above its first companion.
    this.m_heroList.scrollTo(Math.max(row - 1, 0), { animated: true, asFirst: true });
    this.showHero(chosen);
  }

  private showRow(entry: HeroTabVo, cell: UiObject): void {
    if (entry.type === TabType.group) {
      const title = cell as UI_HeroStarTabBtn;
      title.m_c1.selectedIndex = entry.tabQue - 1;
      title.m_isRed.selectedIndex = HeroModel.ins().hasTypeQueRed(entry.tabQue) ? 1 : 0;
      title.selected = entry.tabQue === this.tabQue;
      return;
    }
    const row = cell as HeroHeadTabBtn;
    row.setData(entry);
    row.selected = entry.heroId === this.currHeroId;
  }

  /** A click on a title opens or closes its group; a click on a companion shows it. */
  private onRow(entry: HeroTabVo | undefined): void {
    if (!entry) return;
    if (entry.type === TabType.group) {
      if (entry.tabQue === this.tabQue) this.openGroup(NONE);
      else this.openGroup(entry.tabQue, entry.subList[0]);
      return;
    }
    this.currHeroId = entry.heroId;
    this.starBefore = NONE;
    this.m_heroList.refresh();
    this.showHero(entry);
  }

  /** The chosen companion. Its group may be closed. */
  private findChosen(): HeroTabVo | undefined {
    const isChosen = ({ heroId }: HeroTabVo) => heroId === this.currHeroId;
    const companions = getTabAllHero().flatMap(({ subList }) => subList);
    return this.rows.find(isChosen) ?? companions.find(isChosen);
  }

  private showHero(entry: HeroTabVo): void {
    const model = HeroModel.ins();
    this.m_hero.setHeroStarVo(entry);
    const row = model.getHeroCfg(entry.heroId);
    const owned = model.getHeroSInfo(entry.heroId);
    const star = owned?.star ?? 0;
    const now = starRow(entry.heroId, star);
    if (!row || !now) return;
    const next = starRow(entry.heroId, star + 1);
    this.m_c1.selectedIndex = row.quality === 1 ? 0 : 1;
    const ownedState = next ? State.growing : State.highestStar;
    this.m_c2.selectedIndex = owned ? ownedState : State.missing;
    if (!owned) this.showWayToGet(row);
    showStars(this.m_starList, row.maxStar + 1, owned ? star + 1 : 0);
    this.showSkills(now, next);
    // A companion that the player doesn't have shows only what its first star gives.
    const reachable = owned ? next : undefined;
    this.showAttributes(now, reachable);
    this.showSpecial(row, specialOf(now, next), reachable !== undefined);
    this.cost = reachable ? now.cost : [];
    this.m_costList.numItems = this.cost.length;
  }

  /** Shows the companion's skill now and at the next star. */
  private showSkills(now: HeroStarRow, next: HeroStarRow | undefined): void {
    const skill = skillOf(now);
    this.currSkillId = skill.id;
    this.initSkill = HeroModel.ins().getHeroCfg(this.currHeroId)?.skill ?? 0;
    this.m_skill1.show(skill.id, this.initSkill, skill.level);
    if (!next) return;
    const nextSkill = skillOf(next);
    this.m_skill2.show(nextSkill.id, this.initSkill, nextSkill.level);
  }

  private showAttributes(now: HeroStarRow, next: HeroStarRow | undefined): void {
    this.m_huan2.title = attackLabel();
    const lines = [
      [this.m_huan1, growthText],
      [this.m_huan2, attackText],
      [this.m_huan3, defenceText],
    ] as const;
    for (const [line, textOf] of lines) {
      line.m_c1.selectedIndex = next ? Columns.both : Columns.present;
      line.m_att1.text = textOf(now);
      line.m_att2.text = textOf(next ?? now);
    }
  }

  /** Shows the special attribute. Its name comes from the companion's row or, without one, from a picture. */
  private showSpecial(
    { special: name }: HeroInfoRow,
    special: SpecialAttribute | null,
    hasNext: boolean,
  ): void {
    const columns = hasNext ? Columns.both : Columns.present;
    this.m_c3.selectedIndex = special ? 1 : 0;
    this.m_c4.selectedIndex = name ? 1 : 0;
    this.m_huan4.title = name ? `${name}：` : '';
    this.m_huan4.m_c1.selectedIndex = columns;
    this.m_huan4.m_att1.text = special?.now ?? '';
    this.m_huan4.m_att2.text = special?.next ?? '';
    this.m_attMc.m_c2.selectedIndex = columns;
    if (!special) return;
    this.m_attMc.m_c1.selectedIndex = special.label - 1;
    this.m_attMc.m_currTxt.text = special.now;
    this.m_attMc.m_nextTxt.text = special.next;
  }

  private showCostItem(cost: ItemCost, cell: UI_CostButton): void {
    showCost(cell, cost);
    cell.m_tips.visible = false;
  }

  /** Shows the tip of a skill's level: 0 is the present one, 1 the next one. */
  private showSkillTip(further: number): void {
    const id = this.currSkillId + further;
    if (this.currSkillId > 0) TipManager.ins().showSkillTip(id, id - this.initSkill + 1);
  }

  private raiseStar(): void {
    // Until the effect is over, the panel still shows the price of the last star.
    if (this.isCelebrating) return;
    if (this.currHeroId <= 0 || !canPay(this.cost)) return;
    this.starBefore = HeroModel.ins().getHeroStar(this.currHeroId);
    HeroService.ins().onUpStar(this.currHeroId);
  }

  /** Whether the companion has got the star for which the player has asked. */
  private hasNewStar(): boolean {
    return this.starBefore !== NONE && HeroModel.ins().getHeroStar(this.currHeroId) > this.starBefore;
  }

  private celebrate(): void {
    this.isCelebrating = true;
    const newStar = this.m_starList.getItem(this.starBefore + 1);
    this.starBefore = NONE;
    this.light.play(STAR_EFFECT.id, { x: (newStar?.x ?? 0) + STAR_EFFECT.x, y: STAR_EFFECT.y });
    TimerManager.once(REFRESH_MS, this, this.endCelebration);
  }

  private endCelebration(): void {
    this.isCelebrating = false;
    this.upPanel();
  }

  /**
   * Names a feature of the game through which the player can get the companion, if possible one that is open to him.
   */
  private showWayToGet({ item: keys = [], propsid = 0 }: HeroInfoRow): void {
    const windows = ViewOpenManager.ins();
    const openKey = keys.find((key) => windows.isOpenByOnlyId(key));
    this.currOpenKId = openKey ?? NONE;
    this.currOpenPop = propsid;
    const name = windows.getOpenNameByOnlyId(openKey ?? keys[0] ?? 0);
    this.m_tipsTxt.text = Lang.get('huanshen_gain', name);
  }

  private openWayToGet(): void {
    const windows = ViewOpenManager.ins();
    const info = this.currOpenKId > 0 ? windows.getOpenDataByOnlyId(this.currOpenKId)?.info : undefined;
    if (!info) {
      notices.tip(Lang.get('huanshen_gainopen'));
      return;
    }
    // The last argument makes `isOpenByWinId` tell the player why he can't open the window yet.
    const isOpen = windows.isOpenByWinId(info.mid, info.subType, -1, true);
    if (isOpen) windows.openWindow(info.mid, { tab: info.subType, data: this.currOpenPop });
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroStarPanel.URL]: HeroStarPanel;
  }
}

/** The skill of a companion at a star: the active one, or the passive one if it has no active one yet. */
function skillOf({ skill, skillLevel, skill2, skillLevel2 }: HeroStarRow): { id: number; level: number } {
  return skillLevel > 0 ? { id: skill, level: skillLevel } : { id: skill2, level: skillLevel2 };
}
