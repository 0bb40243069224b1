import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { UI_rankSubPanel } from '../../../gen/ServerStart';
import { ServerStartBinderEx } from './ServerStartBinderEx';

/** Number of places that get a reward. */
const REWARDED_PLACES = 10;

/** The window with all places of a ranking race that get a reward. */
export class RankInfoDetailView extends BaseView<UI_rankSubPanel> {
  constructor() {
    super(UI_rankSubPanel);
    this.modal = true;
    ServerStartBinderEx.bindAll();
    this.addSource(new PackageSource('Rank'));
  }

  override InitUI(): void {
    this.view.m_infoList.itemRenderer = (i, cell) => cell.setPlace(i + 1);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(KaiFuEvent.UPDATE_RANK_PANEL_INFO, this.showPlaces);
    this.showPlaces();
    this.view.m_infoList.scrollToTop();
  }

  private showPlaces(): void {
    this.view.m_infoList.numItems = REWARDED_PLACES;
  }
}
