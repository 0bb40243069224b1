import { Logger } from './Logger';

/** What follows a link: the parts after its head, and the path given with it. */
export type LinkHandler = (parts: readonly string[], paths: readonly unknown[]) => void;

/**
 * Links in texts name what to do by their first part. Each feature brings the heads that it answers; an
 * unknown one is logged and does nothing.
 */
class LinkHeads {
  private readonly handlers = new Map<string, LinkHandler>();
  /** Tried for links whose head nobody knows; says whether it took the link. */
  fallback: (link: string, keep: boolean) => boolean = () => false;

  add(head: string, handler: LinkHandler): void {
    this.handlers.set(head, handler);
  }

  has(head: string): boolean {
    return this.handlers.has(head);
  }

  follow(link: string, paths: readonly unknown[], keepFallback: boolean): void {
    const [head, ...parts] = link.split(',');
    const handler = this.handlers.get(head);
    if (handler) handler(parts, paths);
    else if (!this.fallback(link, keepFallback)) Logger.log('no such link:', link);
  }
}

export const linkHeads = new LinkHeads();
