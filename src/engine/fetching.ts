/** How files reach the loader: over the network in a page, from a folder in tests. */
interface Fetching {
  bytes(address: string, cache?: RequestCache): Promise<ArrayBuffer>;
  image(address: string, cache?: RequestCache): Promise<ImageBitmap | HTMLCanvasElement>;
}

/** The server has answered that it doesn't have the file. */
export class MissingFileError extends Error {}

/** The only statuses from 400 to 499 with which a server asks the client to try again later. */
const TRY_LATER = [408, 425, 429];

/** A request that receives no data for this long is aborted. The loader then tries again. */
const STALLED_MS = 10_000;

/** When any of the requests last received data. */
let lastArrival = 0;

/** Aborts a request that receives no data for `STALLED_MS`. */
class StallTimer {
  private readonly request = new AbortController();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private hasData = false;

  constructor() {
    this.restart(STALLED_MS);
  }

  get signal(): AbortSignal {
    return this.request.signal;
  }

  /** Called when the request has received data: it gets the full time again. */
  onData(): void {
    this.hasData = true;
    lastArrival = performance.now();
    this.restart(STALLED_MS);
  }

  stop(): void {
    clearTimeout(this.timer);
  }

  private restart(milliseconds: number): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.onTimeout(), milliseconds);
  }

  private onTimeout(): void {
    // Browsers run only a few requests at a time. One without any data may still wait for its turn, so it gets more
    // time as long as other requests receive data.
    const extraTime = this.hasData ? 0 : lastArrival + STALLED_MS - performance.now();
    if (extraTime > 0) this.restart(extraTime);
    else this.request.abort(new Error('no more data arrives'));
  }
}

/** Throws an error if the server hasn't sent the file. */
function checkReply({ ok, status, statusText, headers }: Response): void {
  const isRefused = status >= 400 && status < 500 && !TRY_LATER.includes(status);
  if (isRefused) throw new MissingFileError(`${status} ${statusText}`);
  if (!ok) throw new Error(`${status} ${statusText}`);
  // Many web servers send an HTML page in place of a file that doesn't exist.
  if (headers.get('content-type')?.startsWith('text/html'))
    throw new MissingFileError('the server sent a page');
}

/** Fetches a file and reads it with `read`. A slow download may take any time, as long as data keeps arriving. */
async function fetchFile<T>(
  address: string,
  read: (reply: Response) => Promise<T>,
  cache?: RequestCache,
): Promise<T> {
  const stallTimer = new StallTimer();
  try {
    const reply = await fetch(address, { signal: stallTimer.signal, cache });
    stallTimer.onData();
    checkReply(reply);
    const watchData = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(part, output) {
        stallTimer.onData();
        output.enqueue(part);
      },
    });
    return await read(new Response(reply.body?.pipeThrough(watchData), reply));
  } finally {
    stallTimer.stop();
  }
}

/** The compressed file of each decoded picture. It takes about a hundredth of the picture's memory. */
const files = new WeakMap<object, Blob>();
/** The same files, by the copies that `makeCompressedCopy` has made. */
const filesOfCopies = new WeakMap<object, Blob>();

async function decode(file: Blob): Promise<ImageBitmap> {
  const picture = await createImageBitmap(file, { premultiplyAlpha: 'premultiply' });
  files.set(picture, file);
  return picture;
}

const fromNetwork: Fetching = {
  bytes: (address, cache) => fetchFile(address, (reply) => reply.arrayBuffer(), cache),
  image: async (address, cache) => decode(await fetchFile(address, (reply) => reply.blob(), cache)),
};

let current = fromNetwork;

/** Replaces the network, for tests; null goes back to it. */
export function setFetching(fetching: Fetching | null): void {
  current = fetching ?? fromNetwork;
}

export const fetchBytes = (address: string, cache?: RequestCache) => current.bytes(address, cache);
export const fetchImage = (address: string, cache?: RequestCache) => current.image(address, cache);

/**
 * Returns a copy of a fetched picture that takes little memory: the browser decodes it only when it is drawn. Returns
 * nothing for pictures that didn't come from a file.
 */
export async function makeCompressedCopy(picture: object): Promise<HTMLImageElement | undefined> {
  const file = files.get(picture);
  if (!file) return undefined;
  const image = new Image();
  const address = URL.createObjectURL(file);
  try {
    await new Promise((done, fail) => Object.assign(image, { onload: done, onerror: fail, src: address }));
    filesOfCopies.set(image, file);
    return image;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** Decodes a copy from `makeCompressedCopy` in the background. Returns nothing for other pictures. */
export async function decodeCopy(copy: object): Promise<ImageBitmap | undefined> {
  const file = filesOfCopies.get(copy);
  return file && decode(file);
}
