import { existsSync, symlinkSync } from 'node:fs';
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { resolve } from 'node:path';
import { createServer, type Plugin, preview } from 'vite';
import { Realm } from '../realm/server/Realm';

export interface Served {
  address: string;
  close(): Promise<void>;
}

/** Lets the practice realm answer on the web server's own port, and tells the client so. */
function practiceRealm(realm: Realm): Plugin {
  const join = (server: {
    httpServer: unknown;
    middlewares: {
      use(path: string, run: (request: IncomingMessage, response: ServerResponse) => void): unknown;
    };
  }) => {
    // A web server that begins anew, as when its settings change, takes over the realm of the one before.
    realm.attach(server.httpServer as Server);
    server.middlewares.use('/res/servers.json', (request, response) => {
      const { hostname, port } = new URL(`http://${request.headers.host}`);
      response.setHeader('content-type', 'application/json');
      response.end(JSON.stringify([['练习服 · 雾岭', `${hostname},${port || 80},s1`]]));
    });
  };
  return {
    name: 'practice-realm',
    configureServer: join,
    configurePreviewServer: join,
    transformIndexHtml: {
      order: 'pre',
      // Who names a platform is shown the client as that publisher's shell would.
      handler: (_html, { originalUrl }) =>
        originalUrl?.includes('platform=')
          ? [
              {
                tag: 'script',
                attrs: { type: 'module', src: '/realm/page/shell.ts' },
                injectTo: 'head-prepend',
              },
            ]
          : [],
    },
  };
}

type OnChange = (path: string, reload: () => void) => void;

const watching = (onChange: OnChange): Plugin => ({
  name: 'watching',
  configureServer({ watcher, ws }) {
    watcher.on('all', (_event, path) => onChange(path, () => ws.send({ type: 'full-reload' })));
  },
});

/** Serves the sources, built as they are asked for; `onChange` hears of changed files and may reload the page. */
export async function serveSources(
  options: { port?: number; realm?: Realm; onChange?: OnChange } = {},
): Promise<Served> {
  const { port = 0, realm = new Realm({ gm: true }), onChange } = options;
  const server = await createServer({
    plugins: [practiceRealm(realm), onChange && watching(onChange)],
    server: { port, host: true, ...(onChange ? {} : { hmr: false, watch: null }) },
    logLevel: onChange ? 'warn' : 'error',
  });
  await server.listen();
  return served(server, realm);
}

function linkResources(link: string): void {
  try {
    symlinkSync(resolve('res'), link, 'junction');
  } catch (error) {
    // Another test's server may just have laid it there.
    if (!existsSync(link)) throw error;
  }
}

/** Serves a client that was built into a folder, with the resource tree beside it. */
export async function serveBuilt(outDir: string, realm = new Realm({ gm: true })): Promise<Served> {
  linkResources(`${outDir}/res`);
  const server = await preview({
    plugins: [practiceRealm(realm)],
    build: { outDir },
    preview: { port: 0, host: true },
    logLevel: 'error',
  });
  return served(server, realm);
}

function served(server: { httpServer: unknown; close(): Promise<void> }, realm: Realm): Served {
  const web = server.httpServer as Server;
  const address = web.address();
  if (!address || typeof address === 'string') throw new Error('the server listens on no port');
  return {
    address: `http://localhost:${address.port}`,
    close() {
      realm.stop();
      // A browser keeps its connections open, which the server would wait for.
      web.closeAllConnections();
      return server.close();
    },
  };
}
