import { gzipSync } from 'node:zlib';
import type { Page, Request } from 'playwright-core';

/** Map tiles, and the sprite sheets of characters. They keep loading, because somebody new is always coming into view. */
const MAP_FILES = /\/res\/(atlas\/(?!uieff|show)|scene\/)/;
/** Files that web servers compress when they send them. */
const COMPRESSED_FILES = /\/$|\.(html|js|json)$/;
/** Milliseconds between two looks at the open requests. */
const CHECK_INTERVAL = 100;
/** A page is ready when nothing was loading for so many looks in a row. */
const QUIET_CHECKS = 6;
const MAX_CHECKS = 60;

/** A file that a page has loaded. */
export interface Loaded {
  path: string;
  /** Size as it was sent, after compression. */
  bytes: number;
  isForMap: boolean;
}

async function measure(request: Request): Promise<Loaded> {
  const path = new URL(request.url()).pathname;
  const reading = request.response().then((response) => response?.body());
  // Reading fails if the page has been closed in the meantime.
  const body = (await reading.catch(() => null)) ?? Buffer.alloc(0);
  const sent = COMPRESSED_FILES.test(path) ? gzipSync(body) : body;
  return { path, bytes: sent.length, isForMap: MAP_FILES.test(path) };
}

/** Whether a request leaves the page. The client also reads pictures again that are already in its memory. */
const isDownload = (request: Request) => !request.url().startsWith('blob:');

/** Records which files a page loads. */
export class Loading {
  /** Requests without an answer, except for map files. */
  private readonly open = new Set<Request>();
  private readonly finished: Promise<Loaded>[] = [];

  constructor(private readonly page: Page) {
    page.on('request', (request) => {
      if (isDownload(request) && !MAP_FILES.test(request.url())) this.open.add(request);
    });
    page.on('requestfinished', (request) => {
      this.open.delete(request);
      if (isDownload(request)) this.finished.push(measure(request));
    });
    page.on('requestfailed', (request) => this.open.delete(request));
  }

  /** Waits until the pictures of the open windows have loaded and the windows have stopped moving; at most 6 seconds. */
  async settle(): Promise<void> {
    let quietChecks = 0;
    for (let checks = 0; checks < MAX_CHECKS && quietChecks < QUIET_CHECKS; checks++) {
      await this.page.waitForTimeout(CHECK_INTERVAL);
      quietChecks = this.open.size > 0 ? 0 : quietChecks + 1;
    }
  }

  /** The files that have loaded since the last call. */
  take(): Promise<Loaded[]> {
    return Promise.all(this.finished.splice(0));
  }
}
