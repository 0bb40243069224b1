import { GConst } from './GConst';
import { Logger } from './Logger';

/** What follows a link: the parts after its head, the path given with it, and a link that leads there at once. */
type LinkHandler = (parts: readonly string[], paths: readonly unknown[], jump: string) => void;

interface Head {
  handler: LinkHandler;
  isRequest: boolean;
}

/**
 * Links in texts name what to do by their first part. Each feature brings the heads that it answers; an
 * unknown one is logged and does nothing.
 */
class LinkHeads {
  private readonly heads = new Map<string, Head>();

  /** `isRequest` marks heads that ask the server for something in the player's name. */
  add(head: string, handler: LinkHandler, isRequest = false): void {
    this.heads.set(head, { handler, isRequest });
  }

  /** Whether a text that may hold other players' words can have the link: at worst it shows or leads somewhere. */
  isHarmless(link: string): boolean {
    return this.heads.get(link.split(',')[0])?.isRequest === false;
  }

  /** `jump` leads there too, for whoever doesn't want to walk or can't. */
  follow(link: string, paths: readonly unknown[] = [], jump = ''): void {
    GConst.curAutoTraceNpcId = -1;
    const [name, ...parts] = link.split(',');
    const head = this.heads.get(name);
    if (head) head.handler(parts, paths, jump);
    else Logger.log('no such link:', link);
  }
}

export const linkHeads = new LinkHeads();
