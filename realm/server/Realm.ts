import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { Client } from './base/Client';
import * as features from './features';
import { Game, type GameOptions } from './world/Game';

export type RealmOptions = GameOptions;

/** Size of the longest message that a client can send. */
const LONGEST_MESSAGE = 65_535;

/** The practice server: the game with all features, and the connections of its players. Unknown requests are ignored. */
export class Realm extends Game {
  /** `null` when another web server passes the connections on. */
  private server: Server | null = null;
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE });

  constructor(options: RealmOptions = {}) {
    super(options, Object.values(features));
  }

  /** Listens on a port; 0 stands for any free one. Returns the port. */
  start(port = 0): Promise<number> {
    const server = createServer();
    this.server = server;
    this.attach(server);
    return new Promise((done, fail) => {
      server.on('error', fail);
      server.listen(port, () => done((server.address() as AddressInfo).port));
    });
  }

  /**
   * Accepts the game's connections of a web server. Connections with a protocol of their own belong to the web server: they
   * tell the page about changed files.
   */
  attach(server: Server): void {
    server.on('upgrade', (request, socket, head) => {
      // Without this handler, a connection that breaks off would end the process.
      socket.on('error', () => socket.destroy());
      if (request.headers['sec-websocket-protocol']) return;
      const address = request.headers.host ?? 'localhost';
      this.sockets.handleUpgrade(request, socket, head, (connection) => this.connect(connection, address));
    });
  }

  stop(): void {
    this.world.stop();
    for (const client of this.clients) this.disconnect(client);
    this.sockets.close();
    this.server?.close();
    this.saveRoles();
  }

  /**
   * Stops the server, and saves the roles, when the process ends. Start the process with `node --import tsx`: at Ctrl+C, the
   * command `tsx` kills a busy process before it has saved.
   */
  stopAtExit(): void {
    process.on('exit', () => this.stop());
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => process.exit(0));
  }

  private connect(connection: WebSocket, address: string): void {
    const client = new Client(connection, address, this.handlers);
    this.clients.add(client);
    connection.on('close', () => this.disconnect(client));
    connection.on('error', () => connection.close());
  }
}
