import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type WebSocket, WebSocketServer } from 'ws';
import { Commands } from '../../src/net/Commands';
import type { GameByteArray } from '../../src/net/GameByteArray';
import { beasts } from './beasts';
import { bosses } from './bosses';
import { bounties } from './bounties';
import { Client, type Handler } from './Client';
import { Combat } from './Combat';
import { casts } from './casts';
import { channel } from './channel';
import { chatter } from './chatter';
import { companions } from './companions';
import { entries } from './entries';
import { friends } from './friends';
import { furnace } from './furnace';
import { chat } from './gm';
import { growth } from './growth';
import { items } from './items';
import { letters } from './letters';
import { login } from './login';
import { medals } from './medals';
import { medic } from './medic';
import { pets } from './pets';
import { players } from './players';
import { type Role, Roles } from './roles';
import { scene } from './scene';
import { settings } from './settings';
import { shop } from './shop';
import { skills } from './skills';
import { strengthen } from './strengthen';
import { tasks } from './tasks';
import { teams } from './teams';
import { World } from './World';
import { countOnline } from './welfare';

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
