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

const NAMES: Record<number, string> = { 1: '登录', 2: '等级', 3: '领主', 4: '强化', 5: '攻击' };
const PICTURE = 'logo_10';
const Page = { medal: 0, honour: 1 } as const;

/** The medal, and the achievements whose honour pays for it. */
export class MedalView extends BaseView<UI_MedalView> {
  private category = 0;
  /** What waited for the player when the window last looked. */
  private waiting: { awards: string; isLevel: boolean } | null = null;

  constructor() {
    super(UI_MedalView);
    this.modal = true;
    MedalBinder.bindAll();
    Packages.bind(UI_Component1.URL, MedalPage);
    Packages.bind(UI_Button6.URL, HonorItem);
  }

  override InitUI(): void {
    const { m_exchangeBtn, m_labellist, m_honorView, m_view } = this.view;
    m_exchangeBtn.icon = ResUrl.getUiImageUrl(PICTURE, 'medal');
    m_labellist.itemRenderer = (i, cell) => this.showCategory(this.categories[i], cell as UI_Button9);
    m_labellist.numItems = this.categories.length;
    m_labellist.selectedIndex = 0;
    m_honorView.m_list.itemRenderer = (i, cell) => (cell as HonorItem).setData(this.achievements[i]);
    m_honorView.m_list.setVirtual();
    m_labellist.listen('clickItem', this, this.onCategory);
    m_view.listen('change', this, () => {
      if (m_view.selectedIndex === Page.medal) m_labellist.clearSelection();
    });
    this.center(true);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(MedalEvent.GET_MEDAL, this.showMedal);
    scope.on(MedalEvent.SHOW_MEDAL_ANI, () => this.page.flare());
    scope.on(operationEvents.PLAYER_LEVEL_UP, this.recheck);
    for (const event of [
      MedalEvent.UPDATE_MEDAL_DATA,
      operationEvents.PLAYER_ACHIEVE_LOGINDAY_UP,
      operationEvents.PLAYER_ACHIEVE_KILLBOSSNUM_UP,
    ])
      scope.on(event, this.recheck);
    MedalService.ins().reqMedal();
    MedalService.ins().askForMedals();
    this.category = this.categories[Math.max(this.view.m_labellist.selectedIndex, 0)];
    this.waiting = null;
    this.recheck();
    this.view.m_honorView.m_list.scrollToTop();
  }

  override onHide(): void {
    this.page.leave();
  }

  private get page(): MedalPage {
    return this.view.m_medalview as MedalPage;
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
    cell.m_isred.selectedIndex = MedalModel.ins().hasGainAward(category) === -1 ? 0 : 1;
  }

  private onCategory(): void {
    this.category = this.categories[this.view.m_labellist.selectedIndex];
    this.view.m_view.selectedIndex = Page.honour;
    this.showHonour();
  }

  /** Turns to where something is waiting for the player; what has waited already leaves him where he looks. */
  private recheck(): void {
    this.showMedal();
    const { waiting } = this;
    const awards = this.categories.filter((one) => MedalModel.ins().hasGainAward(one) !== -1).join();
    const isLevel = this.page.canLevelUp;
    this.waiting = { awards, isLevel };
    if (awards !== waiting?.awards || (isLevel && !waiting.isLevel)) this.turn();
    this.view.m_labellist.refresh();
    this.showHonour();
  }

  private turn(): void {
    const { m_labellist, m_view } = this.view;
    const model = MedalModel.ins();
    const next = model.getNextAward();
    if (next !== -1 && model.hasGainAward(this.category) === -1) {
      this.category = next;
      m_labellist.selectedIndex = this.categories.indexOf(next);
    }
    if (next !== -1) m_view.selectedIndex = Page.honour;
    else if (this.page.canLevelUp) m_view.selectedIndex = Page.medal;
  }

  private showMedal(): void {
    this.page.update();
    this.view.m_total.text = `${MyDetailService.ins().medal.cvalue}`;
    this.view.m_exchangeBtn.m_isred.selectedIndex = this.page.canLevelUp ? 1 : 0;
  }

  private showHonour(): void {
    const { m_list } = this.view.m_honorView;
    m_list.numItems = this.achievements.length;
  }
}
