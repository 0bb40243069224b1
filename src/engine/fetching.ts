/** How bytes and pictures reach the loader: over the network in a page, from a folder in tests. */
interface Fetching {
  bytes(address: string): Promise<ArrayBuffer>;
  image(address: string): Promise<ImageBitmap | HTMLCanvasElement>;
}

/** A request that brings nothing for so long is given up; the loader then tries again. */
const STALLED_MS = 10_000;

/** Fetches and reads a file. However long it takes, something has to come all the while. */
async function fetchFile<T>(address: string, read: (reply: Response) => Promise<T>): Promise<T> {
  const request = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(() => request.abort(new Error('nothing comes any more')), STALLED_MS);
  };
  wait();
  try {
    const reply = await fetch(address, { signal: request.signal });
    if (!reply.ok) throw new Error(`${reply.status} ${reply.statusText}`);
    const watch = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(part, out) {
        wait();
        out.enqueue(part);
      },
    });
    return await read(new Response(reply.body?.pipeThrough(watch), reply));
  } finally {
    clearTimeout(timer);
  }
}

const fromNetwork: Fetching = {
  bytes: (address) => fetchFile(address, (reply) => reply.arrayBuffer()),
  async image(address) {
    const picture = await fetchFile(address, (reply) => reply.blob());
    return createImageBitmap(picture, { premultiplyAlpha: 'premultiply' });
  },
};

let current = fromNetwork;

export function setFetching(fetching: Fetching | null): void {
  current = fetching ?? fromNetwork;
}

export const fetchBytes = (address: string) => current.bytes(address);
export const fetchImage = (address: string) => current.image(address);
