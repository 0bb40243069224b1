import { ConfigData } from '../../../core/ConfigData';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { serverNow } from '../../../core/serverDate';
import { TimerManager } from '../../../core/TimerManager';
import { UI_Component1, type UI_MedalItem } from '../../../gen/Medal';
import { itemOf } from '../../../model/item/SItem';
import { MedalService } from '../../../model/role/MedalService';
import { MyDetailService } from '../../../model/role/MyDetailService';
import type { HonorRow } from '../../../model/role/PlayerMedal';
import { RoleModel } from '../../../model/role/RoleModel';
import type { ItemGrid } from '../../../ui/cells/ItemGrid';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';

const ENTRIES = 25;
const STEP = 5;
const TIP_MS = 200;
const LEVEL_UP = 88;
const [HONOUR, GOLD] = [180_402, 19_000];
const [ENOUGH, SHORT] = ['#28d500', '#ff0000'];
const Page = { locked: 0, some: 1, top: 2 } as const;

const defences = (row: HonorRow): string[] => [
  `${row.monsterDamageDec / 100}%`,
  `${row.minDefence} - ${row.maxDefence}`,
  `${row.minMagicDefence} - ${row.maxMagicDefence}`,
];

/** The medal: what it gives, what the next level gives, and what that takes. */
export class MedalPage extends UI_Component1 {
  private place = 0;
  /** Costs of the next level as they were last seen. */
  private honourCost = 0;
  private goldCost = 0;
  private neededLevel = 0;
  private lastTime = 0;
  private light!: UiEffect;

  protected override onConstruct(): void {
    this.light = new UiEffect(this.m_eff);
    this.m_list.itemRenderer = (i, cell) => this.showEntry(i, cell as UI_MedalItem);
    this.m_list.setVirtual();
    this.m_list.numItems = ENTRIES;
    this.m_last.onClick(this, () => this.turn(-STEP));
    this.m_next.onClick(this, () => this.turn(STEP));
    this.m_countbtn.onClick(this, () => TipManager.ins().showObtainAlert(HONOUR));
    this.m_countbtn2.onClick(this, () => TipManager.ins().showObtainAlert(GOLD));
    this.m_btn.onClick(this, this.levelUp);
    (this.m_item as ItemGrid).setData(itemOf(HONOUR, 1));
    (this.m_item2 as ItemGrid).setData(itemOf(GOLD, 1));
  }

  /** Whether the next level can be had. */
  get canLevelUp(): boolean {
    return this.m_red1.visible;
  }

  update(): void {
    const { medal } = MyDetailService.ins();
    const { level = 0, isUnlock, isMax, cvalue } = medal;
    const { Honor } = ConfigData.ins();
    this.m_c1.selectedIndex = isUnlock === 0 ? Page.locked : isMax ? Page.top : Page.some;
    this.place = Math.max(level - 1, 0);
    this.m_list.refresh();
    this.m_list.selectedIndex = this.place;
    this.m_list.scrollTo(this.place);
    const current = Honor[level];
    const texts = (row: HonorRow | undefined) => (row ? [row.name, ...defences(row)] : ['—', '—', '—', '—']);
    const next = Honor[level + 1];
    const fields = [
      [this.m_curname, this.m_curattr0, this.m_curattr1, this.m_curattr2],
      [this.m_nextname, this.m_nextattr0, this.m_nextattr1, this.m_nextattr2],
    ];
    for (const [i, row] of [current, next].entries())
      for (const [k, text] of texts(row).entries()) fields[i][k].text = text;
    this.m_red1.visible = false;
    if (!next) return;
    const { gold, level: roleLevel } = RoleModel.ins().info;
    this.honourCost = next.consumeHonor;
    this.goldCost = next.goldcost;
    const [hasHonour, hasGold] = [cvalue >= next.consumeHonor, gold >= next.goldcost];
    const isOldEnough = next.limitLevel <= roleLevel;
    this.neededLevel = next.limitLevel;
    this.m_limit.text = `需角色${next.limitLevel}级`;
    this.m_limit.color = isOldEnough ? ENOUGH : SHORT;
    this.m_needachieve.text = `${cvalue}/${next.consumeHonor}`;
    this.m_needachieve.color = hasHonour ? ENOUGH : SHORT;
    this.m_haveachieve.text = `${next.goldcost}`;
    this.m_haveachieve.color = hasGold ? ENOUGH : SHORT;
    this.m_red1.visible = hasHonour && hasGold && isOldEnough && !isMax;
  }

  /** The medal has risen. */
  flare(): void {
    const { x, y, width, height } = this.m_list;
    if (!this.light.isPlaying) this.light.play(LEVEL_UP, { x: x + width / 2, y: y + height });
  }

  leave(): void {
    TimerManager.clearAll(this);
    this.light.clear();
  }

  private turn(by: number): void {
    this.place = Math.min(Math.max(this.place + by, 0), ENTRIES - 1);
    this.m_list.scrollTo(this.place, { animated: true });
  }

  private showEntry(index: number, cell: UI_MedalItem): void {
    const level = index + 1;
    const row = ConfigData.ins().Honor[level];
    cell.icon = ResUrl.getUiImageUrl(`logo_${index}`, 'medal');
    cell.text = row?.name ?? '';
    cell.grayed = level > (MyDetailService.ins().medal.level ?? 0);
    cell.unlistenAll(this);
    // Who only passes over it sees nothing.
    cell.listen('over', this, () => row && TimerManager.once(TIP_MS, this, this.explain, [row.equipId]));
    cell.listen('out', this, () => TimerManager.clear(this, this.explain));
  }

  private explain(itemId: number): void {
    TipManager.ins().showPopItemTip(itemOf(itemId));
  }

  private levelUp(): void {
    const now = serverNow();
    if (MyDetailService.ins().medal.cvalue < this.honourCost) {
      notices.tip('荣誉值不足，请先获取');
      if (now > this.lastTime + 1) TipManager.ins().showObtainAlert(HONOUR);
    } else if (RoleModel.ins().info.gold < this.goldCost) {
      notices.tip('金币不足，请先获取');
      TipManager.ins().showObtainAlert(GOLD);
    } else if (RoleModel.ins().info.level < this.neededLevel) {
      notices.tip(`角色达到${this.neededLevel}级可升级`);
    } else {
      this.lastTime = now;
      MedalService.ins().reqLevelUp();
    }
  }
}
