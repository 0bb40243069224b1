import { BaseClass } from '../../core/BaseClass';
import { Logger } from '../../core/Logger';
import { parseObject } from '../../core/parseJson';

const LONGEST_MS = 10_000;

/** Sends one report after the other; a new one takes the place of one that is still on its way. */
export class HttpPoster extends BaseClass {
  private running: AbortController | undefined;

  /** The address carries the player's session and is never logged. */
  async post(address: string, kind: string): Promise<void> {
    this.running?.abort();
    const running = new AbortController();
    this.running = running;
    const timer = setTimeout(() => running.abort(), LONGEST_MS);
    try {
      const answer = await fetch(address, { method: 'POST', signal: running.signal });
      const { message = '' } = parseObject(await answer.text()) ?? {};
      Logger.info('请求成功...', kind, `${message}`);
    } catch (error) {
      if (this.running === running) Logger.warn('请求错误：', kind, (error as Error).name);
    } finally {
      clearTimeout(timer);
    }
  }
}
