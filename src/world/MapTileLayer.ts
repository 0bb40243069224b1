import { LoaderRes } from '../core/LoaderRes';
import { ResUrl } from '../core/ResUrl';
import {
  Clock,
  DisplayNode,
  decodeAhead,
  FrameOrder,
  Loader,
  LoadPriority,
  type Rect,
  Sprite,
  Texture,
} from '../engine';
import { TileViewport } from './TileViewport';

/** Milliseconds for which the pictures of a map are kept after the player has left it. */
const maxExpiredTime = 30_000;

/** A map that the player has left, and its pictures. */
interface LeftMap {
  map: number;
  paths: string[];
  /** When the pictures may be freed, in milliseconds of the clock. */
  expires: number;
}

/**
 * Draws the ground: a small picture of the whole map, stretched, and the sharp tiles that the camera sees on
 * top of it.
 */
export class MapTileLayer extends DisplayNode {
  /** Id of the map that is shown; −1 before the first one. */
  mapId = -1;

  private readonly viewport: TileViewport;
  private readonly backdrop = new Sprite(Texture.EMPTY);
  private readonly tiles = new Map<string, Sprite>();
  /** Addresses of the pictures of this map. */
  private paths = new Set<string>();
  private leftMaps: LeftMap[] = [];
  /** What the camera sees, in pixels; null when the tiles already show it. */
  private camera: Rect | null = null;

  constructor(private readonly tileSize: number) {
    super();
    this.touchable = false;
    this.viewport = new TileViewport(tileSize);
  }

  /** Starts to show a map of the given size in pixels. */
  init(map: number, width: number, height: number): void {
    if (this.mapId !== map) this.reset();
    this.mapId = map;
    this.takeBackPictures(map);
    // If the same map is loaded again, its old tiles are still here. Remove them, because `viewport` will report all
    // tiles as new.
    this.removeChildren();
    this.addChild(this.backdrop);
    // The backdrop loads before figures and tiles, so that the player doesn't stand on a black ground.
    this.load(ResUrl.getSceneMosicaUrl(map), this.backdrop, LoadPriority.awaited, () =>
      this.backdrop.setSize(width, height),
    );
    this.viewport.initMapSize(width, height);
    Clock.onFrame(this, this.showTiles, FrameOrder.beforeRender);
  }

  /** The player has come back to a map before its pictures were freed: they are in use again. */
  private takeBackPictures(map: number): void {
    const leftMap = this.leftMaps.find((left) => left.map === map);
    if (!leftMap) return;
    this.leftMaps = this.leftMaps.filter((left) => left !== leftMap);
    for (const path of leftMap.paths) this.paths.add(path);
  }

  /** Shows the tiles under the camera, from the next frame on. */
  showRect(camera: Rect): void {
    this.camera = camera;
  }

  /** Frees the pictures of maps that were left long enough ago. */
  checkClearRes(): void {
    for (const { paths, expires } of this.leftMaps) {
      if (expires <= Clock.now) {
        for (const path of paths) LoaderRes.unLoadAll(path);
      }
    }
    this.leftMaps = this.leftMaps.filter(({ expires }) => expires > Clock.now);
  }

  /** The player leaves the map: removes its tiles. Their pictures are kept for a while. */
  reset(): void {
    Clock.offFrame(this, this.showTiles);
    this.backdrop.texture = Texture.EMPTY;
    for (const tile of this.tiles.values()) tile.destroy();
    this.tiles.clear();
    this.camera = null;
    if (this.paths.size > 0)
      this.leftMaps.push({ map: this.mapId, paths: [...this.paths], expires: Clock.now + maxExpiredTime });
    this.paths = new Set();
  }

  /** Runs in every frame. Does something only when the camera sees other tiles. */
  private showTiles(): void {
    const { camera } = this;
    this.camera = null;
    if (!camera || !this.viewport.isNewRect(camera)) return;
    const { change } = this.viewport;
    for (const { x, y } of [...change.kept, ...change.entering]) this.showTile(x, y);
    for (const { x, y } of change.leaving) this.tiles.get(`${x}_${y}`)?.removeSelf();
  }

  private showTile(column: number, row: number): void {
    const key = `${column}_${row}`;
    const tile = this.tiles.get(key) ?? this.createTile(key, column, row);
    if (tile.parent) return;
    this.addChild(tile);
    hideWhileDecoding(tile);
  }

  private createTile(key: string, column: number, row: number): Sprite {
    const tile = new Sprite(Texture.EMPTY);
    this.tiles.set(key, tile);
    tile.position.set(column * this.tileSize, row * this.tileSize);
    const path = ResUrl.revertUrl(`scene/${this.mapId}/tiles/${row}_${column}.jpg`);
    // The picture may have been loaded on an earlier visit to the map.
    this.load(path, tile, LoadPriority.ground, () => hideWhileDecoding(tile));
    return tile;
  }

  /** Loads a picture for a sprite. `onShown` runs when the sprite shows it. */
  private load(path: string, target: Sprite, priority: number, onShown?: () => void): void {
    const map = this.mapId;
    this.paths.add(path);
    const isWanted = () => this.mapId === map && !target.destroyed;
    const show = (texture: Texture) => {
      target.texture = texture;
      onShown?.();
    };
    Loader.loadPicture({ url: LoaderRes.getResVar(path), isWanted, show, priority });
  }
}

/**
 * If the picture of a tile has left the graphics card, hides the tile until the picture is decoded again. The backdrop
 * shows meanwhile.
 */
function hideWhileDecoding(tile: Sprite): void {
  const decoded = decodeAhead(tile.texture.source);
  if (!decoded) return;
  tile.visible = false;
  void decoded.then(() => {
    tile.visible = true;
  });
}
