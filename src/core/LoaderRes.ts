import { Loader, LoadPriority, type ResourceRequest, type ResourceType } from '../engine';
import { GConst } from './GConst';

type Entry = ResourceRequest | null | undefined;
type Done = (ok: boolean) => void;
/** Receives the loaded part of a request, from 0 to 1. */
type Progress = (part: number) => void;

/**
 * Loads resources and returns loaded ones, by their path. In a browser, the version of a file is added to its address,
 * so that the browser's cache never returns an old file. The native shell has files of its own and needs no versions.
 */
export class LoaderRes {
  /** The version of each file, by its path. The key `_` has the version of all other files. */
  static resConfig: Record<string, string | number> = {};

  /** Loads the list of versions. If that fails, all files get version 0. The promise never rejects. */
  static loadConfig(url: string): Promise<void> {
    return new Promise((done) => {
      const storeVersions = (ok: boolean) => {
        const versions = ok ? Loader.get<Record<string, string | number>>(url) : undefined;
        LoaderRes.resConfig = versions && typeof versions === 'object' ? versions : { _: 0 };
        Loader.unload(url);
        done();
      };
      Loader.load([{ url, type: 'json', cache: 'no-cache' }], {
        done: storeVersions,
        priority: LoadPriority.awaited,
      });
    });
  }

  /** Returns the address of a file, with its version. The loaded file is kept under this address, too. */
  static getResVar(path: string): string {
    if (path.includes('?') || GConst.isMoble) return path;
    const versions = LoaderRes.resConfig;
    return `${path}?v=${Object.hasOwn(versions, path) ? versions[path] : versions._}`;
  }

  /** Loads one file or a list of files. `done` is told whether all of them could be loaded. */
  static load(
    request: string | readonly Entry[] | null | undefined,
    done?: Done,
    progress?: Progress,
    type?: ResourceType,
    priority?: number,
  ): void {
    if (typeof request === 'string') {
      Loader.load(LoaderRes.getResVar(request), { done, progress, type, priority });
      return;
    }
    const entries = (request ?? []).filter((entry): entry is ResourceRequest => Boolean(entry));
    // If the first address has a version, the others have one, too.
    const needsVersions = entries.length > 0 && !entries[0].url.includes('?');
    const list = needsVersions
      ? entries.map((entry) => ({ ...entry, url: LoaderRes.getResVar(entry.url) }))
      : entries;
    Loader.load(list, { done, progress, type, priority });
  }

  /**
   * Loads files that the player is waiting for, before all others. Returns the first one; `undefined` if it can't be
   * loaded. The promise never rejects.
   */
  static loadAsync<T = unknown>(
    entries: readonly ResourceRequest[],
    progress?: Progress,
  ): Promise<T | undefined> {
    const [{ url }] = entries;
    const loaded = LoaderRes.getRes<T>(url);
    if (loaded !== undefined) return Promise.resolve(loaded);
    return new Promise((done) => {
      const returnLoaded = () => done(LoaderRes.getRes<T>(url));
      LoaderRes.load(entries, returnLoaded, progress, undefined, LoadPriority.awaited);
    });
  }

  /** Returns a loaded file; `undefined` if it isn't loaded. */
  static getRes<T = unknown>(path: string): T | undefined {
    return Loader.get<T>(LoaderRes.getResVar(path));
  }

  /** Frees the memory of a loaded file. If it is still being loaded, the loading is cancelled. */
  static unLoadAll(path: string): void {
    Loader.unload(LoaderRes.getResVar(path));
  }
}
