import type { UI_ChatNotice } from '../../gen/Main';
import type { ChatItemNode } from './ChatItemNode';
import type { SChatInfo } from './SChatInfo';

/** How many pixels the player can pull down the handle. */
const MAX_PULL = 400;
/** The pages of the layout. `long` is shown when the handle is pulled down completely. */
const Page = { short: 0, long: 1 } as const;

/** Functions of the chat window that the strip calls. */
interface Frame {
  /** Shows a notice in a row of the list. */
  fill(cell: ChatItemNode, notice: SChatInfo): void;
  /** Called when the height of the strip has changed. */
  onStretch(): void;
}

/** The notices of the guild, above the chat messages. The player can make this area taller by pulling its handle. */
export class NoticeStrip {
  /** Height of the strip in pixels before the player has pulled it. */
  private readonly height: number;
  /** The y position of the handle before the player has pulled it. */
  private readonly handleY: number;
  private notices: readonly SChatInfo[] = [];

  constructor(
    private readonly strip: UI_ChatNotice,
    private readonly frame: Frame,
  ) {
    const { m_noBtn: handle, m_list: list } = strip;
    this.height = strip.height;
    this.handleY = handle.y;
    list.itemRenderer = (i, cell) => frame.fill(cell, this.notices[i]);
    handle.draggable = true;
    handle.dragBounds = { x: handle.x, y: this.handleY, width: handle.width, height: MAX_PULL };
    handle.listen('drag', this, this.stretch);
    handle.listen('dragEnd', this, this.onDragEnd);
  }

  /** Gives the strip its original height. */
  reset(): void {
    this.strip.m_noBtn.y = this.handleY;
    this.stretch();
  }

  /** Shows these notices. If one of them is new, scrolls to the end. */
  show(notices: readonly SChatInfo[]): void {
    const list = this.strip.m_list;
    const isUnchanged = notices.length === this.notices.length && notices.at(-1) === this.notices.at(-1);
    this.notices = notices;
    this.strip.visible = notices.length > 0;
    if (isUnchanged) return;
    list.numItems = notices.length;
    list.scrollToBottom();
  }

  private onDragEnd(): void {
    const list = this.strip.m_list;
    list.refresh();
    list.scrollToBottom();
  }

  /** Changes the height of the strip to fit the position of the handle. */
  private stretch(): void {
    const { strip, handleY } = this;
    const handle = strip.m_noBtn;
    const pulled = handle.y - handleY;
    strip.height = this.height + pulled;
    // The layout may have moved the handle together with the lower edge, so put it back.
    handle.y = handleY + pulled;
    strip.m_c1.selectedIndex = pulled >= MAX_PULL - handle.height ? Page.long : Page.short;
    this.frame.onStretch();
  }
}
