import type { UI_ChatNotice } from '../../gen/Main';
import type { ChatItemNode } from './ChatItemNode';
import type { SChatInfo } from './SChatInfo';

/** The player can pull the handle down by this many pixels. */
const MAX_PULL = 400;
/** Pages of the layout. The strip is long when the handle is pulled down all the way. */
const Page = { short: 0, long: 1 } as const;

/** What the strip needs from the chat window. */
interface Frame {
  /** Shows a notice in a cell. */
  fill(cell: ChatItemNode, notice: SChatInfo): void;
  /** The height of the strip has changed. */
  onStretch(): void;
}

/** The notices of the guild, above the lines of the chat. The player can pull the strip longer at its handle. */
export class NoticeStrip {
  /** Height of the strip before it is pulled. */
  private readonly height: number;
  /** Place of the handle before it is pulled. */
  private readonly handleY: number;
  private notices: readonly SChatInfo[] = [];

  constructor(
    private readonly strip: UI_ChatNotice,
    private readonly frame: Frame,
  ) {
    const { m_noBtn: handle, m_list: list } = strip;
    this.height = strip.height;
    this.handleY = handle.y;
    list.itemRenderer = (i, cell) => frame.fill(cell as ChatItemNode, this.notices[i]);
    handle.draggable = true;
    handle.dragBounds = { x: handle.x, y: this.handleY, width: handle.width, height: MAX_PULL };
    handle.listen('drag', this, this.stretch);
    handle.listen('dragEnd', this, this.onDragEnd);
  }

  /** Makes the strip short again. */
  reset(): void {
    this.strip.m_noBtn.y = this.handleY;
    this.stretch();
  }

  /** Shows these notices, and scrolls to the newest one if there is a new one. */
  show(notices: readonly SChatInfo[]): void {
    const { m_list: list } = this.strip;
    const isUnchanged = notices.length === this.notices.length && notices.at(-1) === this.notices.at(-1);
    this.notices = notices;
    this.strip.visible = notices.length > 0;
    if (isUnchanged) return;
    list.numItems = notices.length;
    list.scrollToBottom();
  }

  private onDragEnd(): void {
    const { m_list: list } = this.strip;
    list.refresh();
    list.scrollToBottom();
  }

  /** Gives the strip the height to which the handle was pulled. */
  private stretch(): void {
    const { strip, handleY } = this;
    const { m_noBtn: handle } = strip;
    const pulled = handle.y - handleY;
    strip.height = this.height + pulled;
    // If the layout ties the handle to the lower edge, the new height has moved it.
    handle.y = handleY + pulled;
    strip.m_c1.selectedIndex = pulled >= MAX_PULL - handle.height ? Page.long : Page.short;
    this.frame.onStretch();
  }
}
