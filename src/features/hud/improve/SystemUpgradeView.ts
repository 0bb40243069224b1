import { ConfigData } from '../../../core/ConfigData';
import { textLinks } from '../../../core/textLinks';
import { BaseView } from '../../../core/windows/BaseView';
import { UI_SystemUpgrade, type UI_SystemUpgradeItem } from '../../../gen/Main';
import { SystemUpgradeManager } from './SystemUpgradeManager';

/** Lists what the player can improve now; a line leads there, a click beside them closes the list. */
export class SystemUpgradeView extends BaseView<UI_SystemUpgrade> {
  private hints: readonly number[] = [];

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
    m_list.itemRenderer = (i, cell) => this.showHint(this.hints[i], cell as UI_SystemUpgradeItem);
    m_list.listen('clickItem', this, () => this.follow(this.hints[m_list.selectedIndex]));
    this.listen('click', this, this.hide);
  }

  override onShown(): void {
    const { m_bg, m_list } = this.view;
    this.fillStage();
    const manager = SystemUpgradeManager.ins();
    this.hints = manager.getCanUpList;
    const count = this.hints.length;
    m_list.numItems = count;
    const height = manager.hasFirstCharge ? 48 * (count - 1) + 75 : 51 * count + (count === 1 ? 4 : 0);
    // A list that is longer than that scrolls.
    m_bg.height = Math.min(height, m_list.height + 2 * (m_list.y - m_bg.y));
  }

  override onResize(): void {
    this.fillStage();
  }

  override onHide(): void {
    this.hints = [];
    this.view.m_list.numItems = 0;
  }

  private showHint(id: number, cell: UI_SystemUpgradeItem): void {
    const isCharge = id === SystemUpgradeManager.FIRST_CHARGE;
    cell.text = ConfigData.ins().SystemUpgrade[id].name;
    cell.m_c1.selectedIndex = isCharge ? 1 : 0;
    if (isCharge) cell.x = 0;
  }

  private follow(id: number): void {
    this.hide();
    textLinks.follow(ConfigData.ins().SystemUpgrade[id].operateLink);
  }
}
