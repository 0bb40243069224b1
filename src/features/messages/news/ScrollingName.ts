import { TimerManager } from '../../../core/TimerManager';
import { ZelTo } from '../../../core/ZelTo';
import type { UI_NameBox } from '../../../gen/Main';

const MS_A_PIXEL = 20;
const PAUSE_MS = 1500;

/** A name that fits stands in the middle of its box; a longer one runs to its end and back. */
export class ScrollingName {
  constructor(private readonly box: UI_NameBox) {}

  show(text: string): void {
    this.stop();
    this.box.m_txt.text = text;
    this.layOut();
  }

  stop(): void {
    ZelTo.kill(this.box.m_txt);
    TimerManager.clear(this, this.layOut);
    this.box.m_txt.x = 0;
  }

  private layOut(): void {
    const { m_txt, width } = this.box;
    const surplus = m_txt.textWidth - width;
    if (surplus <= 0) {
      m_txt.x = Math.ceil(-surplus / 2);
      return;
    }
    const x = m_txt.x < 0 ? 0 : -Math.floor(surplus);
    const wait = () => TimerManager.once(PAUSE_MS, this, this.layOut);
    ZelTo.to(m_txt, Math.floor(MS_A_PIXEL * surplus), { x }, null, wait);
  }
}
