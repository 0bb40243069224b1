import { freeMemory, Loader, LoadPriority, Rectangle, Texture } from '../engine';
import type { ComponentDef, FontDef, ImageDef, PackageFile } from './format';
import type { ClassMap, UiObject } from './UiObject';

type UiClass = new () => UiObject;

/** An object that can be built from a component's layout. */
interface Buildable extends UiObject {
  build(def: ComponentDef, pack: string, classes?: ClassMap): void;
}

interface LoadedPackage {
  file: PackageFile;
  /** The picture that contains all pictures of the package; null if it has none. */
  atlas: Texture | null;
  /** Textures of single pictures, by name. They are made at their first use. */
  textures: Map<string, Texture>;
}

/** Folder of the built packages. */
export const PACKAGE_FOLDER = 'res/gui/';
/** Pause before `whenLoaded` requests a package again after a failure. It doubles each time. */
const RETRY_MS = 4000;

interface PackageLoading {
  /** Returns the address from which a path is loaded. */
  address(path: string): string;
}

/**
 * The packages of the interface: their layouts and pictures, and the classes of their components. A missing picture or
 * component is replaced by an empty one, with one warning in the log.
 */
class PackageRegistry {
  /** The client replaces this, in order to add versions to the addresses. */
  loading: PackageLoading = { address: (path) => path };
  /** The toolkit's own class for each kind of component. */
  readonly kinds = new Map<ComponentDef['kind'], UiClass>();

  private readonly loaded = new Map<string, LoadedPackage>();
  /** Classes that extend a component, by its address. */
  private readonly extensions = new Map<string, UiClass>();
  /** Generated classes, by the address of their component. */
  private readonly binders = new Map<string, UiClass>();
  private readonly warnings = new Set<string>();

  /** Loads one package or several. If all are there already, `done` runs within the call. */
  load(
    names: string | readonly string[],
    done: (ok: boolean) => void,
    priority: number = LoadPriority.awaited,
  ): void {
    const all = typeof names === 'string' ? [names] : names;
    const missing = all.filter((name) => !this.loaded.has(name));
    const finish = () => done(missing.every((name) => this.loaded.has(name)));
    Loader.load(
      missing.map((name) => this.addressOf(name, 'json')),
      { type: 'json', priority, done: () => this.loadAtlases(missing, finish, priority) },
    );
  }

  /** Adds a package whose files are already there. */
  add(file: PackageFile, atlas: Texture | null = null): void {
    if (atlas) atlas.source.resolution = file.scale;
    this.loaded.set(file.name, { file, atlas, textures: new Map() });
  }

  /**
   * Runs `run` as soon as a package is loaded. After a failure it tries again until it succeeds. For things that the
   * player isn't waiting for.
   */
  whenLoaded(name: string, run: () => void, retryMs = RETRY_MS): void {
    if (this.isLoaded(name)) {
      run();
      return;
    }
    const retry = () => this.whenLoaded(name, run, 2 * retryMs);
    const done = (ok: boolean) => {
      if (ok) run();
      else setTimeout(retry, retryMs);
    };
    this.load(name, done, LoadPriority.usual);
  }

  isLoaded(name: string): boolean {
    return this.loaded.has(name);
  }

  file(name: string): PackageFile | undefined {
    return this.loaded.get(name)?.file;
  }

  /** Frees the memory of a package's pictures. They can still be drawn and then come back by themselves. */
  unloadTextures(name: string): void {
    const atlas = this.loaded.get(name)?.atlas;
    if (atlas) freeMemory(atlas.source);
  }

  remove(name: string): void {
    const entry = this.loaded.get(name);
    if (!entry) return;
    this.loaded.delete(name);
    for (const texture of entry.textures.values()) texture.destroy();
    Loader.unload(this.addressOf(name, 'json'));
    Loader.unload(this.addressOf(name, 'webp'));
  }

  /** Builds a component with this class from now on, wherever it is used. */
  bind(url: string, extension: UiClass): void {
    this.extensions.set(url, extension);
  }

  /** Sets the generated class of a component. It is only used if the component has no class from `bind`. */
  bindPlain(url: string, binder: UiClass): void {
    this.binders.set(url, binder);
  }

  component(url: string): ComponentDef | undefined {
    const { pack, name } = splitAddress(url);
    return this.loaded.get(pack)?.file.components[name];
  }

  /** Builds a component. Returns null if its package isn't loaded or doesn't contain it. */
  create(url: string, classes?: ClassMap): UiObject | null {
    const def = this.component(url);
    if (!def) {
      this.warn(`no component ${url}`);
      return null;
    }
    const Class =
      classes?.get(url) ?? this.extensions.get(url) ?? this.binders.get(url) ?? this.kinds.get(def.kind);
    if (!Class) throw new Error(`no class for ${def.kind}`);
    const object = new Class() as Buildable;
    object.build(def, splitAddress(url).pack, classes);
    return object;
  }

  image(url: string): ImageDef | undefined {
    const { pack, name } = splitAddress(url);
    return this.loaded.get(pack)?.file.images[name];
  }

  font(url: string): FontDef | undefined {
    const { pack, name } = splitAddress(url);
    return this.loaded.get(pack)?.file.fonts[name];
  }

  /** Returns the texture of a picture. A missing picture has an empty texture. */
  texture(url: string): Texture {
    const { pack, name } = splitAddress(url);
    const entry = this.loaded.get(pack);
    const existing = entry?.textures.get(name);
    if (existing) return existing;
    const image = entry?.file.images[name];
    if (!entry?.atlas || !image) {
      this.warn(`no picture ${url}`);
      return Texture.EMPTY;
    }
    const [x, y, width, height] = image.frame;
    const texture = new Texture({ source: entry.atlas.source, frame: new Rectangle(x, y, width, height) });
    entry.textures.set(name, texture);
    return texture;
  }

  /** Writes a warning to the log, each text only once. */
  warn(message: string): void {
    if (this.warnings.has(message)) return;
    this.warnings.add(message);
    console.warn(message);
  }

  private addressOf(name: string, ending: 'json' | 'webp'): string {
    return this.loading.address(`${PACKAGE_FOLDER}${name}.${ending}`);
  }

  /** Loads the atlases of packages whose layouts have just been loaded, then adds these packages. */
  private loadAtlases(names: readonly string[], done: () => void, priority: number): void {
    const files = new Map<string, PackageFile>();
    for (const name of names) {
      const file = Loader.get<PackageFile>(this.addressOf(name, 'json'));
      if (file) files.set(name, file);
    }
    const withAtlas = [...files.keys()].filter((name) => files.get(name)?.atlas);
    const addPackages = () => {
      for (const [name, file] of files) {
        const atlas = Loader.get<Texture>(this.addressOf(name, 'webp')) ?? null;
        // A package without its atlas counts as not loaded, so that it is requested again. Otherwise its windows would
        // have no pictures until the page is reloaded.
        if (atlas || !file.atlas) this.add(file, atlas);
      }
      done();
    };
    Loader.load(
      withAtlas.map((name) => ({ url: this.addressOf(name, 'webp'), staysDecoded: true })),
      { type: 'image', priority, done: addPackages },
    );
  }
}

/** Splits `ui://Package/Name` into its two names. */
export function splitAddress(url: string): { pack: string; name: string } {
  const [pack = '', name = ''] = url.replace(/^ui:\/\//, '').split('/');
  return { pack, name };
}

/** Whether this is the address of something in a package, not the path of a file. */
export function isAddress(url: string): boolean {
  return url.startsWith('ui://');
}

export const Packages = new PackageRegistry();
