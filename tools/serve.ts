import { existsSync, symlinkSync } from 'node:fs';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { resolve } from 'node:path';
import { createServer, type Plugin, type PreviewServer, preview, type ViteDevServer } from 'vite';
import { Realm } from '../realm/server/Realm';

/** A web server that is running, with a practice server on the same port. */
export interface RunningServer {
  address: string;
  close(): Promise<void>;
}

/** Is called when a file changes. `reload` reloads all open pages. */
type OnChange = (path: string, reload: () => void) => void;

/** Answers the client's request for the list of game servers: the only one is the practice server on this port. */
function sendServerList(request: IncomingMessage, response: ServerResponse): void {
  const { hostname, port } = new URL(`http://${request.headers.host}`);
  response.setHeader('content-type', 'application/json');
  response.end(JSON.stringify([['练习服 · 雾岭', `${hostname},${port || 80},s1`]]));
}

/** Lets the practice server answer on the port of the web server. */
function addPracticeServer(realm: Realm): Plugin {
  // Also runs when the web server restarts after its settings changed. The practice server keeps running.
  const configure = ({ httpServer, middlewares }: ViteDevServer | PreviewServer) => {
    realm.attach(httpServer as Server);
    middlewares.use('/res/servers.json', sendServerList);
  };
  return {
    name: 'practice-server',
    configureServer: configure,
    configurePreviewServer: configure,
    transformIndexHtml: {
      order: 'pre',
      // With `?platform=` in the address, the page imitates the phone app of that publisher.
      handler(_html, { originalUrl }) {
        if (!originalUrl?.includes('platform=')) return [];
        const attrs = { type: 'module', src: '/realm/page/shell.ts' };
        return [{ tag: 'script', attrs, injectTo: 'head-prepend' }];
      },
    },
  };
}

const watchFiles = (onChange: OnChange): Plugin => ({
  name: 'watch-files',
  configureServer({ watcher, ws }) {
    watcher.on('all', (_event, path) => onChange(path, () => ws.send({ type: 'full-reload' })));
  },
});

/** Serves the sources, and compiles each one when it is requested. Port 0 stands for any free port. */
export async function serveSources(
  options: { port?: number; realm?: Realm; onChange?: OnChange } = {},
): Promise<RunningServer> {
  const { port = 0, realm = new Realm({ gm: true }), onChange } = options;
  const reloading = onChange ? {} : { hmr: false as const, watch: null };
  const server = await createServer({
    plugins: [addPracticeServer(realm), onChange && watchFiles(onChange)],
    server: { port, host: true, ...reloading },
    logLevel: onChange ? 'warn' : 'error',
  });
  await server.listen();
  return toRunningServer(server, realm);
}

/** Serves a client that was built into a folder, together with the resource tree. */
export async function serveBuilt(outDir: string, realm = new Realm({ gm: true })): Promise<RunningServer> {
  linkResources(`${outDir}/res`);
  const server = await preview({
    plugins: [addPracticeServer(realm)],
    build: { outDir },
    preview: { port: 0, host: true },
    logLevel: 'error',
  });
  return toRunningServer(server, realm);
}

function linkResources(link: string): void {
  try {
    symlinkSync(resolve('res'), link, 'junction');
  } catch (error) {
    // The link may exist already: several tests use the same folder.
    if (!existsSync(link)) throw error;
  }
}

function toRunningServer(server: ViteDevServer | PreviewServer, realm: Realm): RunningServer {
  const httpServer = server.httpServer as Server;
  const address = httpServer.address();
  if (!address || typeof address === 'string') throw new Error('the server listens on no port');
  return {
    address: `http://localhost:${address.port}`,
    close() {
      realm.stop();
      // Browsers keep their connections open, and `close` waits until all are closed.
      httpServer.closeAllConnections();
      return server.close();
    },
  };
}
