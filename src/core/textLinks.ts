import { GConst } from './GConst';
import { Logger } from './Logger';

/**
 * Does what a link says.
 * - `parts`: the values in the link, without its first word.
 * - `way`: the cells that the player shall walk over; empty if the way must still be found.
 * - `jump`: another link, which takes the player to the same place without a walk; '' for none.
 */
type LinkHandler = (parts: readonly string[], way: readonly unknown[], jump: string) => void;

interface LinkKind {
  handler: LinkHandler;
  /** Whether the link sends a request to the server in the player's name. */
  isRequest: boolean;
}

/**
 * Links in texts, such as `operate,2,0`. The first word says what kind of link it is. Features add a handler for each
 * kind.
 */
class TextLinks {
  private readonly kinds = new Map<string, LinkKind>();

  /** Sets the handler of all links whose first word is `word`. */
  add(word: string, handler: LinkHandler, { isRequest = false } = {}): void {
    this.kinds.set(word, { handler, isRequest });
  }

  /**
   * Whether the link is safe in a text that another player has written: a click on it opens a window or starts a walk,
   * but sends no request in the player's name. False for unknown links.
   */
  isHarmless(link: string): boolean {
    return this.kinds.get(link.split(',')[0])?.isRequest === false;
  }

  /** Does what a link says. `way` and `jump` are given to its handler. An unknown link is only logged. */
  follow(link: string, way: readonly unknown[] = [], jump = ''): void {
    GConst.curAutoTraceNpcId = -1;
    const [word, ...parts] = link.split(',');
    const kind = this.kinds.get(word);
    if (kind) kind.handler(parts, way, jump);
    else Logger.log('no such link:', link);
  }
}

export const textLinks = new TextLinks();
