import { Loader, LoadPriority, type ResourceRequest, type ResourceType } from '../engine';
import { GConst } from './GConst';

type Entry = ResourceRequest | null | undefined;
type Done = (ok: boolean) => void;
type Progress = (part: number) => void;

/** Loads and finds the client's resources. Every address carries its version, except in the native shell. */
export class LoaderRes {
  /** Version by path; `_` is that of every path without its own. */
  static resConfig: Record<string, string | number> = {};

  /** Loads the list of versions; fulfilled whether or not there is one. Nothing begins before it is there. */
  static loadConfig(url: string): Promise<void> {
    return new Promise((done) => {
      const take = (ok: boolean) => {
        const versions = ok ? Loader.get<Record<string, string | number>>(url) : undefined;
        LoaderRes.resConfig = versions && typeof versions === 'object' ? versions : { _: 0 };
        Loader.unload(url);
        done();
      };
      Loader.load([{ url, type: 'json', isFresh: true }], { done: take, priority: LoadPriority.awaited });
    });
  }

  /** The address that a path is loaded from and kept under. */
  static getResVar(path: string): string {
    if (path.includes('?') || GConst.isMoble) return path;
    const versions = LoaderRes.resConfig;
    return `${path}?v=${Object.hasOwn(versions, path) ? versions[path] : versions._}`;
  }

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
    // A list whose first address carries a version has been through here before.
    const plain = entries.length > 0 && !entries[0].url.includes('?');
    const list = plain
      ? entries.map((entry) => ({ ...entry, url: LoaderRes.getResVar(entry.url) }))
      : entries;
    Loader.load(list, { done, progress, type, priority });
  }

  /** The first entry's resource, or nothing when it can't be had; it never fails. The player waits for it. */
  static loadAsync<T = unknown>(
    entries: readonly ResourceRequest[],
    progress?: Progress,
  ): Promise<T | undefined> {
    const [{ url }] = entries;
    const kept = LoaderRes.getRes<T>(url);
    if (kept !== undefined) return Promise.resolve(kept);
    return new Promise((done) =>
      LoaderRes.load(
        entries,
        () => done(LoaderRes.getRes<T>(url)),
        progress,
        undefined,
        LoadPriority.awaited,
      ),
    );
  }

  static getRes<T = unknown>(path: string): T | undefined {
    return Loader.get<T>(LoaderRes.getResVar(path));
  }

  /** Gives up a load that is under way, or frees what it brought. */
  static unLoadAll(path: string): void {
    Loader.unload(LoaderRes.getResVar(path));
  }
}
