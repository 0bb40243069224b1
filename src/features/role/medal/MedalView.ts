import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { MedalBinder, UI_Button6, type UI_Button9, UI_Component1, UI_MedalView } from '../../../gen/Medal';
import { type Achievement, MedalModel } from '../../../model/role/MedalModel';
import { MedalEvent, MedalService } from '../../../model/role/MedalService';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { Packages } from '../../../toolkit';
import { HonorItem } from './HonorItem';
import { MedalPage } from './MedalPage';

/** Names of the categories of achievements. */
const NAMES: Record<number, string> = { 1: '登录', 2: '等级', 3: '领主', 4: '强化', 5: '攻击' };
/** Picture on the tab of the medal. */
const MEDAL_PICTURE = 'logo_10';
/** The tabs: the medal, and the achievements that give honour points for it. */
const Page = { medal: 0, achievements: 1 } as const;

/** What the player can do in the window. */
interface Offers {
  /** The categories with a reward that the player can claim, as a list with commas. */
  categories: string;
  canLevelUp: boolean;
}

/** The window with the player's medal, and with the achievements whose honour points pay for its levels. */
export class MedalView extends BaseView<UI_MedalView> {
  /** The shown category of achievements. */
  private category = 0;
  /** What the player could do when the window last checked; null when it has just opened. */
  private offers: Offers | null = null;

  constructor() {
    super(UI_MedalView);
    this.modal = true;
    MedalBinder.bindAll();
    Packages.bind(UI_Component1.URL, MedalPage);
    Packages.bind(UI_Button6.URL, HonorItem);
  }

  override InitUI(): void {
    const { m_exchangeBtn, m_labellist, m_honorView, m_view } = this.view;
    m_exchangeBtn.icon = ResUrl.getUiImageUrl(MEDAL_PICTURE, 'medal');
    m_labellist.itemRenderer = (i, cell) => this.showCategory(this.categories[i], cell);
    m_labellist.numItems = this.categories.length;
    m_labellist.selectedIndex = 0;
    m_honorView.m_list.itemRenderer = (i, cell) => cell.setData(this.achievements[i]);
    m_honorView.m_list.setVirtual();
    m_labellist.listen('clickItem', this, this.onCategory);
    m_view.listen('change', this, this.onPageChange);
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(MedalEvent.GET_MEDAL, this.showMedal);
    scope.on(MedalEvent.SHOW_MEDAL_ANI, () => this.page.playEffect());
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.update);
    scope.on(MyselfEvent.MONEY_CHANGE, this.onMoney);
    scope.on(MedalEvent.UPDATE_MEDAL_DATA, this.update);
    scope.on(operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP, this.update);
    scope.on(operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP, this.update);
    MedalService.ins().reqMedal();
    MedalService.ins().askForMedals();
    this.category = this.categories[Math.max(this.view.m_labellist.selectedIndex, 0)];
    this.offers = null;
    this.update();
    this.view.m_honorView.m_list.scrollToTop();
  }

  override onHide(): void {
    this.page.clear();
  }

  private get page(): MedalPage {
    return this.view.m_medalview;
  }

  private get categories(): number[] {
    return MedalModel.ins().medalTypeArr;
  }

  private get achievements(): readonly Achievement[] {
    return MedalModel.ins().medalObj.get(this.category) ?? [];
  }

  private showCategory(category: number, cell: UI_Button9): void {
    cell.text = NAMES[category] ?? '';
    cell.icon = ResUrl.getUiImageUrl(`s_${category}`, 'medal');
    cell.m_isred.selectedIndex = hasReward(category) ? 1 : 0;
  }

  private onCategory(): void {
    this.category = this.categories[this.view.m_labellist.selectedIndex];
    this.view.m_view.selectedIndex = Page.achievements;
    this.showAchievements();
  }

  private onPageChange(): void {
    const { m_labellist, m_view } = this.view;
    if (m_view.selectedIndex === Page.medal) m_labellist.clearSelection();
  }

  /** Shows changed data. If the player can do something new, the window turns to it; otherwise it stays on its tab. */
  private update(): void {
    this.showMedal();
    const before = this.offers;
    const categories = this.categories.filter(hasReward).join();
    const { canLevelUp } = this.page;
    this.offers = { categories, canLevelUp };
    const isNew = categories !== before?.categories || (canLevelUp && !before.canLevelUp);
    if (isNew) this.turnToOffer();
    this.view.m_labellist.refresh();
    this.showAchievements();
  }

  /** Turns to a category with a reward or, if there is none, to the medal when its level can be raised. */
  private turnToOffer(): void {
    const { m_labellist, m_view } = this.view;
    const next = MedalModel.ins().getNextAward();
    if (next === -1) {
      if (this.page.canLevelUp) m_view.selectedIndex = Page.medal;
      return;
    }
    if (!hasReward(this.category)) {
      this.category = next;
      m_labellist.selectedIndex = this.categories.indexOf(next);
    }
    m_view.selectedIndex = Page.achievements;
  }

  private showMedal(): void {
    this.page.update();
    this.view.m_total.text = `${MyDetailService.ins().medal.cvalue}`;
    this.showRed();
  }

  private onMoney(): void {
    this.page.updateCosts();
    this.showRed();
  }

  private showRed(): void {
    this.view.m_exchangeBtn.m_isred.selectedIndex = this.page.canLevelUp ? 1 : 0;
  }

  private showAchievements(): void {
    this.view.m_honorView.m_list.numItems = this.achievements.length;
  }
}

/** Whether the player can claim a reward in a category of achievements. */
const hasReward = (category: number): boolean => MedalModel.ins().hasGainAward(category) !== -1;
