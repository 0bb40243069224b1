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
import type { HeroPnl } from './HeroPnl';
import type { HeroSkillIcon } from './HeroSkillIcon';
import { showStars } from './stars';
import { attackLabel, attackText, defenceText, growthText, specialOf } from './starTexts';

const State = { growing: 0, top: 1, missing: 2 } as const;
const [BOTH, CURRENT] = [0, 1];
const NONE = -1;
const STAR = { effect: 41, x: 52, y: 14, refresh: 300 };

/** All companions by quality; the chosen one's star with what the next one brings and takes. */
export class HeroStarPanel extends UI_HeroStarPanel {
  /** Items that the next star takes. */
  checkMids: number[] = [];
  private rows: HeroTabVo[] = [];
  /** The group that is unfolded. */
  private tabQue = NONE;
  private currHeroId = NONE;
  private cost: readonly ItemCost[] = [];
  /** Where the companion can be had. */
  private currOpenKId = NONE;
  private currOpenPop = 0;
  /** The level of its skill that shows, and the first one of that skill. */
  private currSkillId = NONE;
  private initSkill = 0;
  /** The star from which a rise was asked for. */
  private askedAt = NONE;
  private light!: UiEffect;
  /** The new star lights up; the rest waits for it. */
  private isCelebrating = false;

  get hero(): HeroPnl {
    return this.m_hero as HeroPnl;
  }

  initPanel(open = true, _heroId = NONE): void {
    this.hero.initPanel(open);
    if (open) {
      this.upPanel(true);
      return;
    }
    this.currSkillId = this.currHeroId = this.askedAt = NONE;
    this.isCelebrating = false;
    this.light.clear();
    TimerManager.clearAll(this);
  }

  /** Shows everything anew; with `rebuild`, the first companion whose star can rise is chosen. */
  upPanel(rebuild = false): void {
    if (this.isCelebrating) return;
    if (this.askedAt !== NONE && HeroModel.ins().getHeroStar(this.currHeroId) > this.askedAt) {
      this.celebrate();
      return;
    }
    if (rebuild) {
      const groups = getTabAllHero();
      const isReady = ({ heroId }: HeroTabVo) => HeroModel.ins().hasRedByHeroId(heroId);
      const group = groups.find(({ subList }) => subList.some(isReady)) ?? groups[0];
      if (group) this.unfold(group.tabQue, group.subList.find(isReady) ?? group.subList[0]);
    } else {
      this.m_heroList.refresh();
      const entry = this.rows.find(({ heroId }) => heroId === this.currHeroId) ?? this.currentEntry();
      if (entry) this.showHero(entry);
    }
    this.hero.upRed();
  }

  /** The bag has changed. */
  upMaterList(): void {
    this.m_heroList.refresh();
    this.m_costList.refresh();
  }

  override dispose(): void {
    this.initPanel(false);
    super.dispose();
  }

  protected override onConstruct(): void {
    this.light = new UiEffect(this.m_model);
    this.hero.m_c2.selectedIndex = 1;
    helpOnClick(this.m_tipsBtn);
    const { m_heroList: list } = this;
    list.itemProvider = (i) =>
      this.rows[i]?.type === TabType.group ? UI_HeroStarTabBtn.URL : UI_HeroHeadTabBtn.URL;
    list.itemRenderer = (i, cell) => this.showRow(this.rows[i], cell);
    list.selectMode = 'none';
    list.listen<{ index: number }>('clickItem', this, ({ index }) => this.onRow(this.rows[index]));
    this.m_costList.itemRenderer = (i, cell) => {
      const node = cell as UI_CostButton;
      showCost(node, this.cost[i]);
      node.m_tips.visible = false;
    };
    this.m_upBtn.onClick(this, this.raiseStar);
    this.m_goBtn.onClick(this, this.obtain);
    for (const [k, icon] of [this.m_skill1, this.m_skill2].entries())
      icon.onClick(this, () => this.explainSkill(k));
  }

  // The list

  private unfold(tabQue: number, chosen: HeroTabVo | undefined): void {
    this.tabQue = tabQue;
    this.rows = getTabAllHero().flatMap((group) =>
      group.tabQue === tabQue ? [group, ...group.subList] : [group],
    );
    if (chosen) {
      this.currHeroId = chosen.heroId;
      this.askedAt = NONE;
    }
    this.m_heroList.numItems = this.rows.length;
    if (!chosen) return;
    // The head of its group stays in sight.
    this.m_heroList.scrollTo(Math.max(this.rows.findIndex(({ heroId }) => heroId === chosen.heroId) - 1, 0), {
      animated: true,
      asFirst: true,
    });
    this.showHero(chosen);
  }

  private showRow(entry: HeroTabVo, cell: UiObject): void {
    if (entry.type === TabType.group) {
      const head = cell as UI_HeroStarTabBtn;
      head.m_c1.selectedIndex = entry.tabQue - 1;
      head.m_isRed.selectedIndex = HeroModel.ins().hasTypeQueRed(entry.tabQue) ? 1 : 0;
      head.selected = entry.tabQue === this.tabQue;
      return;
    }
    const row = cell as HeroHeadTabBtn;
    row.setData(entry);
    row.selected = entry.heroId === this.currHeroId;
  }

  private onRow(entry: HeroTabVo | undefined): void {
    if (!entry) return;
    if (entry.type === TabType.group) {
      const isUnfolded = entry.tabQue === this.tabQue;
      this.unfold(isUnfolded ? NONE : entry.tabQue, isUnfolded ? undefined : entry.subList[0]);
      return;
    }
    this.currHeroId = entry.heroId;
    this.askedAt = NONE;
    this.m_heroList.refresh();
    this.showHero(entry);
  }

  /** The chosen companion, also while its group is folded. */
  private currentEntry(): HeroTabVo | undefined {
    const entries = getTabAllHero().flatMap(({ subList }) => subList);
    return entries.find(({ heroId }) => heroId === this.currHeroId);
  }

  // The chosen companion

  private showHero(entry: HeroTabVo): void {
    const model = HeroModel.ins();
    this.hero.setHeroStarVo(entry);
    const row = model.getHeroCfg(entry.heroId);
    const owned = model.getHeroSInfo(entry.heroId);
    const star = owned?.star ?? 0;
    const now = starRow(entry.heroId, star);
    if (!row || !now) return;
    const next = starRow(entry.heroId, star + 1);
    const isGrowing = owned !== null && next !== undefined;
    this.m_c1.selectedIndex = row.quality === 1 ? 0 : 1;
    this.m_c2.selectedIndex = !owned ? State.missing : next ? State.growing : State.top;
    if (!owned) this.showWays(row);
    showStars(this.m_starList, row.maxStar + 1, owned ? star + 1 : 0);
    this.showSkills(now, next);
    this.showAttributes(now, isGrowing ? next : undefined);
    this.showSpecial(row, now, next, isGrowing);
    this.cost = isGrowing ? now.cost : [];
    this.checkMids = this.cost.map(([item]) => item);
    this.m_costList.numItems = this.cost.length;
  }

  private showSkills(now: HeroStarRow, next: HeroStarRow | undefined): void {
    const levelOf = (row: HeroStarRow) => (row.skillLevel > 0 ? row.skillLevel : row.skillLevel2);
    this.currSkillId = now.skillLevel > 0 ? now.skill : now.skill2;
    const [current, coming] = [this.m_skill1, this.m_skill2] as HeroSkillIcon[];
    this.initSkill = HeroModel.ins().getHeroCfg(this.currHeroId)?.skill ?? 0;
    current.show(this.currSkillId, this.initSkill, levelOf(now));
    if (next) coming.show(next.skillLevel > 0 ? next.skill : next.skill2, this.initSkill, levelOf(next));
  }

  private showAttributes(now: HeroStarRow, next: HeroStarRow | undefined): void {
    this.m_huan2.title = attackLabel();
    for (const [line, textOf] of [
      [this.m_huan1, growthText],
      [this.m_huan2, attackText],
      [this.m_huan3, defenceText],
    ] as const) {
      line.m_c1.selectedIndex = next ? BOTH : CURRENT;
      line.m_att1.text = textOf(now);
      line.m_att2.text = textOf(next ?? now);
    }
  }

  private showSpecial(
    { special }: HeroInfoRow,
    now: HeroStarRow,
    next: HeroStarRow | undefined,
    isGrowing: boolean,
  ): void {
    const found = specialOf(now, next);
    this.m_c3.selectedIndex = found ? 1 : 0;
    this.m_c4.selectedIndex = special ? 1 : 0;
    this.m_huan4.title = special ? `${special}：` : '';
    this.m_attMc.m_c2.selectedIndex = this.m_huan4.m_c1.selectedIndex = isGrowing ? BOTH : CURRENT;
    this.m_huan4.m_att1.text = found?.now ?? '';
    this.m_huan4.m_att2.text = found?.next ?? '';
    if (!found) return;
    this.m_attMc.m_c1.selectedIndex = found.label - 1;
    this.m_attMc.m_currTxt.text = found.now;
    this.m_attMc.m_nextTxt.text = found.next;
  }

  private showWays({ item = [], propsid = 0 }: HeroInfoRow): void {
    const windows = ViewOpenManager.ins();
    this.currOpenKId = item.find((key) => windows.isOpenByOnlyId(key)) ?? NONE;
    this.currOpenPop = propsid;
    const name = windows.getOpenNameByOnlyId(this.currOpenKId === NONE ? (item[0] ?? 0) : this.currOpenKId);
    this.m_tipsTxt.text = Lang.get('huanshen_gain', name);
  }

  private explainSkill(further: number): void {
    const { currSkillId, initSkill } = this;
    if (currSkillId > 0)
      TipManager.ins().showSkillTip(currSkillId + further, currSkillId + further - initSkill + 1);
  }

  private raiseStar(): void {
    // The cost is still that of the last star.
    if (this.isCelebrating) return;
    if (this.currHeroId <= 0 || !canPay(this.cost)) return;
    this.askedAt = HeroModel.ins().getHeroStar(this.currHeroId);
    HeroService.ins().onUpStar(this.currHeroId);
  }

  private celebrate(): void {
    this.isCelebrating = true;
    const lit = this.m_starList.getItem(this.askedAt + 1);
    this.askedAt = NONE;
    this.light.play(STAR.effect, { x: (lit?.x ?? 0) + STAR.x, y: STAR.y });
    TimerManager.once(STAR.refresh, this, this.endCelebration);
  }

  private endCelebration(): void {
    this.isCelebrating = false;
    this.upPanel();
  }

  private obtain(): void {
    const windows = ViewOpenManager.ins();
    const { info } = (this.currOpenKId > 0 && windows.getOpenDataByOnlyId(this.currOpenKId)) || {};
    if (!info) notices.tip(Lang.get('huanshen_gainopen'));
    // What isn't open yet says why.
    else if (windows.isOpenByWinId(info.mid, info.subType, -1, true))
      windows.openWindow(info.mid, { tab: info.subType, data: this.currOpenPop });
  }
}
