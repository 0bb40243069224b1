import { LoaderRes } from '../core/LoaderRes';
import { ResUrl } from '../core/ResUrl';
import { Clock, DisplayNode, FrameOrder, Loader, LoadPriority, type Rect, Sprite, Texture } from '../engine';
import { TileViewport } from './TileViewport';

/** A map left for less than this keeps its pictures. */
const maxExpiredTime = 30_000;

interface Left {
  map: number;
  paths: string[];
  expires: number;
}

/** The ground: a small picture of the whole map, and the tiles under the camera over it. */
export class MapTileLayer extends DisplayNode {
  mapId = -1;

  private readonly viewport: TileViewport;
  private readonly backdrop = new Sprite(Texture.EMPTY);
  private readonly tiles = new Map<string, Sprite>();
  private paths = new Set<string>();
  private left: Left[] = [];
  private camera: Rect | null = null;

  constructor(private readonly tileSize: number) {
    super();
    this.touchable = false;
    this.viewport = new TileViewport(tileSize);
  }

  init(map: number, width: number, height: number): void {
    if (this.mapId !== map) this.reset();
    this.mapId = map;
    const back = this.left.find((one) => one.map === map);
    if (back) {
      this.left = this.left.filter((one) => one !== back);
      for (const path of back.paths) this.paths.add(path);
    }
    // On the same map the tiles of the last view are still there, and the next one doesn't know them.
    this.removeChildren();
    this.addChild(this.backdrop);
    // Nobody likes to fight in the dark: it comes before the figures, and before what is seen better.
    this.load(ResUrl.getSceneMosicaUrl(map), this.backdrop, LoadPriority.awaited, () =>
      this.backdrop.setSize(width, height),
    );
    this.viewport.initMapSize(width, height);
    Clock.onFrame(this, this.showTiles, FrameOrder.beforeRender);
  }

  /** The tiles follow in the next frame. */
  showRect(camera: Rect): void {
    this.camera = camera;
  }

  /** Frees the pictures of maps that were left long enough ago. */
  checkClearRes(): void {
    for (const { paths, expires } of this.left)
      if (expires <= Clock.now) for (const path of paths) LoaderRes.unLoadAll(path);
    this.left = this.left.filter(({ expires }) => expires > Clock.now);
  }

  reset(): void {
    Clock.offFrame(this, this.showTiles);
    this.backdrop.texture = Texture.EMPTY;
    for (const tile of this.tiles.values()) tile.destroy();
    this.tiles.clear();
    this.camera = null;
    if (this.paths.size > 0)
      this.left.push({ map: this.mapId, paths: [...this.paths], expires: Clock.now + maxExpiredTime });
    this.paths = new Set();
  }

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
    let tile = this.tiles.get(key);
    if (!tile) {
      tile = new Sprite(Texture.EMPTY);
      tile.position.set(column * this.tileSize, row * this.tileSize);
      this.tiles.set(key, tile);
      this.load(
        ResUrl.revertUrl(`scene/${this.mapId}/tiles/${row}_${column}.jpg`),
        tile,
        LoadPriority.ground,
      );
    }
    if (!tile.parent) this.addChild(tile);
  }

  private load(path: string, target: Sprite, urgency: number, shown?: () => void): void {
    const map = this.mapId;
    this.paths.add(path);
    const isWanted = () => this.mapId === map && !target.destroyed;
    const show = (texture: Texture) => {
      target.texture = texture;
      shown?.();
    };
    Loader.loadPicture({ url: LoaderRes.getResVar(path), isWanted, show, priority: urgency });
  }
}
