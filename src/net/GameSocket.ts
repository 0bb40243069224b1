import { Logger } from '../core/Logger';
import { Host, Socket } from '../engine';
import { FrameError, FrameReader, FrameWriter } from './Codec';
import type { GameByteArray } from './GameByteArray';

/** The connection to a server: frames go out one by one and come in one by one. */
export class GameSocket {
  private readonly socket = new Socket();
  private readonly reader = new FrameReader();
  private readonly writer = new FrameWriter();
  /** Messages that have come, on all connections. */
  received = 0;
  private hostName = '';
  private portNumber = 0;

  constructor() {
    this.socket.onOpen = () => this.onSocketOpen();
    this.socket.onClose = () => this.onSocketClose();
    this.socket.onError = () => this.onSocketError();
    this.socket.onMessage = (data) => this.onReceiveData(data);
  }

  get connected(): boolean {
    return this.socket.connected;
  }

  /** The address last asked for. */
  get host(): string {
    return this.hostName;
  }

  get port(): number {
    return this.portNumber;
  }

  /** Connects, closing a connection to another address; one to this address is kept. */
  connect(host: string, port: number): void {
    if (this.connected && host === this.hostName && port === this.portNumber) return;
    this.close();
    this.hostName = host;
    this.portNumber = port;
    this.reader.reset();
    // A page that came encrypted may only talk encrypted.
    this.socket.connect(`${Host.isSecure ? 'wss' : 'ws'}://${host}:${port}`);
  }

  close(): void {
    this.socket.close();
    this.reader.reset();
  }

  /** The server is gone, though nobody said so. */
  giveUp(): void {
    this.close();
    this.onSocketClose();
  }

  /** Sends a command, and says whether it went out: without a connection it is dropped. Empties the payload. */
  sendData(command: number, payload?: GameByteArray | null): boolean {
    const frame = this.connected && this.writer.write(command, payload);
    if (frame) this.socket.send(frame);
    else if (this.connected) Logger.error(`command ${command} is too long: ${payload?.length} bytes`);
    payload?.clear();
    return Boolean(frame);
  }

  protected onSocketOpen(): void {}

  protected onSocketClose(): void {}

  protected onSocketError(): void {}

  protected onRecvPacket(_command: number, _payload: GameByteArray): void {}

  private onReceiveData(data: ArrayBuffer): void {
    this.received++;
    try {
      this.reader.push(data, (command, payload) => {
        try {
          this.onRecvPacket(command, payload);
        } catch (error) {
          // One broken reply must not cost the ones after it.
          Logger.error(`command ${command} failed`, error);
        }
      });
    } catch (error) {
      if (!(error instanceof FrameError)) throw error;
      Logger.error('the connection brought nonsense', error);
      this.close();
      this.onSocketError();
    }
  }
}
