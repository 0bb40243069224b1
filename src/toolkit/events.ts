import type { ItemClick } from './list/List';
import type { Scroller } from './list/Scroller';
import type { LinkInfo } from './text/RichText';
import type { UiObject } from './UiObject';
import type { DropInfo } from './window/dragging';

/** The part of a list that tells the class of its rows. */
interface HasRows<Row> {
  getItem(index: number): Row | null;
}

declare module '../engine/EventTypes' {
  interface EventTypes<Source> {
    /** The page of a controller, the choice of a button or combo box, or the value of a slider has changed. */
    change: Source;
    /** The object has a new size. */
    size: undefined;
    /** The object has moved or grown with an edge of its parent; the argument says by how much. */
    pinned: Record<string, number>;

    // Of lists.
    clickItem: Source extends HasRows<infer Row extends UiObject> ? ItemClick<Row> : ItemClick;
    scroll: Scroller;

    // Of text fields. `input` comes after each change by the player, `submit` when he presses Enter.
    link: LinkInfo;
    focus: Source;
    input: Source;
    submit: Source;

    /** A picture has loaded. */
    loaded: undefined;
    /** A transition has reached a step with a label. */
    [label: `label:${string}`]: undefined;
    /** A pop-up was closed. */
    closed: undefined;

    // Of objects that the player drags, and of those on which he drops an icon.
    dragStart: Source;
    drag: Source;
    dragEnd: Source;
    drop: DropInfo;
    dropNowhere: DropInfo;
  }
}
