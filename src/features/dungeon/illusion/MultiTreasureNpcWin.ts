import { ColorConst } from '../../../core/ColorConst';
import { ConfigData } from '../../../core/ConfigData';
import { MultiTreasureEvent } from '../../../core/events/MultiTreasureEvent';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { BaseView } from '../../../core/windows/BaseView';
import { BossnpcBinder, UI_BossnpcView } from '../../../gen/Bossnpc';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { journey } from '../../../model/map/journey';
import { showRewards } from '../../../ui/rewards';
import { TipManager } from '../../../ui/tips/TipManager';
import { showDescription } from '../bosses/npc/showDescription';
import { MultiTreasureService } from './MultiTreasureService';

/** Page of the window for the illusion realm. Maps of bosses use the same layout. */
const REALM_PAGE = 2;
/** Page of the price that shows the icon of the item. */
const PICTURE_PAGE = 1;

/** Shows the map of the illusion realm that an item opens. The player can enter it, which costs the item. */
export class MultiTreasureNpcWin extends BaseView<UI_BossnpcView> {
  constructor() {
    super(UI_BossnpcView);
    BossnpcBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_con.onClick(this, this.enter);
  }

  override onShown(): void {
    this.scope.on(MultiTreasureEvent.MultiTreasureChanged, this.hide);
    this.scope.on(ItemEvent.GET_ITEM_CHANGE, this.fill);
    this.fill();
  }

  override onReopened(): void {
    this.fill();
  }

  private get itemId(): number {
    return Number((this.data as { data?: unknown } | null)?.data) || 0;
  }

  /** Id of the map that the item opens; 0 for none. */
  private get map(): number {
    return Number(ConfigData.ins().ItemCfg[this.itemId]?.useParams[0]) || 0;
  }

  private fill(): void {
    const { view, itemId, map } = this;
    const item = ConfigData.ins().ItemCfg[itemId];
    const row = ConfigData.ins().WorldMapInfo[map];
    const realm = firstBy(ConfigData.ins().HitVcoin, { mapId: map });
    const owned = BagModel.ins().getItemCount(itemId);
    view.m_frame.title = '幻境地图';
    view.m_c1.selectedIndex = REALM_PAGE;
    view.m_c2.selectedIndex = PICTURE_PAGE;
    view.m_mapname.text = row?.areaName ?? '';
    view.m_conditionDes.text = '进入消耗：';
    view.m_condition.text = item ? `${item.name1} 1/${owned}` : '';
    view.m_condition.color = owned > 0 ? ColorConst.UI_GREEN : ColorConst.RED;
    view.m_costItem.url = item ? ResUrl.getItemIconUrl(item.displayId) : '';
    view.m_conTxt.text = '';
    view.m_con.title = '进入地图';
    view.m_map.url = row ? ResUrl.getSceneMosicaUrl(row.screenId) : '';
    showDescription(view, realm?.text ?? '');
    showRewards(view.m_list3, realm?.preview.map((id) => [id, 1] as const) ?? []);
  }

  private enter(): void {
    if (!this.map) return;
    if (this.map === GConst.curSceneId) notices.tip('已处于此地图，请勿重复点击');
    else journey.leave(() => this.pay());
  }

  /** Enters the map, or shows where to get the item. */
  private pay(): void {
    const { itemId } = this;
    if (BagModel.ins().getItemCount(itemId) === 0) TipManager.ins().showObtainAlert(itemId);
    else MultiTreasureService.ins().enter(itemId);
  }
}
