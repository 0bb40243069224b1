type SocketMaker = (address: string) => WebSocket;

let makeSocket: SocketMaker = (address) => new WebSocket(address);

/** Tests under Node bring a socket class of their own. */
export function setSocketMaker(maker: SocketMaker): void {
  makeSocket = maker;
}

/**
 * One connection at a time for binary messages. Once closed or replaced, a connection's late events
 * count no more.
 */
export class Socket {
  onOpen: () => void = () => {};
  onClose: () => void = () => {};
  onError: () => void = () => {};
  onMessage: (data: ArrayBuffer) => void = () => {};

  private socket: WebSocket | null = null;
  private open = false;

  get connected(): boolean {
    return this.open;
  }

  connect(address: string): void {
    this.close();
    let socket: WebSocket;
    try {
      socket = makeSocket(address);
    } catch (error) {
      console.error(error);
      this.onError();
      return;
    }
    socket.binaryType = 'arraybuffer';
    this.socket = socket;
    const current = (run: () => void) => () => {
      if (this.socket === socket) run();
    };
    socket.onopen = current(() => {
      this.open = true;
      this.onOpen();
    });
    socket.onerror = current(() => {
      this.drop();
      this.onError();
    });
    socket.onclose = current(() => {
      this.drop();
      this.onClose();
    });
    socket.onmessage = ({ data }: MessageEvent) => {
      if (this.socket === socket && data instanceof ArrayBuffer) this.onMessage(data);
    };
  }

  send(bytes: Uint8Array): boolean {
    if (!this.open) return false;
    this.socket?.send(bytes as Uint8Array<ArrayBuffer>);
    return true;
  }

  /** Closes without a close event: whoever closes knows. */
  close(): void {
    const { socket } = this;
    this.drop();
    socket?.close();
  }

  private drop(): void {
    this.socket = null;
    this.open = false;
  }
}
