/** How bytes and pictures reach the loader: over the network in a page, from a folder in tests. */
export interface Fetching {
  bytes(address: string): Promise<ArrayBuffer>;
  image(address: string): Promise<ImageBitmap | HTMLCanvasElement>;
}

const fromNetwork: Fetching = {
  async bytes(address) {
    const reply = await fetch(address);
    if (!reply.ok) throw new Error(`${reply.status} ${reply.statusText}`);
    return reply.arrayBuffer();
  },
  async image(address) {
    const reply = await fetch(address);
    if (!reply.ok) throw new Error(`${reply.status} ${reply.statusText}`);
    return createImageBitmap(await reply.blob(), { premultiplyAlpha: 'premultiply' });
  },
};

let current = fromNetwork;

export function setFetching(fetching: Fetching | null): void {
  current = fetching ?? fromNetwork;
}

export const fetchBytes = (address: string) => current.bytes(address);
export const fetchImage = (address: string) => current.image(address);
