import { ConfigData } from '../../../core/ConfigData';
import { textLinks } from '../../../core/textLinks';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_SystemUpgrade, type UI_SystemUpgradeItem } from '../../../gen/Main';
import { SystemUpgradeManager } from './SystemUpgradeManager';

/**
 * Heights in pixels. The last row is larger if it offers the gifts for a first payment, and the other rows are then
 * smaller.
 */
const ROW_HEIGHT = 51;
const ROW_HEIGHT_BESIDE_CHARGE = 48;
const CHARGE_HEIGHT = 75;
/** Added to the height of a list that has only one row, in pixels. */
const SINGLE_ROW_EXTRA = 4;

/**
 * A list of the improvements that the player can make now. A click on one opens its window, and a click outside
 * closes the list.
 */
export class SystemUpgradeView extends BaseView<UI_SystemUpgrade> {
  /** Ids of the improvements in the list. */
  private upgrades: readonly number[] = [];

  constructor() {
    super(UI_SystemUpgrade);
    this.isClearRes = false;
  }

  override get isBeingRead(): boolean {
    return true;
  }

  override InitUI(): void {
    const { m_list } = this.view;
    m_list.x--;
    m_list.itemRenderer = (i, cell) => this.showUpgrade(this.upgrades[i], cell);
    m_list.listen('clickItem', this, () => this.openUpgrade(this.upgrades[m_list.selectedIndex]));
    this.listen('click', this, this.hide);
  }

  override onShown(): void {
    const { m_bg, m_list } = this.view;
    this.fillStage();
    this.upgrades = SystemUpgradeManager.ins().getCanUpList;
    m_list.numItems = this.upgrades.length;
    // If the list is longer than this, the player must scroll it.
    const greatestHeight = m_list.height + 2 * (m_list.y - m_bg.y);
    m_bg.height = Math.min(heightOf(this.upgrades.length), greatestHeight);
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    this.upgrades = [];
    this.view.m_list.numItems = 0;
  }

  private showUpgrade(id: number, cell: UI_SystemUpgradeItem): void {
    const isCharge = id === SystemUpgradeManager.FIRST_CHARGE;
    cell.text = ConfigData.ins().SystemUpgrade[id].name;
    cell.m_c1.selectedIndex = isCharge ? 1 : 0;
    if (isCharge) cell.x = 0;
  }

  private openUpgrade(id: number): void {
    this.hide();
    textLinks.follow(ConfigData.ins().SystemUpgrade[id].operateLink);
  }
}

/** Height of the background for this number of rows, in pixels. */
function heightOf(rows: number): number {
  if (SystemUpgradeManager.ins().hasFirstCharge) return ROW_HEIGHT_BESIDE_CHARGE * (rows - 1) + CHARGE_HEIGHT;
  return ROW_HEIGHT * rows + (rows === 1 ? SINGLE_ROW_EXTRA : 0);
}
