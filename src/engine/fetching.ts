/** How bytes and pictures reach the loader: over the network in a page, from a folder in tests. */
interface Fetching {
  /** Whoever wants it fresh has the server asked whether what the browser keeps is still right. */
  bytes(address: string, isFresh?: boolean): Promise<ArrayBuffer>;
  image(address: string): Promise<ImageBitmap | HTMLCanvasElement>;
}

/** A request that brings nothing for so long is given up; the loader then tries again. */
const STALLED_MS = 10_000;

/** When anything last came: browsers let requests wait until the line has room for one more. */
let lastArrival = 0;

/** Fetches and reads a file. However long it takes, something has to come all the while. */
async function fetchFile<T>(
  address: string,
  read: (reply: Response) => Promise<T>,
  cache?: RequestCache,
): Promise<T> {
  const request = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let hasBegun = false;
  const wait = (milliseconds = STALLED_MS) => {
    clearTimeout(timer);
    timer = setTimeout(giveUp, milliseconds);
  };
  const giveUp = () => {
    const left = hasBegun ? 0 : lastArrival + STALLED_MS - performance.now();
    if (left > 0) wait(left);
    else request.abort(new Error('nothing comes any more'));
  };
  const arrived = () => {
    hasBegun = true;
    lastArrival = performance.now();
    wait();
  };
  wait();
  try {
    const reply = await fetch(address, { signal: request.signal, cache });
    arrived();
    if (!reply.ok) throw new Error(`${reply.status} ${reply.statusText}`);
    // Many web servers answer with a page what they don't have.
    if (reply.headers.get('content-type')?.startsWith('text/html')) throw new Error('a page came instead');
    const watch = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(part, out) {
        arrived();
        out.enqueue(part);
      },
    });
    return await read(new Response(reply.body?.pipeThrough(watch), reply));
  } finally {
    clearTimeout(timer);
  }
}

/** The files that pictures were made of: a hundredth of their size. */
const files = new WeakMap<object, Blob>();

const fromNetwork: Fetching = {
  bytes: (address, isFresh) =>
    fetchFile(address, (reply) => reply.arrayBuffer(), isFresh ? 'no-cache' : 'default'),
  async image(address) {
    const file = await fetchFile(address, (reply) => reply.blob());
    const picture = await createImageBitmap(file, { premultiplyAlpha: 'premultiply' });
    files.set(picture, file);
    return picture;
  },
};

let current = fromNetwork;

export function setFetching(fetching: Fetching | null): void {
  current = fetching ?? fromNetwork;
}

export const fetchBytes = (address: string, isFresh?: boolean) => current.bytes(address, isFresh);
export const fetchImage = (address: string) => current.image(address);

/** The same picture as one that the browser unpacks only when it is drawn; nothing where there is no file of it. */
export async function packAgain(picture: object): Promise<HTMLImageElement | undefined> {
  const file = files.get(picture);
  if (!file) return undefined;
  const image = new Image();
  const address = URL.createObjectURL(file);
  try {
    await new Promise((done, fail) => Object.assign(image, { onload: done, onerror: fail, src: address }));
    return image;
  } finally {
    URL.revokeObjectURL(address);
  }
}
