import type { UI_ChatNotice } from '../../gen/Main';

/** How far the handle can be pulled down. */
const TRAVEL = 400;
const Page = { short: 0, long: 1 } as const;

/** The guild's notices over the lines of the chat; its handle pulls the strip taller. */
export class NoticeStrip {
  private readonly height: number;
  private readonly top: number;

  /** `onStretch` hears whenever the strip has another height. */
  constructor(
    private readonly strip: UI_ChatNotice,
    private readonly onStretch: () => void,
  ) {
    const { m_noBtn: handle } = strip;
    this.height = strip.height;
    this.top = handle.y;
    handle.draggable = true;
    handle.dragBounds = { x: handle.x, y: this.top, width: handle.width, height: TRAVEL };
    handle.listen('drag', this, this.stretch);
    handle.listen('dragEnd', this, () => {
      strip.m_list.refresh();
      strip.m_list.scrollToBottom();
    });
  }

  reset(): void {
    this.strip.m_noBtn.y = this.top;
    this.stretch();
  }

  private stretch(): void {
    const { strip, top } = this;
    const { m_noBtn: handle } = strip;
    const pulled = handle.y - top;
    strip.height = this.height + pulled;
    // The handle hangs at the strip's edge only by being pulled.
    handle.y = top + pulled;
    strip.m_c1.selectedIndex = pulled >= TRAVEL - handle.height ? Page.long : Page.short;
    this.onStretch();
  }
}
