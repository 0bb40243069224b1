import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView, PackageSource } from '../../../core/windows/BaseView';
import { HeroDrawBinder, type UI_Headicon, UI_RewardShow, type UI_ShowNode } from '../../../gen/HeroDraw';
import { HeroModel } from '../../../model/companion/HeroModel';
import { headUrl } from '../heroes/heroHead';

/** Names of the grades, by the `type` of a companion in the table `HeroShow`. */
const GRADES: Record<number, string> = { 1: '传说', 2: '史诗', 3: '稀有' };

interface Group {
  grade: number;
  /** Ids of the companions of this grade. */
  companions: number[];
}

/** Lists the companions that can be drawn, the rarest first. */
export class HeroDrawPreviewWin extends BaseView<UI_RewardShow> {
  private groups: readonly Group[] = [];

  constructor() {
    super(UI_RewardShow);
    this.addSource(new PackageSource('Hero'));
    this.modal = true;
    HeroDrawBinder.bindAll();
  }

  override InitUI(): void {
    this.groups = groupByGrade();
    const { m_list } = this.view;
    m_list.renderOwner = this;
    m_list.itemRenderer = this.showGroup;
    this.center(true);
  }

  override onShown(): void {
    this.view.m_list.numItems = this.groups.length;
    this.view.m_list.scrollTo(0);
  }

  private showGroup(index: number, node: UI_ShowNode): void {
    const { grade, companions } = this.groups[index];
    node.m_name.text = GRADES[grade] ?? '';
    node.m_rewardList.itemRenderer = (i, head) => showHead(head, companions[i]);
    node.m_rewardList.numItems = companions.length;
  }
}

function groupByGrade(): Group[] {
  const groups = new Map<number, Group>();
  for (const { id, type: grade } of Object.values(ConfigData.ins().HeroShow)) {
    const group = groups.get(grade) ?? { grade, companions: [] };
    groups.set(grade, group);
    group.companions.push(id);
  }
  return [...groups.values()].sort((a, b) => a.grade - b.grade);
}

/** Shows the portrait of a companion. A click on it opens the companion's description. */
function showHead(head: UI_Headicon, id: number): void {
  const row = HeroModel.ins().getHeroCfg(id);
  head.m_head.url = row ? headUrl(row.icon) : '';
  head.title = row?.name ?? '';
  head.m_c2.selectedIndex = row ? row.signs - 1 : -1;
  head.setClick(head, () => {
    if (row) ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANGSHENG_DETAIL_TIPS, row.index);
  });
}
