import { ConfigData } from '../../../core/ConfigData';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { FurnaceBinder, UI_JewelBag, type UI_JewelbagItem } from '../../../gen/Furnace';
import { JewelModel } from '../../../model/equipment/JewelModel';
import { BagModel } from '../../../model/item/BagModel';
import { BagEvent } from '../../../model/item/events';
import type { SItem } from '../../../model/item/SItem';
import { RoleModel } from '../../../model/role/RoleModel';

/** The attribute that the jewels on each tab raise. The first tab has none, because it shows all jewels. */
const COLUMNS = ['maxAttack', 'maxDefence', 'hp', 'crit', 'critHurt', 'defenceIgnore'];
/** Arrow on a jewel that would be an improvement. */
const BETTER = 'ui://Common/icon_item_higher';

const levelOf = ({ getLocalInfo: row }: SItem) => row?.itemlevel ?? 0;

/** The jewel bag. It holds jewels that aren't set into equipment; those with the highest level come first. */
export class JewelBagView extends BaseView<UI_JewelBag> {
  private jewels: readonly SItem[] = [];

  constructor() {
    super(UI_JewelBag);
    FurnaceBinder.bindAll();
  }

  override InitUI(): void {
    const { m_frame, m_list, m_subTab } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    m_list.itemRenderer = (i, cell) => this.renderListItem(i, cell);
    m_subTab.listen('change', this, this.onTabChangeHander);
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(BagEvent.BAG_DATA_UPDATE, () => this.scope.inNextFrame(this.updateBag));
    this.onTabChangeHander();
  }

  override onHide(): void {
    JewelModel.ins().resetNewAddJewel();
  }

  /** Lists the jewels of the chosen tab, beginning at the top. */
  private onTabChangeHander(): void {
    this.updateBag();
    this.view.m_list.scrollToTop();
  }

  private updateBag(): void {
    const model = JewelModel.ins();
    const { m_subTab, m_list, m_packNum, m_jobTag } = this.view;
    const column = COLUMNS[m_subTab.selectedIndex - 1];
    const all = model.getJewelBagContainerList();
    const jewels = column ? model.getJewelSortsByAttr(column) : all;
    this.jewels = jewels.sort((a, b) => levelOf(b) - levelOf(a));
    m_list.numItems = model.onePageNum;
    m_packNum.text = `${all.length}/${model.onePageNum}`;
    const { job } = RoleModel.ins().info;
    m_jobTag.text = job ? Lang.get(`jewel_attr_job${job}`) : '';
  }

  /** Shows a jewel or an empty cell. New jewels have a mark, and jewels that would be an improvement an arrow. */
  private renderListItem(index: number, cell: UI_JewelbagItem): void {
    const jewel = this.jewels[index];
    const grid = cell.m_item;
    grid.setData(jewel, index + 1, BagModel.ID_PACK);
    cell.m_isnew.selectedIndex = jewel && JewelModel.ins().isNewAdd(jewel.id) ? 1 : 0;
    grid.m_conImg.url = BETTER;
    grid.m_conImg.visible = jewel !== undefined && isImprovement(jewel);
  }
}

/** Whether a jewel is better than one of its kind in the equipment, or there is an empty hole for it. */
function isImprovement({ configId }: SItem): boolean {
  const model = JewelModel.ins();
  const kind = ConfigData.ins().JewelType[configId]?.jewelType;
  if (kind === undefined) return false;
  return model.checkJewelMoreLevel(configId) || model.hasHoldNotEmbeded(model.getEquipPosByJewelType(kind));
}
