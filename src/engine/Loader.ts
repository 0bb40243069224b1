import { Texture } from 'pixi.js';
import { fetchBytes, fetchImage, MissingFileError } from './fetching';
import { freeMemory, makeSource } from './pictures';
import { runSafely } from './runSafely';
import { Sheet, type SheetFile } from './Sheet';

export type ResourceType = 'json' | 'text' | 'bytes' | 'image' | 'sheet' | 'sound';

export interface ResourceRequest {
  url: string;
  /** Kind of the file. If it is left out, the ending of the address decides. */
  type?: ResourceType;
  /**
   * How the browser uses its cached copy of the file: with `no-cache`, it asks the server whether the copy is still up to
   * date; with `reload`, it replaces the copy.
   */
  cache?: 'no-cache' | 'reload';
  /**
   * Whether the page keeps the decoded picture. Otherwise it keeps only the compressed file, and decodes it when the picture
   * is drawn again after a minute. For very large pictures, that would delay a window.
   */
  staysDecoded?: boolean;
}

/** The order in which requests are loaded. */
export const LoadPriority = {
  /** The player waits for it. Nothing else starts to load meanwhile. */
  awaited: 0,
  /** The ground of the map. */
  ground: 1,
  /** The interface with its icons, the player's own figure, and NPCs. */
  usual: 2,
  /** Monsters and other players, with all that belongs to them. */
  strangers: 3,
} as const;

/** Called at the end; `ok` is false if anything couldn't be loaded. */
type Done = (ok: boolean) => void;

interface LoadOptions {
  done?: Done;
  /** Receives the share of the addresses that have been answered, from 0 to 1. */
  progress?: (share: number) => void;
  /** Type of all addresses that don't name their own. */
  type?: ResourceType;
  /** One of `LoadPriority`. */
  priority?: number;
  /** Whether the resources are still needed. Those that nobody needs any more aren't loaded. */
  isWanted?: () => boolean;
}

interface PictureRequest {
  url: string;
  /** Whether the picture is still needed. */
  isWanted: () => boolean;
  show: (picture: Texture) => void;
  /** One of `LoadPriority`. */
  priority?: number;
}

/** One of the requests that share a job. */
interface JobRequest {
  done: Done;
  isWanted?: () => boolean;
}

/** The loading of one address. Several requests for the same address share it. */
interface Job extends ResourceRequest {
  type: ResourceType;
  requests: JobRequest[];
  tries: number;
  cancelled: boolean;
  /** One of `LoadPriority`. */
  priority: number;
}

const TYPE_BY_ENDING: Record<string, ResourceType> = {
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

/** Pause after the first failed try. Each further pause is three times as long as the last one. */
const RETRY_PAUSE_MS = 500;
/** A missing file isn't requested again for this long, unless the player waits for it. */
const MISSING_MS = 180_000;
/**
 * Pause before the loader answers a request for a file that is known to be missing. Some callers request the file again
 * at once: without the pause, they would keep the browser busy.
 */
const MISSING_ANSWER_MS = 100;
/** Pause before a picture that couldn't be loaded is requested again. It doubles each time. */
const PICTURE_RETRY_MS = 4000;

/** Whether the server has answered, but has no usable file. */
const isNoFile = (error: unknown) => error instanceof MissingFileError || error instanceof SyntaxError;

/** Whether anybody still needs the resource. */
const isWanted = ({ requests }: Job) => requests.some((request) => request.isWanted?.() ?? true);

/** Frees a loaded resource. Resources without textures need nothing. */
function free(resource: unknown): void {
  if (resource instanceof Sheet) resource.destroy();
  if (!(resource instanceof Texture)) return;
  // The renderer may still refer to the source, so its memory is freed, but it isn't destroyed.
  freeMemory(resource.source);
  resource.destroy();
}

/**
 * Loads resources and keeps them by their full address, so that each is loaded only once. For a resource that is
 * already there, callbacks run within the call.
 */
class LoaderService {
  /** Most requests that run at the same time. */
  parallel = 10;
  /** How often a failed request is repeated. */
  retries = 3;
  /** Text that is put in front of every relative address. */
  root = '';

  private readonly loaded = new Map<string, unknown>();
  /** Jobs that wait or run, by address. */
  private readonly jobs = new Map<string, Job>();
  /** Jobs that haven't started. The last one in the list starts next. */
  private readonly queue: Job[] = [];
  /** Number of requests that run now. */
  private running = 0;
  /** Jobs that have failed and pause before their next try. */
  private readonly paused = new Set<Job>();
  /** Jobs that the player waits for. */
  private readonly awaited = new Set<Job>();
  /** When each missing file may be requested again, by address, in milliseconds of the page's time. */
  private readonly missing = new Map<string, number>();
  private errorListeners: { owner: object; run: (url: string) => void }[] = [];

  /** Loads one address or several. */
  load(
    request: string | readonly (string | ResourceRequest)[],
    { done, progress, type, priority = LoadPriority.usual, isWanted }: LoadOptions = {},
  ): void {
    const entries = typeof request === 'string' ? [request] : request;
    const total = entries.length;
    let left = total;
    let allOk = true;
    if (total === 0) {
      progress?.(1);
      done?.(true);
      return;
    }
    const onAnswer = (ok: boolean) => {
      if (!ok) allOk = false;
      left--;
      progress?.((total - left) / total);
      if (left === 0) done?.(allOk);
    };
    for (const entry of entries) {
      const resource = typeof entry === 'string' ? { url: entry } : entry;
      const resourceType = resource.type ?? type ?? typeOf(resource.url);
      this.loadOne({ ...resource, type: resourceType }, { done: onAnswer, isWanted }, priority);
    }
  }

  /**
   * Loads a picture and shows it, however late it arrives. After a failure the picture is requested again, at growing
   * intervals, as long as it is wanted.
   */
  loadPicture(request: PictureRequest, retryMs = PICTURE_RETRY_MS): void {
    const { url, isWanted, show, priority = LoadPriority.usual } = request;
    const retry = () => {
      // The player goes on without the picture, so other files no longer wait for it.
      const laterPriority = Math.max(priority, LoadPriority.ground);
      if (isWanted()) this.loadPicture({ ...request, priority: laterPriority }, 2 * retryMs);
    };
    const done = (ok: boolean) => {
      if (!isWanted()) return;
      const picture = ok ? this.get(url) : undefined;
      if (picture instanceof Texture) show(picture);
      else setTimeout(retry, retryMs);
    };
    this.load(url, { done, type: 'image', priority, isWanted });
  }

  /** The resource that was loaded from this address, or nothing. */
  get<T = unknown>(url: string): T | undefined {
    return this.loaded.get(url) as T | undefined;
  }

  has(url: string): boolean {
    return this.loaded.has(url);
  }

  isLoading(url: string): boolean {
    return this.jobs.has(url);
  }

  /** Whether the file was missing when it was requested in the last minutes. */
  isMissing(url: string): boolean {
    return performance.now() < (this.missing.get(url) ?? 0);
  }

  /** Remembers for some minutes that a file is missing. */
  markMissing(url: string): void {
    this.missing.set(url, performance.now() + MISSING_MS);
  }

  /** Stores a resource that was made elsewhere, as if it had been loaded from this address. */
  keep(url: string, resource: unknown): void {
    this.loaded.set(url, resource);
  }

  /** Stops loading an address. Its callbacks run and receive false. */
  cancel(url: string): void {
    const job = this.jobs.get(url);
    if (!job) return;
    this.drop(job);
    this.startJobs();
  }

  /** Stops loading an address, or frees its resource. */
  unload(url: string): void {
    this.cancel(url);
    const resource = this.loaded.get(url);
    this.loaded.delete(url);
    free(resource);
  }

  /** Calls `run` on `owner` with every address that couldn't be loaded. */
  onError(owner: object, run: (url: string) => void): void {
    this.errorListeners = [...this.errorListeners, { owner, run }];
  }

  offError(owner: object): void {
    this.errorListeners = this.errorListeners.filter((listener) => listener.owner !== owner);
  }

  /** Adds the root to a relative address. */
  resolve(url: string): string {
    return this.root && !/^([a-z]+:|\/)/i.test(url) ? this.root + url : url;
  }

  private loadOne(
    resource: ResourceRequest & Pick<Job, 'type'>,
    request: JobRequest,
    priority: number,
  ): void {
    const { url } = resource;
    if (this.loaded.has(url)) {
      request.done(true);
      return;
    }
    const existing = this.jobs.get(url);
    if (!existing && priority > LoadPriority.awaited && this.isMissing(url)) {
      setTimeout(() => runSafely(() => request.done(false)), MISSING_ANSWER_MS);
      return;
    }
    const job: Job = existing ?? { ...resource, requests: [], tries: 0, cancelled: false, priority };
    job.requests.push(request);
    job.priority = Math.min(job.priority, priority);
    this.jobs.set(url, job);
    if (job.priority === LoadPriority.awaited) this.awaited.add(job);
    if (!existing || this.queue.includes(job)) this.enqueue(job);
    this.startJobs();
  }

  /**
   * Puts a job before all others of its priority, because the player looks at what was requested last. Strangers keep
   * the order of their requests: all of them are in view, and new ones arrive all the time.
   */
  private enqueue(job: Job): void {
    const { queue } = this;
    const place = queue.indexOf(job);
    if (job.priority === LoadPriority.strangers) {
      if (place < 0) queue.unshift(job);
      return;
    }
    if (place >= 0) queue.splice(place, 1);
    this.enqueueFirst(job);
  }

  /** Lets a job start before all others of its priority. */
  private enqueueFirst(job: Job): void {
    const { queue } = this;
    queue.splice(queue.findLastIndex((other) => other.priority >= job.priority) + 1, 0, job);
  }

  private startJobs(): void {
    while (this.running < this.parallel) {
      const job = this.queue.at(-1);
      if (!job) return;
      if (job.priority > LoadPriority.awaited && !this.canStartOthers()) return;
      this.queue.pop();
      if (job.cancelled) continue;
      if (isWanted(job)) void this.run(job);
      else this.drop(job);
    }
  }

  /** Whether files that the player doesn't wait for may start to load. */
  private canStartOthers(): boolean {
    // On a slow connection the player would wait even longer. A paused file doesn't need the connection.
    const isLoadingAwaited = [...this.awaited].some((job) => !this.paused.has(job));
    if (isLoadingAwaited) return false;
    // Paused jobs keep their places. Otherwise all waiting files would try in vain while the server is down, and be lost.
    return this.running + this.paused.size < this.parallel;
  }

  /** Requests a file once. */
  private async run(job: Job): Promise<void> {
    this.running++;
    job.tries++;
    try {
      const resource = await this.fetch(job).finally(() => this.running--);
      this.onLoaded(job, resource);
    } catch (error) {
      this.onFailure(job, error);
    }
    this.startJobs();
  }

  private onLoaded(job: Job, resource: unknown): void {
    if (job.cancelled) {
      free(resource);
      return;
    }
    this.loaded.set(job.url, resource);
    this.finish(job, true);
  }

  /** Requests the file again, unless it has failed too often. */
  private onFailure(job: Job, error: unknown): void {
    if (job.cancelled) return;
    const isMissing = isNoFile(error);
    if (isMissing) this.markMissing(job.url);
    // A missing file is requested only once more, at once and past the browser's cache.
    const canRetry = job.tries <= (isMissing ? 1 : this.retries);
    if (!canRetry) {
      console.warn(`could not load ${job.url}`, error);
      this.finish(job, false);
    } else if (isMissing) {
      this.enqueueFirst(job);
    } else {
      this.pause(job);
    }
  }

  /** Lets a job wait before its next try. Each pause is three times as long as the last one. */
  private pause(job: Job): void {
    this.paused.add(job);
    const resume = () => {
      // The job may have been cancelled.
      if (!this.paused.delete(job)) return;
      this.enqueueFirst(job);
      this.startJobs();
    };
    setTimeout(resume, RETRY_PAUSE_MS * 3 ** (job.tries - 1));
  }

  /** Ends a job without a result. */
  private drop(job: Job): void {
    job.cancelled = true;
    this.finish(job, false);
  }

  private finish(job: Job, ok: boolean): void {
    this.jobs.delete(job.url);
    this.awaited.delete(job);
    this.paused.delete(job);
    if (ok) this.missing.delete(job.url);
    if (!ok && !job.cancelled) {
      for (const { owner, run } of this.errorListeners) runSafely(() => run.call(owner, job.url));
    }
    for (const { done } of job.requests) runSafely(() => done(ok));
  }

  private async fetch({ url, type, tries, ...job }: Job): Promise<unknown> {
    const address = this.resolve(url);
    // The browser's cached copy may be broken: half a file, if it was loaded during an upload.
    const cache = tries > 1 ? 'reload' : job.cache;
    switch (type) {
      case 'image':
        return new Texture({ source: makeSource(await fetchImage(address, cache), job.staysDecoded) });
      case 'sheet': {
        const file = JSON.parse(decode(await fetchBytes(address, cache))) as SheetFile;
        if (!file.frames || !file.meta?.image) throw new SyntaxError('not a sheet');
        const picture = await fetchImage(inSameFolder(address, file.meta.image), cache);
        return new Sheet(file, makeSource(picture));
      }
      case 'json':
        return JSON.parse(decode(await fetchBytes(address, cache)));
      case 'text':
        return decode(await fetchBytes(address, cache));
      default:
        return fetchBytes(address, cache);
    }
  }
}

function typeOf(url: string): ResourceType {
  const ending = /\.(\w+)(?:\?|$)/.exec(url)?.[1].toLowerCase() ?? '';
  return TYPE_BY_ENDING[ending] ?? 'bytes';
}

/** The address of a file in the same folder as `address`, with the same version. */
function inSameFolder(address: string, name: string): string {
  const [path, query] = address.split('?');
  const folder = path.slice(0, path.lastIndexOf('/') + 1);
  return folder + name + (query ? `?${query}` : '');
}

function decode(bytes: ArrayBuffer): string {
  return new TextDecoder().decode(bytes);
}

export const Loader = new LoaderService();
