import type { Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { Commands } from '../../src/net/Commands';
import { chat } from './gm';
import { login } from './login';
import { Roles } from './roles';
import { type Handler, Session } from './Session';
import { scene } from './scene';
import { World } from './World';

export interface RealmOptions {
  /** Where roles are kept between runs; without it they last as long as the realm. */
  file?: string;
  /** Lets players use the lines of game masters. */
  gm?: boolean;
}

/**
 * A small server to try the client with. It speaks the commands that features have taught it and quietly
 * ignores all others.
 */
export class Realm {
  readonly roles: Roles;
  readonly world: World;
  readonly gm: boolean;
  private readonly sessions = new Set<Session>();
  private readonly handlers = new Map<number, Handler>();
  private readonly sockets = new WebSocketServer({ noServer: true });

  constructor(options: RealmOptions = {}) {
    this.roles = new Roles(options.file ?? null);
    this.gm = options.gm ?? false;
    this.world = new World(this.sessions);
    for (const feature of [login, scene, chat]) feature(this);
  }

  on(command: Commands, handler: Handler): void {
    this.handlers.set(command, handler);
  }

  /** Takes the game connections of a web server, beside those that are its own. */
  attach(server: Server): void {
    server.on('upgrade', (request, socket, head) => {
      if (request.headers['sec-websocket-protocol']) return;
      const address = request.headers.host ?? 'localhost';
      this.sockets.handleUpgrade(request, socket, head, (connection) => this.connect(connection, address));
    });
  }

  /** An account plays once: an older connection of it learns that and is closed. */
  kickOthers(session: Session): void {
    for (const other of this.sessions) {
      if (other === session || other.account !== session.account || !other.role) continue;
      other.send(Commands.C1211);
      other.close();
    }
  }

  /** Closes every connection, as a server does that goes down. */
  dropAll(): void {
    for (const session of this.sessions) session.close();
  }

  stop(): void {
    this.world.stop();
    this.dropAll();
    this.sockets.close();
  }

  private connect(connection: WebSocket, address: string): void {
    const session = new Session(connection, address, this.handlers);
    this.sessions.add(session);
    connection.on('close', () => {
      this.world.leave(session);
      this.sessions.delete(session);
      this.roles.save();
    });
    connection.on('error', () => connection.close());
  }
}
