import { TimerManager } from '../../core/TimerManager';
import { UI_MonsterHPBar } from '../../gen/Common1';
import type { CreatureProtoRow } from '../records';
import type { HeadBar } from './HeadBar';
import { REDRAW_MS } from './PlayerHeadBar';

/** The bar above a monster's head: its name and its health. */
export class MonsterHeadBar extends UI_MonsterHPBar implements HeadBar {
  /** The last maximum that was sent; 0 for none yet. */
  private maxHp = 0;

  /** Gives the bar the colours of the monster's kind. */
  init(row: CreatureProtoRow | undefined): void {
    this.m_c1.selectedIndex = row?.colorId ?? 0;
  }

  /** Shows the new health a moment later. If `maxhp` is 0, the last maximum stays. */
  updateHp(hp: number, maxhp: number): void {
    if (maxhp !== 0) this.maxHp = maxhp;
    TimerManager.onceWithin(REDRAW_MS, this, this.drawHp, [hp]);
  }

  updateName(name: string): void {
    this.m_nameLab.text = name;
  }

  /** Does nothing: `init` has set the colour. */
  setNameColor(): void {}

  setNameVis(on: boolean): void {
    this.m_nameLab.visible = on;
  }

  setHpVis(on: boolean): void {
    this.m_hpbar.visible = on;
  }

  setHpTextVis(on: boolean): void {
    this.m_hpbar.m_hpTxt.visible = on;
  }

  clear(): void {
    TimerManager.clear(this, this.drawHp);
    this.updateName('');
    this.setNameVis(true);
  }

  private drawHp(hp: number): void {
    const { m_hpbar, maxHp } = this;
    if (maxHp !== 0) m_hpbar.max = maxHp;
    m_hpbar.value = hp;
    m_hpbar.m_hpTxt.text = `${hp}/${m_hpbar.max}`;
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_MonsterHPBar.URL]: MonsterHeadBar;
  }
}
