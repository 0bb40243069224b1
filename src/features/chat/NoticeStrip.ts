import type { UI_ChatNotice } from '../../gen/Main';
import type { ChatItemNode } from './ChatItemNode';
import type { SChatInfo } from './SChatInfo';

/** How far the handle can be pulled down. */
const TRAVEL = 400;
const Page = { short: 0, long: 1 } as const;

interface Frame {
  fill(cell: ChatItemNode, notice: SChatInfo): void;
  /** The strip has another height. */
  onStretch(): void;
}

/** The guild's notices over the lines of the chat; its handle pulls the strip taller. */
export class NoticeStrip {
  private readonly height: number;
  private readonly top: number;
  private shown: readonly SChatInfo[] = [];

  constructor(
    private readonly strip: UI_ChatNotice,
    private readonly frame: Frame,
  ) {
    const { m_noBtn: handle, m_list: list } = strip;
    this.height = strip.height;
    this.top = handle.y;
    list.itemRenderer = (i, cell) => frame.fill(cell as ChatItemNode, this.shown[i]);
    handle.draggable = true;
    handle.dragBounds = { x: handle.x, y: this.top, width: handle.width, height: TRAVEL };
    handle.listen('drag', this, this.stretch);
    handle.listen('dragEnd', this, () => {
      list.refresh();
      list.scrollToBottom();
    });
  }

  reset(): void {
    this.strip.m_noBtn.y = this.top;
    this.stretch();
  }

  /** Shows the newest notice; while there is no newer one the player can look at older ones. */
  show(notices: readonly SChatInfo[]): void {
    const { m_list: list } = this.strip;
    const isSame = notices.length === this.shown.length && notices.at(-1) === this.shown.at(-1);
    this.shown = notices;
    this.strip.visible = notices.length > 0;
    if (isSame) return;
    list.numItems = notices.length;
    list.scrollToBottom();
  }

  private stretch(): void {
    const { strip, top } = this;
    const { m_noBtn: handle } = strip;
    const pulled = handle.y - top;
    strip.height = this.height + pulled;
    // The handle hangs at the strip's edge only by being pulled.
    handle.y = top + pulled;
    strip.m_c1.selectedIndex = pulled >= TRAVEL - handle.height ? Page.long : Page.short;
    this.frame.onStretch();
  }
}
