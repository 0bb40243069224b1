import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { UI_rankSubPanel } from '../../../gen/ServerStart';
import type { RankItem } from './RankItem';
import { ServerStartBinderEx } from './ServerStartBinderEx';

const PLACES = 10;

/** All places of a ranking that get something. */
export class RankInfoDetailView extends BaseView<UI_rankSubPanel> {
  constructor() {
    super(UI_rankSubPanel);
    this.modal = true;
    ServerStartBinderEx.bindAll();
    this.addSource(new PackageSource('Rank'));
  }

  override InitUI(): void {
    this.view.m_infoList.itemRenderer = (i, cell) => (cell as RankItem).setPlace(i + 1);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(KaiFuEvent.UPDATE_RANK_PANEL_INFO, this.draw);
    this.draw();
    this.view.m_infoList.scrollToTop();
  }

  private draw(): void {
    this.view.m_infoList.numItems = PLACES;
  }
}
