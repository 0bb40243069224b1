import { EventEmitter, once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { openUnwatched } from '../browser';

const MAX_WAIT_MS = 60_000;

/**
 * The page that the browser shows before the client. Players have started their browser long before the game, so this page
 * waits until the browser has started completely, with the process that draws.
 */
const makeFirstPage = (clientAddress: string) => `<!doctype html>
<canvas></canvas>
<script>
  document.querySelector('canvas').getContext('webgl2');
  setTimeout(() => location.replace('${clientAddress}'), 2000);
</script>`;

/**
 * Returns the milliseconds from the request for the client's page until the login window is shown, with an empty cache.
 * Tools that watch a page let it start more slowly, so the page itself measures the time (see `loginDriver.ts`) and sends
 * it to a server that runs only for this.
 */
export async function measureLogin(address: string): Promise<number> {
  const reports = new EventEmitter();
  const server = createServer(({ method, url }, response) => {
    if (method === 'POST') reports.emit('time', Number(url?.slice(1)));
    response.setHeader('content-type', 'text/html');
    response.end(makeFirstPage(`${address}/?report=${reportAddress}`));
  });
  await once(server.listen(0), 'listening');
  const reportAddress = `http://localhost:${(server.address() as AddressInfo).port}`;
  const close = openUnwatched(reportAddress);
  try {
    const [time] = await once(reports, 'time', { signal: AbortSignal.timeout(MAX_WAIT_MS) });
    return time;
  } finally {
    await close();
    server.closeAllConnections();
    server.close();
  }
}
