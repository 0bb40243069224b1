import { ConfigData } from '../../core/ConfigData';
import { TimerManager } from '../../core/TimerManager';
import { Lang } from '../../core/texts/Lang';
import { UI_RoleHPBar } from '../../gen/Common1';
import { escapeMarkup } from '../../toolkit';
import type { HeadBar } from './HeadBar';

/** Milliseconds between a change and its drawing. Several changes in this time are drawn once, with the last values. */
export const REDRAW_MS = 100;
/** Above this maximum the health is written in a smaller font. */
const LONG_MAXIMUM = 9_999_999;
/** From this maximum on, the written health is wider than its bar. */
const WIDE_MAXIMUM = 100_000;

/** The page of a health bar: on page 1 the bar stands lower, because the written health would hide it. */
const pageOfHealth = (max: number): number => (max >= WIDE_MAXIMUM ? 1 : 0);

/** Number of the icon for a player who has two jobs, by his first and second job. */
const iconIndexMap: Readonly<Record<string, number>> = {
  '1-2': 1,
  '1-3': 2,
  '2-1': 3,
  '2-3': 4,
  '3-1': 5,
  '3-2': 6,
};

/** Markup of a medal's name. */
const MEDAL_MARKUP = "<span color='{0}'>【{1}】</span>";

/** The bar above a player's head: his medal, guild, name and health. */
export class PlayerHeadBar extends UI_RoleHPBar implements HeadBar {
  private nameStr = '';
  /** Name of the guild. */
  private faction = '';
  /** Name of the medal, as markup. */
  private medalName = '';
  private medal = 0;
  /** The last maximum health that was sent; 0 for none yet. */
  private maxHp = 0;
  /** The player's two jobs that the icon shows, as a key of `iconIndexMap`. */
  private mergeJob = '';

  /** Id of the medal; 0 for none. */
  get meritorious(): number {
    return this.medal;
  }

  set meritorious(id: number) {
    if (id === this.medal) return;
    this.medal = id;
    const row = id === 0 ? undefined : ConfigData.ins().Meritorious[id];
    this.medalName = row ? Lang.fill(MEDAL_MARKUP, row.nameColor, row.name) : '';
    this.udpateText();
  }

  updateName(name: string): void {
    if (name === this.nameStr) return;
    this.nameStr = name;
    this.udpateText();
  }

  updateFaction(faction: string): void {
    if (faction === this.faction) return;
    this.faction = faction;
    this.udpateText();
  }

  /** Draws medal, guild and name a moment later. */
  udpateText(): void {
    TimerManager.once(REDRAW_MS, this, this.drawText);
  }

  /** Shows the new health a moment later. If `maxhp` is 0, the last maximum stays. */
  updateHp(hp: number, maxhp = 0): void {
    if (maxhp !== 0) this.maxHp = maxhp;
    TimerManager.onceWithin(REDRAW_MS, this, this.drawHp, [hp]);
  }

  setNameColor(colour: string): void {
    this.m_nameLab.color = colour;
  }

  setNameVis(on: boolean): void {
    this.m_nameLab.visible = on;
    if (on) this.updateMergeJobPos();
  }

  setHpVis(on: boolean): void {
    this.m_hpbar.visible = on;
    if (on) this.updateMergeJobPos();
  }

  setHpTextVis(): void {}

  updateNg(): void {}

  setNgVis(): void {}

  upBarMode(): void {}

  updateMergeJob(job: number, merged: number): void {
    const key = `${job}-${merged}`;
    if (key === this.mergeJob) return;
    this.mergeJob = key;
    const icon = iconIndexMap[key];
    this.m_mergeJob.visible = icon !== undefined;
    if (!icon) return;
    this.m_mergeJob.url = `ui://Common1/img_zyrh_${icon}`;
    this.updateMergeJobPos();
  }

  /** Puts the icon of the merged jobs to the left of the name and of the health. */
  updateMergeJobPos(): void {
    const { m_mergeJob, m_nameLab, m_hpbar } = this;
    if (!m_mergeJob.visible) return;
    const name = m_nameLab.toStage(0, 0);
    const healthText = m_hpbar.m_title.toStage(0, 0);
    const healthBar = m_hpbar.toStage(0, 0);
    const left = Math.min(name.x, healthBar.x, healthText.x);
    m_mergeJob.x = Math.floor(this.fromStage(left, 0).x - m_mergeJob.width);
  }

  clear(): void {
    TimerManager.clearAll(this);
    this.nameStr = '';
    this.faction = '';
    this.medalName = '';
    this.medal = 0;
    this.m_nameLab.text = '';
    this.m_nameLab.color = '#ffffff';
    this.m_nameLab.visible = true;
  }

  private drawText(): void {
    if (this.nameStr) {
      const lines = [this.medalName, escapeMarkup(this.faction), escapeMarkup(this.nameStr)];
      this.m_nameLab.text = lines.filter(Boolean).join('<br>');
    }
    this.updateMergeJobPos();
  }

  private drawHp(hp: number): void {
    const { m_hpbar, maxHp } = this;
    if (maxHp !== 0) m_hpbar.max = maxHp;
    m_hpbar.value = hp;
    m_hpbar.m_title.text = `${hp}/${m_hpbar.max}`;
    m_hpbar.m_health.selectedIndex = pageOfHealth(m_hpbar.max);
    m_hpbar.m_title.fontSize = m_hpbar.max > LONG_MAXIMUM ? 12 : 13;
    TimerManager.once(REDRAW_MS, this, this.updateMergeJobPos);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_RoleHPBar.URL]: PlayerHeadBar;
  }
}
