import { gzipSync } from 'node:zlib';
import type { Page, Request } from 'playwright-core';

/** Sheets of those who walk the map: there is always somebody new. */
const PASSERS_BY = /\/res\/(atlas\/(?!uieff|show)|scene\/)/;
/** What web servers pack on its way. */
const TEXTS = /\/$|\.(html|js|json)$/;

/** A file that a page has loaded, and what that took of the line. */
export interface Loaded {
  path: string;
  bytes: number;
  isForMap: boolean;
}

async function measure(request: Request): Promise<Loaded> {
  const path = new URL(request.url()).pathname;
  const reply = request.response().then((response) => response?.body());
  // A page that is closed meanwhile tells no more.
  const body = (await reply.catch(() => null)) ?? Buffer.alloc(0);
  const { length } = TEXTS.test(path) ? gzipSync(body) : body;
  return { path, bytes: length, isForMap: PASSERS_BY.test(path) };
}

/** Follows what a page loads. */
export class Loading {
  private readonly open = new Set<Request>();
  private done: Promise<Loaded>[] = [];

  constructor(private readonly page: Page) {
    page.on('request', (request) => {
      if (!PASSERS_BY.test(request.url())) this.open.add(request);
    });
    page.on('requestfinished', (request) => {
      this.open.delete(request);
      this.done.push(measure(request));
    });
    page.on('requestfailed', (request) => this.open.delete(request));
  }

  /** Waits until all pictures of the windows are there, and these have glided in. */
  async settle(): Promise<void> {
    for (let calm = 0, waited = 0; calm < 6 && waited < 60; waited++) {
      await this.page.waitForTimeout(100);
      calm = this.open.size > 0 ? 0 : calm + 1;
    }
  }

  /** What has come since the last time. */
  take(): Promise<Loaded[]> {
    return Promise.all(this.done.splice(0));
  }
}
