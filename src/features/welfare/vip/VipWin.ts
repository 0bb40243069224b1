import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { VipEvent } from '../../../core/events/VipEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { type UI_VipTab, UI_VipTaskCell, UI_VipView, VipBinder } from '../../../gen/Vip';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { Packages } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { askedTab } from '../../../ui/Tabs';
import { VipModel } from './VipModel';
import { VipService } from './VipService';
import { VipTaskCell } from './VipTaskCell';

/** The pages of the layout for the gift of a VIP level. */
const GiftState = { later: 0, claimable: 1, claimed: 2 } as const;

/** The privileges that a VIP level can have: the column of the table, and the text that the window shows. */
const PRIVILEGES = [
  ['privilege1', '随身回收装备'],
  ['privilege2', '随身仓库'],
  ['privilege4', '神炉自动分解装备'],
] as const;

/** The window of the VIP levels. It shows the privileges and the gift of a level, and the tasks for it. */
export class VipWin extends BaseView<UI_VipView> {
  /** The VIP level that is shown. */
  private level = 1;

  constructor() {
    super(UI_VipView);
    this.modal = true;
    VipBinder.bindAll();
    Packages.bind(UI_VipTaskCell.URL, VipTaskCell);
  }

  override InitUI(): void {
    const { m_tabList, m_giftBtn, m_riseBtn } = this.view;
    m_tabList.itemRenderer = (i, tab) => showTab(tab, i + 1);
    m_tabList.listen('clickItem', this, ({ index }) => this.showLevel(index + 1));
    m_giftBtn.onClick(this, () => VipService.ins().claimGift(this.level));
    m_riseBtn.onClick(this, () => VipService.ins().levelUp());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(VipEvent.GET_VIP_INFO, this.draw);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, () => this.scope.inNextFrame(this.redraw));
    this.scope.on(MyselfEvent.MYPRO_UPDATE, () => this.scope.inNextFrame(this.redraw));
    VipService.ins().askForInfo();
    this.showLevel(this.getFirstLevel());
  }

  override onReopened(): void {
    this.showLevel(this.getFirstLevel());
  }

  /** Always pass this same function to `inNextFrame`. Then several events in one frame draw the window only once. */
  private readonly redraw = (): void => this.draw();

  /**
   * The VIP level that is shown first: the one in the opening data, otherwise one with a gift to claim, otherwise the
   * next level.
   */
  private getFirstLevel(): number {
    const model = VipModel.ins();
    const tab = askedTab(this.data);
    const level = tab === null ? model.getHasAwardViplevel() : tab + 1;
    return Math.min(level, model.vipMaxLevel);
  }

  private showLevel(level: number): void {
    this.level = level;
    this.draw();
    this.view.m_tabList.selectedIndex = level - 1;
    this.view.m_taskList.scrollToTop();
  }

  private draw(): void {
    const { view, level } = this;
    const model = VipModel.ins();
    const { vipLevel } = model;
    view.m_tabList.numItems = model.vipMaxLevel;
    view.m_levelTxt.text = vipLevel > 0 ? `贵族 ${vipLevel}` : '尚未成为贵族';
    view.m_nameTxt.text = `贵族 ${level} 特权`;
    view.m_privileges.text = privilegesOf(level);
    view.m_c1.selectedIndex = getGiftState(level);
    showRewards(view.m_giftList, model.getVipCfgByLevel(level)?.gift ?? []);
    this.showTasks();
    view.m_riseBtn.grayed = !model.canLevelUp();
    view.m_riseBtn.enabled = model.canLevelUp();
  }

  private showTasks(): void {
    const { view, level } = this;
    const model = VipModel.ins();
    const isNextLevel = level === model.nextVipLevel && level > model.vipLevel;
    const tasks = model.getTaskStateByVipLevel(level);
    view.m_taskList.itemRenderer = (i, cell) => cell.setData(tasks[i], isNextLevel);
    view.m_taskList.numItems = tasks.length;
    view.m_c2.selectedIndex = isNextLevel ? 1 : 0;
  }
}

function showTab(tab: UI_VipTab, level: number): void {
  tab.title = `贵族 ${level}`;
  tab.m_isred.selectedIndex = VipModel.ins().hasRedVipLevel(level) ? 1 : 0;
}

/** The text about the privileges of a VIP level. If the table has no text, it is built from the table's numbers. */
function privilegesOf(level: number): string {
  const row = VipModel.ins().getVipCfgByLevel(level);
  const lines = PRIVILEGES.filter(([column]) => row?.[column]).map(([, text]) => text);
  return row?.describe ?? lines.join('<br>');
}

function getGiftState(level: number): number {
  const model = VipModel.ins();
  if (level > model.vipLevel) return GiftState.later;
  return model.getVipGiftState(level) ? GiftState.claimed : GiftState.claimable;
}
