/*
 * Centres a name that fits its field, and lets a longer one run back and forth with a pause at
 * either end. A tween and a timer take turns, and isMoving stays true through both, so showing the
 * same name again doesn't restart the run.
 */
import { TimerManager } from '../../core/TimerManager';
import { ZelTo } from '../../core/ZelTo';
import type { UI_ShopItemTit } from '../../gen/Shop';

const MS_A_PIXEL = 20;
const PAUSE_MS = 2000;

/** A name that is too long for its field runs to its end and back. */
export class SwingingName {
  private isMoving = false;

  constructor(private readonly field: UI_ShopItemTit) {
    field.listen('hidden', this, this.stop);
  }

  show(name: string, color = ''): void {
    const { m_txt } = this.field;
    if (color) m_txt.color = color;
    if (m_txt.text !== name) {
      this.stop();
      m_txt.text = name;
      m_txt.x = 0;
    }
    this.swing();
  }

  private stop(): void {
    ZelTo.kill(this.field.m_txt);
    TimerManager.clearAll(this);
    this.isMoving = false;
  }

  private swing(): void {
    const { m_txt, width } = this.field;
    const overflow = Math.floor(m_txt.textWidth - width);
    if (m_txt.textWidth <= width) {
      this.stop();
      m_txt.x = Math.floor((width - m_txt.textWidth) / 2);
      return;
    }
    if (this.isMoving) return;
    this.isMoving = true;
    // The present position gives the direction. A name 60 pixels too long runs from 0 to -60 in
    // 1200 ms, and next time back to 0.
    const x = m_txt.x < 0 ? 0 : -overflow;
    ZelTo.to(m_txt, MS_A_PIXEL * overflow, { x }, null, () =>
      TimerManager.once(PAUSE_MS, this, this.swingBack),
    );
  }

  private swingBack(): void {
    this.isMoving = false;
    this.swing();
  }
}
