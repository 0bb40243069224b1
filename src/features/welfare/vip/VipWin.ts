import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { VipEvent } from '../../../core/events/VipEvent';
import { BaseView } from '../../../core/windows/BaseView';
import { type UI_VipTab, UI_VipTaskCell, UI_VipView, VipBinder } from '../../../gen/Vip';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { type ItemClick, Packages } from '../../../toolkit';
import { showRewards } from '../../../ui/rewards';
import { askedTab } from '../../../ui/Tabs';
import { VipModel } from './VipModel';
import { VipService } from './VipService';
import { VipTaskCell } from './VipTaskCell';

const GiftPage = { later: 0, due: 1, taken: 2 } as const;

/** What is said of a rank whose table has no words of its own. */
const PRIVILEGES = [
  ['privilege1', '随身回收装备'],
  ['privilege2', '随身仓库'],
  ['privilege4', '神炉自动分解装备'],
] as const;

/** The ranks: what each allows and gives, and the tasks that lead to the next one. */
export class VipWin extends BaseView<UI_VipView> {
  private level = 1;

  constructor() {
    super(UI_VipView);
    this.modal = true;
    VipBinder.bindAll();
    Packages.bind(UI_VipTaskCell.URL, VipTaskCell);
  }

  override InitUI(): void {
    const { m_tabList, m_giftBtn, m_riseBtn } = this.view;
    m_tabList.itemRenderer = (i, node) => {
      const tab = node as UI_VipTab;
      tab.title = `贵族 ${i + 1}`;
      tab.m_isred.selectedIndex = VipModel.ins().hasRedVipLevel(i + 1) ? 1 : 0;
    };
    m_tabList.listen<ItemClick>('clickItem', this, ({ index }) => this.turn(index + 1));
    m_giftBtn.onClick(this, () => VipService.ins().claimGift(this.level));
    m_riseBtn.onClick(this, () => VipService.ins().rise());
    this.center(true);
  }

  override onShown(): void {
    this.scope.on(VipEvent.GET_VIP_INFO, this.draw);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, () => this.scope.inNextFrame(this.drawSoon));
    this.scope.on(MyselfEvent.MYPRO_UPDATE, () => this.scope.inNextFrame(this.drawSoon));
    VipService.ins().askForRank();
    this.turn(this.askedLevel());
  }

  override onReopened(): void {
    this.turn(this.askedLevel());
  }

  private readonly drawSoon = (): void => this.draw();

  /** A rank that was asked for, or else one with a gift, or the next. */
  private askedLevel(): number {
    const model = VipModel.ins();
    const tab = askedTab(this.data);
    return Math.min(tab === null ? model.getHasAwardViplevel() : tab + 1, model.vipMaxLevel);
  }

  private turn(level: number): void {
    this.level = level;
    this.draw();
    this.view.m_tabList.selectedIndex = level - 1;
    this.view.m_taskList.scrollToTop();
  }

  private draw(): void {
    const { view, level } = this;
    const model = VipModel.ins();
    const { vipLevel, nextVipLevel, vipMaxLevel } = model;
    const row = model.getVipCfgByLevel(level);
    view.m_tabList.numItems = vipMaxLevel;
    view.m_levelTxt.text = vipLevel > 0 ? `贵族 ${vipLevel}` : '尚未成为贵族';
    view.m_nameTxt.text = `贵族 ${level} 特权`;
    view.m_privileges.text =
      row?.describe ??
      PRIVILEGES.filter(([key]) => row?.[key])
        .map(([, words]) => words)
        .join('<br>');
    const isReached = level <= vipLevel;
    view.m_c1.selectedIndex = !isReached
      ? GiftPage.later
      : model.getVipGiftState(level)
        ? GiftPage.taken
        : GiftPage.due;
    showRewards(view.m_giftList, row?.gift ?? []);
    const isNext = level === nextVipLevel && !isReached;
    const tasks = model.getTaskStateByVipLevel(level);
    view.m_taskList.itemRenderer = (i, cell) => (cell as VipTaskCell).setData(tasks[i], isNext);
    view.m_taskList.numItems = tasks.length;
    view.m_c2.selectedIndex = isNext ? 1 : 0;
    view.m_riseBtn.grayed = !model.canRise();
    view.m_riseBtn.enabled = model.canRise();
  }
}
