type SocketMaker = (address: string) => WebSocket;

let makeSocket: SocketMaker = (address) => new WebSocket(address);

/** Replaces the browser's sockets, for tests under Node. */
export function setSocketMaker(maker: SocketMaker): void {
  makeSocket = maker;
}

/** A connection for binary messages. A new connection replaces the old one, whose late events are ignored. */
export class Socket {
  onOpen: () => void = () => {};
  /** Called when the server or the network has closed the connection. */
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
    const ifCurrent = (run: () => void) => () => {
      if (this.socket === socket) run();
    };
    socket.onopen = ifCurrent(() => {
      this.open = true;
      this.onOpen();
    });
    socket.onerror = ifCurrent(() => {
      this.forget();
      this.onError();
    });
    socket.onclose = ifCurrent(() => {
      this.forget();
      this.onClose();
    });
    socket.onmessage = ({ data }: MessageEvent) => {
      if (this.socket === socket && data instanceof ArrayBuffer) this.onMessage(data);
    };
  }

  /** Returns false when there is no connection. */
  send(bytes: Uint8Array): boolean {
    if (!this.open) return false;
    this.socket?.send(bytes as Uint8Array<ArrayBuffer>);
    return true;
  }

  /** Closes the connection, without calling `onClose`. */
  close(): void {
    const { socket } = this;
    this.forget();
    socket?.close();
  }

  private forget(): void {
    this.socket = null;
    this.open = false;
  }
}
