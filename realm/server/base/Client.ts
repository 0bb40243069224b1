import type { WebSocket } from 'ws';
import { FrameReader, FrameWriter } from '../../../src/net/Codec';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { PkMode } from './pkModes';
import type { Role } from './records';
import { recordOf } from './roles';
import { logError } from './runSafely';

export type Handler = (client: Client, payload: GameByteArray) => void;

// A client that exceeds one of these limits loses its connection. A player's client sends some 100 requests at once when
// he enters the game, and up to some 10 a second while he plays.
const REQUESTS_AT_ONCE = 500;
const REQUESTS_PER_SECOND = 100;
/** Bytes of the messages that the server has sent, but the client hasn't received. */
const MOST_UNREAD_BYTES = 4_000_000;

/** The connection of one player, and what belongs to it only while he plays. */
export class Client {
  /** Empty before the login. */
  account = '';
  /** `null` until the player has entered the game with a role. */
  role: Role | null = null;
  /** Number of the dungeon's copy in which the player is; 0 on ordinary maps. */
  room = 0;
  /** Whether the client has loaded its map. Before that it isn't told what appears there. */
  isReady = false;
  /** The attack mode: whom of the other players he may attack. */
  pkMode: number = PkMode.Peace;
  /** The player's own attack mode, while a war or a map gives him another one; `undefined` at other times. */
  private ownPkMode: number | undefined;
  /** Ids of the players, drops and other objects that the client shows. */
  readonly seen = new Set<number>();
  private readonly reader = new FrameReader();
  private readonly writer = new FrameWriter();
  /** Number of requests. It goes down by `REQUESTS_PER_SECOND` while the client sends none. */
  private requests = 0;
  /** When the last request was handled, in milliseconds. The time that the server needs for requests doesn't count. */
  private handledAt = 0;

  constructor(
    private readonly socket: WebSocket,
    /** Host and port under which the client has reached this server. */
    readonly address: string,
    private readonly handlers: ReadonlyMap<number, Handler>,
  ) {
    socket.binaryType = 'arraybuffer';
    socket.on('message', (data) => {
      try {
        this.reader.push(data as ArrayBuffer, (command, payload) => this.handle(command, payload));
      } catch (error) {
        logError(this.account || 'somebody', error);
        socket.close();
      }
    });
  }

  /** Handles a request, unless the connection is closing. */
  private handle(command: number, payload: GameByteArray): void {
    if (!this.isOpen) return;
    const idleSeconds = (performance.now() - this.handledAt) / 1000;
    this.requests = Math.max(this.requests - idleSeconds * REQUESTS_PER_SECOND, 0);
    this.countRequests(1);
    if (this.isOpen) this.handlers.get(command)?.(this, payload);
    this.handledAt = performance.now();
  }

  private get isOpen(): boolean {
    return this.socket.readyState === this.socket.OPEN;
  }

  /** Closes the connection after too many requests. Handlers that take long count their request as several. */
  countRequests(count: number): void {
    this.requests += count;
    if (this.requests > REQUESTS_AT_ONCE) this.cutOff('too many requests');
  }

  /** Closes the connection at once, and logs the reason. */
  private cutOff(reason: string): void {
    logError(this.account || 'somebody', reason);
    this.socket.terminate();
  }

  send(command: number, write?: (bytes: GameByteArray) => void): void {
    const payload = new GameByteArray();
    write?.(payload);
    const frame = this.writer.write(command, payload);
    if (!frame || !this.isOpen) return;
    // The socket writes later, when the writer may have reused its buffer. So it gets a copy.
    if (this.socket.bufferedAmount <= MOST_UNREAD_BYTES) this.socket.send(frame.slice());
    else this.cutOff('too many unread messages');
  }

  setPkMode(mode: number): void {
    this.pkMode = mode;
    this.ownPkMode = undefined;
    this.send(Commands.C1615, (bytes) => bytes.writeUint8(mode));
  }

  /** Gives the player the attack mode of a war or map, and remembers his own one. */
  imposePkMode(mode: PkMode): void {
    const own = this.ownPkMode ?? this.pkMode;
    this.setPkMode(mode);
    this.ownPkMode = own;
  }

  /**
   * Gives the player his own attack mode back, after he has left the war or map that gave him `mode`. Does nothing if he has
   * chosen another mode since, or has joined another war.
   */
  restorePkMode(mode: PkMode): void {
    if (this.pkMode === mode && this.ownPkMode !== undefined) this.setPkMode(this.ownPkMode);
  }

  sendJson(command: number, value: unknown): void {
    this.send(command, (bytes) => bytes.writeUTFString(JSON.stringify(value)));
  }

  /** Sends a message on the signed channel: a text as it is, any other value as JSON. */
  sendSigned(type: number, sub: number, value: unknown): void {
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    this.send(Commands.C2040, (bytes) => bytes.writeUint32(type).writeUint32(sub).writeUTFString(text));
  }

  /** Sends some fields of the role's record, by their names. */
  tellRole(keys: string[]): void {
    if (!this.role) return;
    const record = recordOf(this.role);
    this.sendJson(Commands.C1401, Object.fromEntries(keys.map((key) => [key, record[key]])));
  }

  /** Sends all fields of the role except its place on the map. */
  tellWholeRole(): void {
    if (!this.role) return;
    const place = ['x', 'y', 'sceneid'];
    this.tellRole(Object.keys(recordOf(this.role)).filter((key) => !place.includes(key)));
  }

  /** Closes the connection. Without a role, requests that still arrive have no effect. */
  close(): void {
    this.role = null;
    this.socket.close();
  }
}
