import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { HeroDrawBinder, type UI_Headicon, UI_RewardShow, type UI_ShowNode } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import type { UiObject } from '../../../toolkit';
import { headUrl } from '../heroes/heroHead';

const GRADES: Record<number, string> = { 1: '传说', 2: '史诗', 3: '稀有' };

/** Tells who can be drawn, the rarest first. */
export class HeroDrawPreviewWin extends BaseView<UI_RewardShow> {
  private groups: readonly [grade: number, companions: number[]][] = [];

  constructor() {
    super(UI_RewardShow);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    const byGrade = new Map<number, number[]>();
    for (const { id, type } of Object.values(ConfigData.ins().HeroShow))
      byGrade.set(type, [...(byGrade.get(type) ?? []), id]);
    this.groups = [...byGrade].sort(([one], [other]) => one - other);
    const { m_list } = this.view;
    m_list.renderOwner = this;
    m_list.itemRenderer = this.showGroup;
    this.center(true);
  }

  override onShown(): void {
    this.view.m_list.numItems = this.groups.length;
    this.view.m_list.scrollTo(0);
  }

  private showGroup(index: number, item: UiObject): void {
    const node = item as UI_ShowNode;
    const [grade, companions] = this.groups[index];
    node.m_name.text = GRADES[grade] ?? '';
    node.m_rewardList.itemRenderer = (i, head) => showHead(head as UI_Headicon, companions[i]);
    node.m_rewardList.numItems = companions.length;
  }
}

function showHead(head: UI_Headicon, id: number): void {
  const row = HeroModel.ins().getHeroCfg(id);
  head.m_head.url = row ? headUrl(row.icon) : '';
  head.title = row?.name ?? '';
  head.m_c2.selectedIndex = row ? row.signs - 1 : -1;
  head.setClick(head, () => {
    if (row) ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG_DETAIL_TIPS, row.index);
  });
}
