import type { KeyInfo } from './KeyInfo';
import type { PointerEventType, PointerInfo } from './PointerInfo';

/**
 * The events of display nodes and other emitters, and the argument that their listeners receive. Higher layers add their
 * own events to this interface. `Source` is the class of the object that raises the event.
 */
export interface EventTypes<Source> extends Record<PointerEventType, PointerInfo> {
  /** The pointer has left the page. */
  leave: undefined;

  /** The node has come onto the stage, or has left it. */
  shown: undefined;
  hidden: undefined;

  /** An animated sheet has reached its last frame. */
  complete: undefined;
  /** An animation shows a new sheet. */
  sheet: undefined;

  // Only the stage's root raises these events; text fields raise `blur`, too.
  keydown: KeyInfo;
  keyup: KeyInfo;
  /** The stage has a new size. */
  resize: undefined;
  /** The page was hidden or shown. */
  visibility: undefined;
  /** The page or a text field has lost the focus. */
  blur: Source;
  /** The player has begun to type. */
  typing: undefined;
}
