import { Loader, layAside, Rectangle, Texture, Urgency } from '../engine';
import type { ComponentDef, FontDef, ImageDef, PackageFile } from './format';
import type { ClassMap, UiObject } from './UiObject';

type UiClass = new () => UiObject;
/** A class that can be built from a package's component. */
interface Buildable extends UiObject {
  build(def: ComponentDef, pack: string, classes?: ClassMap): void;
}

interface Loaded {
  file: PackageFile;
  /** The whole atlas; none when the package has no pictures. */
  atlas: Texture | null;
  textures: Map<string, Texture>;
}

/** Folder of the built packages in the resource tree. */
export const PACKAGE_FOLDER = 'res/gui/';
/** After so long something that needs a package asks for it again; then twice as long each time. */
const ASK_AGAIN_MS = 4000;

/** How package files reach the toolkit; the client puts its version queries in here. */
interface PackageLoading {
  address(path: string): string;
}

/**
 * The interface packages: what is loaded, which class each component is built as, and the pictures.
 * What can't be found gets a stand-in and one warning, and the client plays on.
 */
class PackageRegistry {
  loading: PackageLoading = { address: (path) => path };
  /** The plain class of each component kind; filled by the toolkit's own classes. */
  readonly kinds = new Map<ComponentDef['kind'], UiClass>();

  private readonly loaded = new Map<string, Loaded>();
  private readonly extensions = new Map<string, UiClass>();
  private readonly binders = new Map<string, UiClass>();
  private readonly warned = new Set<string>();

  /** Loads the packages that aren't there yet; `done` runs within the call when all are. The player waits for them. */
  load(
    names: string | readonly string[],
    done: (ok: boolean) => void,
    progress?: (part: number) => void,
    priority: number = Urgency.awaited,
  ): void {
    const missing = (typeof names === 'string' ? [names] : names).filter((name) => !this.loaded.has(name));
    const address = (name: string, ending: string) =>
      this.loading.address(`${PACKAGE_FOLDER}${name}.${ending}`);
    const files = missing.map((name) => address(name, 'json'));
    Loader.load(
      files,
      () => {
        const there = missing.filter((name) => Loader.has(address(name, 'json')));
        const withPictures = there.filter((name) => Loader.get<PackageFile>(address(name, 'json'))?.atlas);
        const atlases = withPictures.map((name) => address(name, 'webp'));
        Loader.load(
          atlases,
          () => {
            for (const name of there) {
              const file = Loader.get<PackageFile>(address(name, 'json'));
              const atlas = Loader.get<Texture>(address(name, 'webp')) ?? null;
              // Without its pictures a window would have no buttons to see, for the whole run.
              if (file && (atlas || !file.atlas)) this.add(file, atlas);
            }
            done(missing.every((name) => this.loaded.has(name)));
          },
          (part) => progress?.((1 + part) / 2),
          'image',
          priority,
        );
      },
      (part) => progress?.(part / 2),
      'json',
      priority,
    );
  }

  /** Takes a package that is there already. */
  add(file: PackageFile, atlas: Texture | null = null): void {
    if (atlas) atlas.source.resolution = file.scale;
    this.loaded.set(file.name, { file, atlas, textures: new Map() });
  }

  /** Does something that needs a package once it is there, however late; nobody is kept waiting meanwhile. */
  whenLoaded(name: string, run: () => void, wait = ASK_AGAIN_MS): void {
    const again = () => this.whenLoaded(name, run, 2 * wait);
    if (this.isLoaded(name)) run();
    else this.load(name, (ok) => (ok ? run() : setTimeout(again, wait)), undefined, Urgency.usual);
  }

  isLoaded(name: string): boolean {
    return this.loaded.has(name);
  }

  file(name: string): PackageFile | undefined {
    return this.loaded.get(name)?.file;
  }

  /** Frees the pictures' memory; they come back by themselves when they are drawn again. */
  unloadTextures(name: string): void {
    const atlas = this.loaded.get(name)?.atlas;
    if (atlas) layAside(atlas);
  }

  remove(name: string): void {
    const entry = this.loaded.get(name);
    if (!entry) return;
    this.loaded.delete(name);
    for (const texture of entry.textures.values()) texture.destroy();
    for (const ending of ['json', 'webp']) {
      Loader.unload(this.loading.address(`${PACKAGE_FOLDER}${name}.${ending}`));
    }
  }

  /** From now on the component is built as this class, wherever it stands. */
  bind(url: string, extension: UiClass): void {
    this.extensions.set(url, extension);
  }

  /** Names the generated class of a component; it never takes the place of an extension. */
  bindPlain(url: string, binder: UiClass): void {
    this.binders.set(url, binder);
  }

  component(url: string): ComponentDef | undefined {
    const { pack, name } = splitAddress(url);
    return this.loaded.get(pack)?.file.components[name];
  }

  /** Builds a component; nothing when its package isn't loaded or has no such component. */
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

  /** The texture of a picture; an empty one with a warning when there is no such picture. */
  texture(url: string): Texture {
    const { pack, name } = splitAddress(url);
    const entry = this.loaded.get(pack);
    const kept = entry?.textures.get(name);
    if (kept) return kept;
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

  warn(message: string): void {
    if (this.warned.has(message)) return;
    this.warned.add(message);
    console.warn(message);
  }
}

/** `ui://Package/Name` in its two parts. */
export function splitAddress(url: string): { pack: string; name: string } {
  const [pack = '', name = ''] = url.replace(/^ui:\/\//, '').split('/');
  return { pack, name };
}

export function isAddress(url: string): boolean {
  return url.startsWith('ui://');
}

export const Packages = new PackageRegistry();
