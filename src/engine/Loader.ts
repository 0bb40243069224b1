import { ImageSource, Texture } from 'pixi.js';
import { fetchBytes, fetchImage } from './fetching';
import { guarded } from './guarded';
import { Sheet, type SheetFile } from './Sheet';

export type ResourceType = 'json' | 'text' | 'bytes' | 'image' | 'sheet' | 'sound';

export interface ResourceRequest {
  url: string;
  type?: ResourceType;
  /** What the browser keeps of it doesn't count unless the server says so. */
  isFresh?: boolean;
}

/**
 * Who comes first on a slow line. Nothing else begins while the player himself waits for something; the ground isn't
 * put off for all who walk on it, and of the rest the newest is what he looks at.
 */
export const Urgency = { awaited: 0, ground: 1, usual: 2 } as const;

type Done = (ok: boolean) => void;

interface Job extends ResourceRequest {
  type: ResourceType;
  waiting: Done[];
  tries: number;
  cancelled: boolean;
  /** One of `Urgency`. */
  priority: number;
}

const BY_ENDING: Record<string, ResourceType> = {
  json: 'json',
  png: 'image',
  jpg: 'image',
  jpeg: 'image',
  webp: 'image',
  svg: 'image',
  ogg: 'sound',
  mp3: 'sound',
  txt: 'text',
};

const PAUSE_MS = 500;
/** How long a place waits for its picture before it is asked for again; then twice as long each time. */
const ASK_AGAIN_MS = 4000;
const pause = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));

/** The renderer may still bind the source in a batch that it keeps, so that one stays whole. */
function free(texture: Texture): void {
  texture.source.unload();
  texture.destroy();
}

/**
 * Brings resources and keeps them by their full address, so that each is loaded once. What is there already
 * is answered within the same call.
 */
class LoaderService {
  parallel = 10;
  retries = 3;
  /** Put in front of every relative address. */
  root = '';

  private readonly kept = new Map<string, unknown>();
  private readonly jobs = new Map<string, Job>();
  private queue: Job[] = [];
  private active = 0;
  private errorListeners: { owner: object; run: (url: string) => void }[] = [];

  /** Loads one address or several; `done` says whether all of them came. */
  load(
    request: string | readonly (string | ResourceRequest)[],
    done?: Done,
    progress?: (part: number) => void,
    type?: ResourceType,
    priority: number = Urgency.usual,
  ): void {
    const list = typeof request === 'string' ? [request] : request;
    let left = list.length;
    let allOk = true;
    if (left === 0) {
      progress?.(1);
      done?.(true);
      return;
    }
    const total = left;
    const one = (ok: boolean) => {
      allOk &&= ok;
      left--;
      progress?.((total - left) / total);
      if (left === 0) done?.(allOk);
    };
    for (const entry of list) {
      const asked = typeof entry === 'string' ? { url: entry } : entry;
      this.loadOne({ ...asked, type: asked.type ?? type ?? typeOf(asked.url) }, one, priority);
    }
  }

  /**
   * Brings a picture to the place where it is to show, however late: one that can't be had is asked for again, ever
   * more seldom, while it is wanted there.
   */
  loadPicture(
    url: string,
    isWanted: () => boolean,
    show: (picture: Texture) => void,
    priority: number = Urgency.usual,
    wait = ASK_AGAIN_MS,
  ): void {
    const finish = (ok: boolean) => {
      if (!isWanted()) return;
      const picture = ok && this.get(url);
      if (picture instanceof Texture) show(picture);
      else setTimeout(() => isWanted() && this.loadPicture(url, isWanted, show, priority, 2 * wait), wait);
    };
    this.load(url, finish, undefined, 'image', priority);
  }

  /** What was loaded from that address, or nothing. */
  get<T = unknown>(url: string): T | undefined {
    return this.kept.get(url) as T | undefined;
  }

  has(url: string): boolean {
    return this.kept.has(url);
  }

  isLoading(url: string): boolean {
    return this.jobs.has(url);
  }

  /** Keeps something made elsewhere as if it had been loaded. */
  keep(url: string, resource: unknown): void {
    this.kept.set(url, resource);
  }

  /** Gives a load up. Whoever waits for it hears that it failed. */
  cancel(url: string): void {
    const job = this.jobs.get(url);
    if (!job) return;
    job.cancelled = true;
    this.finish(job, false);
    this.next();
  }

  /** Gives the load up or frees what it brought. */
  unload(url: string): void {
    this.cancel(url);
    const resource = this.kept.get(url);
    this.kept.delete(url);
    if (resource instanceof Texture) free(resource);
    else if (resource instanceof Sheet) resource.destroy();
  }

  /** Hears every address that could not be loaded. */
  onError(owner: object, run: (url: string) => void): void {
    this.errorListeners = [...this.errorListeners, { owner, run }];
  }

  offError(owner: object): void {
    this.errorListeners = this.errorListeners.filter((one) => one.owner !== owner);
  }

  private loadOne(asked: Pick<Job, 'url' | 'type' | 'isFresh'>, done: Done, priority: number): void {
    const { url } = asked;
    if (this.kept.has(url)) {
      done(true);
      return;
    }
    const known = this.jobs.get(url);
    const job: Job = known ?? { ...asked, waiting: [], tries: 0, cancelled: false, priority };
    job.waiting.push(done);
    job.priority = Math.min(job.priority, priority);
    this.jobs.set(url, job);
    if (!known || this.queue.includes(job)) this.line(job);
    this.next();
  }

  /** What was asked for last goes first: that is what the player looks at now. */
  private line(job: Job): void {
    this.queue = this.queue.filter((other) => other !== job);
    const at = this.queue.findIndex((other) => other.priority >= job.priority);
    this.queue.splice(at < 0 ? this.queue.length : at, 0, job);
  }

  private next(): void {
    while (this.active < this.parallel) {
      const [job] = this.queue;
      // On a slow line all else would keep the player waiting.
      if (!job || (job.priority > Urgency.awaited && this.isAwaited)) return;
      this.queue.shift();
      if (!job.cancelled) void this.run(job);
    }
  }

  private get isAwaited(): boolean {
    return [...this.jobs.values()].some(({ priority }) => priority === Urgency.awaited);
  }

  private async run(job: Job): Promise<void> {
    this.active++;
    let resource: unknown;
    let ok = false;
    while (!ok && job.tries <= this.retries && !job.cancelled) {
      job.tries++;
      try {
        resource = await this.fetch(job);
        ok = true;
      } catch (error) {
        if (job.tries > this.retries) console.warn(`could not load ${job.url}`, error);
        // So `fetch` says that there is no network: it may need a moment to come back.
        else if (error instanceof TypeError) await pause(PAUSE_MS * job.tries);
      }
    }
    this.active--;
    if (job.cancelled) {
      if (resource instanceof Texture) free(resource);
      else if (resource instanceof Sheet) resource.destroy();
    } else {
      if (ok) this.kept.set(job.url, resource);
      this.finish(job, ok);
    }
    this.next();
  }

  private finish(job: Job, ok: boolean): void {
    this.jobs.delete(job.url);
    if (!ok && !job.cancelled)
      for (const { owner, run } of this.errorListeners) guarded(() => run.call(owner, job.url));
    for (const done of job.waiting) guarded(() => done(ok));
  }

  private async fetch({ url, type, isFresh }: Job): Promise<unknown> {
    const address = this.resolve(url);
    switch (type) {
      case 'image':
        return new Texture({ source: new ImageSource({ resource: await fetchImage(address) }) });
      case 'sheet': {
        const file = JSON.parse(decode(await fetchBytes(address))) as SheetFile;
        if (!file.frames || !file.meta?.image) throw new Error('no sheet');
        const picture = await fetchImage(beside(address, file.meta.image));
        return new Sheet(file, new ImageSource({ resource: picture }));
      }
      case 'json':
        return JSON.parse(decode(await fetchBytes(address, isFresh)));
      case 'text':
        return decode(await fetchBytes(address, isFresh));
      default:
        return fetchBytes(address);
    }
  }

  /** The full address: relative ones stand below the root. */
  resolve(url: string): string {
    return this.root && !/^([a-z]+:|\/)/i.test(url) ? this.root + url : url;
  }
}

function typeOf(url: string): ResourceType {
  return BY_ENDING[/\.(\w+)(?:\?|$)/.exec(url)?.[1].toLowerCase() ?? ''] ?? 'bytes';
}

/** The address of a file in the same folder, under the same version. */
function beside(address: string, name: string): string {
  const [path, query] = address.split('?');
  return path.slice(0, path.lastIndexOf('/') + 1) + name + (query ? `?${query}` : '');
}

function decode(bytes: ArrayBuffer): string {
  return new TextDecoder().decode(bytes);
}

export const Loader = new LoaderService();
