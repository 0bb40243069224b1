import { BaseClass } from '../../core/BaseClass';
import { Logger } from '../../core/Logger';
import { parseObject } from '../../core/parseJson';

/** A report is cancelled if it takes longer than this. */
const TIMEOUT_MS = 10_000;

/** Sends reports to the operator, and logs the results. */
export class HttpPoster extends BaseClass {
  /** Sends a report. Only its `kind` is logged, because the address contains the id of the player's session. */
  async post(address: string, kind: string): Promise<void> {
    const request = new AbortController();
    const timer = setTimeout(() => request.abort(), TIMEOUT_MS);
    try {
      const answer = await fetch(address, { method: 'POST', signal: request.signal });
      const message = parseObject(await answer.text())?.message ?? '';
      Logger.info('请求成功...', kind, `${message}`);
    } catch (error) {
      Logger.warn('请求错误：', kind, (error as Error).name);
    } finally {
      clearTimeout(timer);
    }
  }
}
