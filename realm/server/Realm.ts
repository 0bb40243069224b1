import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { Client, type Handler } from './base/Client';
import { type Role, Roles } from './base/roles';
import { beasts } from './features/beasts';
import { bosses } from './features/bosses';
import { bounties } from './features/bounties';
import { casts } from './features/casts';
import { channel } from './features/channel';
import { chatter } from './features/chatter';
import { companions } from './features/companions';
import { entries } from './features/entries';
import { friends } from './features/friends';
import { furnace } from './features/furnace';
import { chat } from './features/gm';
import { growth } from './features/growth';
import { items } from './features/items';
import { letters } from './features/letters';
import { login } from './features/login';
import { medals } from './features/medals';
import { medic } from './features/medic';
import { pets } from './features/pets';
import { players } from './features/players';
import { scene } from './features/scene';
import { settings } from './features/settings';
import { shop } from './features/shop';
import { skills } from './features/skills';
import { strengthen } from './features/strengthen';
import { tasks } from './features/tasks';
import { teams } from './features/teams';
import { countOnline } from './features/welfare';
import { Combat } from './world/Combat';
import { World } from './world/World';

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
  readonly combat: Combat;
  readonly gm: boolean;
  private server: Server | null = null;
  private readonly clients = new Set<Client>();
  private readonly handlers = new Map<number, Handler>();
  private readonly sockets = new WebSocketServer({ noServer: true });

  constructor(options: RealmOptions = {}) {
    this.roles = new Roles(options.file ?? null);
    this.gm = options.gm ?? false;
    this.world = new World(this.clients);
    this.combat = new Combat(this.world);
    for (const feature of [
      login,
      players,
      growth,
      medals,
      strengthen,
      entries,
      furnace,
      shop,
      pets,
      items,
      skills,
      settings,
      scene,
      casts,
      beasts,
      bosses,
      companions,
      tasks,
      bounties,
      medic,
      channel,
      chat,
      chatter,
      friends,
      letters,
      teams,
    ])
      feature(this);
  }

  on(command: Commands, handler: Handler): void {
    this.handlers.set(command, handler);
  }

  /** Answers what players ask with a code, 0 for success; with none when there is nothing to say. */
  answer(
    command: Commands,
    run: (client: Client, role: Role, payload: GameByteArray) => number | null,
  ): void {
    this.on(command, (client, payload) => {
      const code = client.role ? run(client, client.role, payload) : null;
      if (code !== null) client.send(command, (bytes) => bytes.writeUint8(code));
    });
  }

  /** Listens on a port of its own, any free one for 0; answers which. */
  start(port = 0): Promise<number> {
    const server = createServer();
    this.server = server;
    this.attach(server);
    return new Promise((done, fail) => {
      server.on('error', fail);
      server.listen(port, () => done((server.address() as AddressInfo).port));
    });
  }

  clientOf(roleId: number): Client | undefined {
    return this.world.clientOf(roleId);
  }

  tellAll(command: Commands, write: (bytes: GameByteArray) => void): void {
    for (const client of this.clients) if (client.role) client.send(command, write);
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
  kickOthers(client: Client): void {
    for (const other of this.clients) {
      if (other === client || other.account !== client.account || !other.role) continue;
      other.send(Commands.C1211);
      other.close();
    }
  }

  /** Closes every connection, as a server does that goes down. */
  dropAll(): void {
    for (const client of this.clients) client.close();
  }

  stop(): void {
    this.world.stop();
    this.dropAll();
    this.sockets.close();
    this.server?.close();
    this.roles.save();
  }

  private connect(connection: WebSocket, address: string): void {
    const client = new Client(connection, address, this.handlers);
    this.clients.add(client);
    connection.on('close', () => {
      countOnline(client);
      this.world.leave(client);
      this.clients.delete(client);
      this.roles.save();
    });
    connection.on('error', () => connection.close());
  }
}
