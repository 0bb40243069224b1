import { Logger } from '../core/Logger';
import { Host, reportCaught, Socket } from '../engine';
import { FrameError, FrameReader, FrameWriter } from './Codec';
import type { GameByteArray } from './GameByteArray';

/**
 * A connection that sends commands to a server and receives them. The subclass `CSSocket` handles the received
 * commands.
 */
export class GameSocket {
  private readonly socket = new Socket();
  private readonly reader = new FrameReader();
  private readonly writer = new FrameWriter();
  /** How many messages have arrived since the client was started. */
  receivedCount = 0;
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

  /** The host of the last call of `connect`. */
  get host(): string {
    return this.hostName;
  }

  get port(): number {
    return this.portNumber;
  }

  /** Connects to a server. A connection to another address is closed first; one to the same address is kept. */
  connect(host: string, port: number): void {
    if (this.connected && host === this.hostName && port === this.portNumber) return;
    this.close();
    this.hostName = host;
    this.portNumber = port;
    this.reader.reset();
    // Browsers don't let an encrypted page open a connection that isn't encrypted.
    this.socket.connect(`${Host.isSecure ? 'wss' : 'ws'}://${host}:${port}`);
  }

  /** Closes the connection. `onSocketClose` isn't called. */
  close(): void {
    this.socket.close();
    this.reader.reset();
  }

  /** Closes a connection over which nothing arrives any more, and calls `onSocketClose`. */
  dropConnection(): void {
    this.close();
    this.onSocketClose();
  }

  /** Sends a command and clears the payload. Returns false if there is no connection or the payload is too long. */
  sendData(command: number, payload?: GameByteArray | null): boolean {
    const wasSent = this.connected && this.sendFrame(command, payload);
    payload?.clear();
    return wasSent;
  }

  protected onSocketOpen(): void {}

  protected onSocketClose(): void {}

  protected onSocketError(): void {}

  protected onRecvPacket(_command: number, _payload: GameByteArray): void {}

  private sendFrame(command: number, payload?: GameByteArray | null): boolean {
    const frame = this.writer.write(command, payload);
    if (frame) this.socket.send(frame);
    else Logger.error(`command ${command} is too long: ${payload?.length} bytes`);
    return frame !== null;
  }

  private onReceiveData(data: ArrayBuffer): void {
    this.receivedCount++;
    try {
      this.reader.push(data, this.handlePacket);
    } catch (error) {
      if (!(error instanceof FrameError)) throw error;
      Logger.error('the connection brought nonsense', error);
      this.close();
      this.onSocketError();
    }
  }

  /** Handles one command. An error is reported, so that the next commands are still handled. */
  private readonly handlePacket = (command: number, payload: GameByteArray): void => {
    try {
      this.onRecvPacket(command, payload);
    } catch (error) {
      Logger.error(`command ${command} failed`);
      reportCaught(error);
    }
  };
}
