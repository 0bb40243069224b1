import { BaseClass } from '../../core/BaseClass';
import { Logger } from '../../core/Logger';
import { parseObject } from '../../core/parseJson';

/** A report is cancelled if it takes longer than this. */
const TIMEOUT_MS = 10_000;

/** Sends reports to the operator. Only the result of the last one is logged. */
export class HttpPoster extends BaseClass {
  private running: AbortController | undefined;

  /** Sends a report. Only its `kind` is logged, because the address contains the id of the player's session. */
  async post(address: string, kind: string): Promise<void> {
    const running = new AbortController();
    this.running = running;
    const timer = setTimeout(() => running.abort(), TIMEOUT_MS);
    try {
      const answer = await fetch(address, { method: 'POST', signal: running.signal });
      const { message = '' } = parseObject(await answer.text()) ?? {};
      if (this.running === running) Logger.info('请求成功...', kind, `${message}`);
    } catch (error) {
      if (this.running === running) Logger.warn('请求错误：', kind, (error as Error).name);
    } finally {
      clearTimeout(timer);
    }
  }
}
