import type { WebSocket } from 'ws';
import { FrameReader, FrameWriter } from '../../../src/net/Codec';
import { Commands } from '../../../src/net/Commands';
import { GameByteArray } from '../../../src/net/GameByteArray';
import { PkMode } from './pkModes';
import type { Role } from './records';
import { recordOf } from './roles';

export type Handler = (client: Client, payload: GameByteArray) => void;

/** One player's connection. */
export class Client {
  account = '';
  role: Role | null = null;
  /** The copy of a scene in which the player is; 0 where everybody meets. */
  room = 0;
  /** The client has its map and hears what is around it. */
  isReady = false;
  /** Whom the player strikes of the other players. */
  pkMode: number = PkMode.Peace;
  /** Ids of the objects that the player's client knows. */
  readonly seen = new Set<number>();
  private readonly reader = new FrameReader();
  private readonly writer = new FrameWriter();

  constructor(
    private readonly socket: WebSocket,
    /** Address under which the client reached this server. */
    readonly address: string,
    handlers: ReadonlyMap<number, Handler>,
  ) {
    socket.binaryType = 'arraybuffer';
    socket.on('message', (data) => {
      if (socket.readyState !== socket.OPEN) return;
      try {
        this.reader.push(data as ArrayBuffer, (command, payload) => handlers.get(command)?.(this, payload));
      } catch (error) {
        console.error(`${this.account || 'somebody'}:`, error);
        socket.close();
      }
    });
  }

  send(command: number, write?: (bytes: GameByteArray) => void): void {
    const payload = new GameByteArray();
    write?.(payload);
    const frame = this.writer.write(command, payload);
    // The writer's buffer is used again before the socket has written this one.
    if (frame && this.socket.readyState === this.socket.OPEN) this.socket.send(frame.slice());
  }

  setPkMode(mode: number): void {
    this.pkMode = mode;
    this.send(Commands.C1615, (bytes) => bytes.writeUint8(mode));
  }

  sendJson(command: number, value: unknown): void {
    this.send(command, (bytes) => bytes.writeUTFString(JSON.stringify(value)));
  }

  /** Says something on the signed channel; a text goes as it is, anything else as JSON. */
  sendSigned(type: number, sub: number, value: unknown): void {
    const text = typeof value === 'string' ? value : JSON.stringify(value);
    this.send(Commands.C2040, (bytes) => bytes.writeUint32(type).writeUint32(sub).writeUTFString(text));
  }

  /** Tells the client what changed of its role. */
  tellRole(keys: string[]): void {
    if (!this.role) return;
    const record = recordOf(this.role);
    this.sendJson(Commands.C1401, Object.fromEntries(keys.map((key) => [key, record[key]])));
  }

  /** Tells everything about the role but where it stands. */
  tellWholeRole(): void {
    const places = ['x', 'y', 'sceneid'];
    if (this.role) this.tellRole(Object.keys(recordOf(this.role)).filter((key) => !places.includes(key)));
  }

  /** Whatever still comes isn't heard. */
  close(): void {
    this.role = null;
    this.socket.close();
  }
}
