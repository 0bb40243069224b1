import type { UI_Component1 } from '../../../gen/TimeLimitRecharge';
import type { List } from '../../../toolkit';

/** A number in a countdown. When it changes, the old number moves out and the new one moves in. */
export class RollingNumber {
  /** The number that moves out, if there is one, and the new number. */
  private texts: string[] = [];

  constructor(private readonly list: List<UI_Component1>) {
    list.itemRenderer = (i, cell) => {
      cell.m_time.text = this.texts[i];
    };
  }

  show(text: string): void {
    const oldTexts = this.texts.slice(-1);
    if (oldTexts[0] === text) return;
    this.texts = [...oldTexts, text];
    this.list.numItems = this.texts.length;
    this.list.scrollTo(0);
    this.list.scrollTo(this.texts.length - 1, { animated: true });
  }

  clear(): void {
    this.texts = [];
    this.list.numItems = 0;
  }
}
