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
import type { TextField } from '../../../toolkit';
import { UiEffect } from '../../../ui/exhibits/UiEffect';
import { TipManager } from '../../../ui/tips/TipManager';

/** Number of levels in the list. */
const LEVELS = 25;
/** How many levels the arrow buttons move the list. */
const STEP = 5;
/** The pointer must stay on a medal for this time before its tip opens. */
const TIP_MS = 200;
/** Id of the effect for a new level. */
const LEVEL_EFFECT = 88;
/** The item that stands for honour points. */
const HONOUR = 180_402;
/** The item that stands for gold. */
const GOLD = 19_000;
const ENOUGH_COLOR = '#28d500';
const SHORT_COLOR = '#ff0000';
/** Pages of the tab. `some`: the player has a medal that can get a higher level. */
const Page = { locked: 0, some: 1, highest: 2 } as const;
/** After a request for a level, clicks don't open the way to honour points for this many seconds. */
const DOUBLE_CLICK_SECONDS = 1;

/** The tab of the medal window with the medal. It compares the medal's present level with the next one. */
export class MedalPage extends UI_Component1 {
  /** Index of the level to which the list is scrolled. */
  private place = 0;
  /** What the next level costs. */
  private honourCost = 0;
  private goldCost = 0;
  /** The player's own level that the next level of the medal requires. */
  private neededLevel = 0;
  /** When the player last asked for a level, in Unix seconds. */
  private askedAt = 0;
  private light!: UiEffect;

  protected override onConstruct(): void {
    this.light = new UiEffect(this.m_eff);
    this.m_list.itemRenderer = (i, cell) => this.showMedal(i, cell);
    this.m_list.setVirtual();
    this.m_list.numItems = LEVELS;
    this.m_last.onClick(this, () => this.scrollBy(-STEP));
    this.m_next.onClick(this, () => this.scrollBy(STEP));
    this.m_countbtn.onClick(this, () => TipManager.ins().showObtainAlert(HONOUR));
    this.m_countbtn2.onClick(this, () => TipManager.ins().showObtainAlert(GOLD));
    this.m_btn.onClick(this, this.levelUp);
    this.m_item.setData(itemOf(HONOUR, 1));
    this.m_item2.setData(itemOf(GOLD, 1));
  }

  /** Whether the player can raise the medal's level now. */
  get canLevelUp(): boolean {
    return this.m_red1.visible;
  }

  update(): void {
    const { level = 0, isUnlock, isMax } = MyDetailService.ins().medal;
    const rows = ConfigData.ins().Honor;
    const next = rows[level + 1];
    const unlockedPage = isMax ? Page.highest : Page.some;
    this.m_c1.selectedIndex = isUnlock === 0 ? Page.locked : unlockedPage;
    this.place = Math.max(level - 1, 0);
    this.m_list.refresh();
    this.m_list.selectedIndex = this.place;
    this.m_list.scrollTo(this.place);
    showAttributes([this.m_curname, this.m_curattr0, this.m_curattr1, this.m_curattr2], rows[level]);
    showAttributes([this.m_nextname, this.m_nextattr0, this.m_nextattr1, this.m_nextattr2], next);
    this.updateCosts();
  }

  /** Shows what the next level costs, and whether the player has all of it. */
  updateCosts(): void {
    const { level = 0, isMax } = MyDetailService.ins().medal;
    const next = ConfigData.ins().Honor[level + 1];
    const hasAll = next !== undefined && this.showCosts(next);
    this.m_red1.visible = hasAll && !isMax;
  }

  /** Shows what the next level costs. Returns whether the player has all of it. */
  private showCosts(next: HonorRow): boolean {
    const honour = MyDetailService.ins().medal.cvalue;
    const { gold, level } = RoleModel.ins().info;
    this.honourCost = next.consumeHonor;
    this.goldCost = next.goldcost;
    this.neededLevel = next.limitLevel;
    const hasLevel = level >= next.limitLevel;
    const hasHonour = honour >= next.consumeHonor;
    const hasGold = gold >= next.goldcost;
    this.m_limit.text = `需角色${next.limitLevel}级`;
    this.m_limit.color = hasLevel ? ENOUGH_COLOR : SHORT_COLOR;
    this.m_needachieve.text = `${honour}/${next.consumeHonor}`;
    this.m_needachieve.color = hasHonour ? ENOUGH_COLOR : SHORT_COLOR;
    this.m_haveachieve.text = `${next.goldcost}`;
    this.m_haveachieve.color = hasGold ? ENOUGH_COLOR : SHORT_COLOR;
    return hasLevel && hasHonour && hasGold;
  }

  /** Plays the effect for a new level. */
  playEffect(): void {
    const { x, y, width, height } = this.m_list;
    if (!this.light.isPlaying) this.light.play(LEVEL_EFFECT, { x: x + width / 2, y: y + height });
  }

  /** Stops the timers and the effect when the window hides. */
  clear(): void {
    TimerManager.clearAll(this);
    this.light.clear();
  }

  private scrollBy(levels: number): void {
    this.place = Math.min(Math.max(this.place + levels, 0), LEVELS - 1);
    this.m_list.scrollTo(this.place, { animated: true });
  }

  /** Shows the medal of a level in the list. */
  private showMedal(index: number, cell: UI_MedalItem): void {
    const level = index + 1;
    const row = ConfigData.ins().Honor[level];
    cell.icon = ResUrl.getUiImageUrl(`logo_${index}`, 'medal');
    cell.text = row?.name ?? '';
    cell.grayed = level > (MyDetailService.ins().medal.level ?? 0);
    // Cells are reused for other levels, so the old listeners must go.
    cell.unlistenAll(this);
    cell.listen('over', this, () => {
      if (row) TimerManager.once(TIP_MS, this, this.showTip, [row.equipId]);
    });
    cell.listen('out', this, () => TimerManager.clear(this, this.showTip));
    // A finger's tap is too short for the delay.
    cell.onClick(this, () => {
      if (row) this.showTip(row.equipId);
    });
  }

  private showTip(itemId: number): void {
    TipManager.ins().showPopItemTip(itemOf(itemId));
  }

  /** Asks for the next level, or says what is missing. */
  private levelUp(): void {
    const now = serverNow();
    if (MyDetailService.ins().medal.cvalue < this.honourCost) {
      notices.tip('荣誉值不足，请先获取');
      if (now > this.askedAt + DOUBLE_CLICK_SECONDS) TipManager.ins().showObtainAlert(HONOUR);
    } else if (RoleModel.ins().info.gold < this.goldCost) {
      notices.tip('金币不足，请先获取');
      TipManager.ins().showObtainAlert(GOLD);
    } else if (RoleModel.ins().info.level < this.neededLevel) {
      notices.tip(`角色达到${this.neededLevel}级可升级`);
    } else {
      this.askedAt = now;
      MedalService.ins().reqLevelUp();
    }
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_Component1.URL]: MedalPage;
  }
}

/** Writes the name of a medal's level, the damage that it prevents, and its two defences. "—" for no level. */
function showAttributes(fields: readonly TextField[], row: HonorRow | undefined): void {
  const texts = row
    ? [
        row.name,
        `${row.monsterDamageDec / 100}%`,
        `${row.minDefence} - ${row.maxDefence}`,
        `${row.minMagicDefence} - ${row.maxMagicDefence}`,
      ]
    : ['—', '—', '—', '—'];
  for (const [i, field] of fields.entries()) field.text = texts[i];
}
