/*
 * Brings the player into a scene and keeps the camera on them. Signals from the server and from
 * the role hooks end in `loadScene`, which switches the global scene values at once and then waits
 * for the grid file. When the file is there, `loadGrid` hands it to the path finder, sizes the
 * ground and places the own player. Camera moves run through `jumpToCenter`, which shifts the
 * view, tells the tiles what is visible and reports the visible cells. The map's width and height
 * are shared by both paths, so they must be set before the camera is clamped to them.
 */
import { BaseClass } from '../core/BaseClass';
import { ConfigData, type Table } from '../core/ConfigData';
import { MoveType } from '../core/enums';
import { GameEvent } from '../core/events/GameEvent';
import { GConst } from '../core/GConst';
import { LayerManager } from '../core/LayerManager';
import { LoaderRes } from '../core/LoaderRes';
import { Logger } from '../core/Logger';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { WindowManager } from '../core/WindowManager';
import { DisplayNode, type Rect, Stage } from '../engine';
import { roleHooks } from '../role/roleHooks';
import { Direction } from '../scene/kinds';
import type { SceneBasePro } from '../scene/records';
import { SceneAvatar } from '../scene/SceneAvatar';
import { ClientMovieManager } from './ClientMovieManager';
import { MapTileLayer } from './MapTileLayer';
import { MouseManager } from './MouseManager';
import { OwnPlayer } from './OwnPlayer';
import { MapGridData } from './path/MapGridData';
import { ZelAstar } from './path/ZelAstar';
import { SceneAssets } from './SceneAssets';
import { SceneService } from './SceneService';
import { WalkKeys } from './WalkKeys';

interface WorldMapInfoRow {
  /** Number of the map's files. */
  screenId: number;
  areaName: string;
  /**
   * Takes precedence over the size in the grid file when it is given.
   */
  size?: [width: number, height: number];
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    WorldMapInfo: Table<WorldMapInfoRow>;
  }
}

/** The player stands this far below the middle of the screen. */
const BELOW_MIDDLE = 70;
/** Cells around the camera in which things are placed already. */
const MARGIN = 2;

/** The world as the player sees it: the map, those on it, and the camera that follows the own player. */
export class MapManager extends BaseClass {
  /**
   * The camera moves by changing the pivot of this node, so the ground and the objects on it shift
   * together.
   */
  readonly view = new DisplayNode();
  readonly assets = new SceneAssets();
  readonly mapData = new MapGridData();
  /** There from the first scene on. */
  player: OwnPlayer | null = null;

  private readonly tiles = new MapTileLayer(GConst.tileWidth);
  /**
   * Size of the map in pixels; 0 until the first grid has been read, which `centre` uses to tell
   * that there is nothing to look at.
   */
  private width = 0;
  private height = 0;
  /**
   * Number of the newest load. A load that finds a higher number here after its wait gives up.
   */
  private loads = 0;
  /**
   * The cells last reported to `ClientMovieManager`, joined to a string; empty when the next
   * report must go out in any case.
   */
  private lastView = '';

  /**
   * Handlers may run before the first scene, while `player` is still null, so they read it at the
   * time of the call and skip the work without it.
   */
  constructor() {
    super();
    ZelAstar.initGlobal(GConst.gridWidth, GConst.gridHeight);
    this.view.touchable = false;
    this.view.addChild(this.tiles, this.assets);
    const service = SceneService.ins();
    service.ownInfoCame.add(() => this.showOwnPlayer());
    service.appeared.add((record) => this.onAppear(record));
    service.disappeared.add((id, kind) => this.assets.removeObj(id, kind));
    service.moved.add((id, x, y, type) => this.onMove(id, x, y, type));
    service.forced.add((x, y) => this.player?.force(x, y));
    service.transferred.add((scene, x, y) => this.loadScene(scene, x, y));
    roleHooks.enterMap.add((scene, x, y) => this.loadScene(scene, x, y));
    Stage.root.listen('resize', this, this.centre);
    new MouseManager(this);
    // A function is passed, not the player, because the player doesn't exist yet at this point.
    new WalkKeys(() => this.player);
  }

  /** Puts the world under the windows of the game scene. */
  open(): void {
    LayerManager.LAYER_MAP.addChild(this.view);
    this.centre();
  }

  /**
   * The scene's values change at once, while the grid follows later. An unknown scene is logged
   * and leaves the current one untouched.
   */
  loadScene(scene: number, x: number, y: number): void {
    const row = ConfigData.ins.WorldMapInfo[scene];
    if (!row) {
      Logger.error('no such scene:', scene);
      return;
    }
    GConst.lastSceneId = GConst.curSceneId;
    GConst.curSceneId = scene;
    GConst.curMapId = row.screenId;
    GConst.curSceneName = row.areaName;
    // The map that is being left isn't affected yet: it joins the expiring ones later, when
    // `tiles.init` switches maps.
    this.tiles.checkClearRes();
    if (!this.player) {
      const { mySceneInfo } = SceneService.ins();
      mySceneInfo.dir = Direction.bottom;
      // Made once and carried from scene to scene. The callback lets the player move the camera
      // without knowing this class.
      this.player = new OwnPlayer(mySceneInfo, (left, top) => this.jumpToCenter(left, top));
    }
    this.assets.reset(this.player);
    // The player is placed once the grid is there; others may ask before.
    GConst.curSceneX = x;
    GConst.curSceneY = y;
    this.assets.start();
    // The counter rises before the call, so this load owns the newest number until another
    // `loadScene` raises it again.
    void this.loadGrid(row, ++this.loads, x, y);
  }

  /** Looks at a place of the map, as far as the map goes. */
  jumpToCenter(x: number, y: number): void {
    // With a stage 600 high and y = 1000, the camera begins at 1000 − 300 − 70 = 630, so the
    // player appears at 370, which is 70 below the middle.
    const camera: Rect = {
      x: along(x - Math.floor(Stage.width / 2), Stage.width, this.width),
      y: along(y - Math.floor(Stage.height / 2) - BELOW_MIDDLE, Stage.height, this.height),
      width: Stage.width,
      height: Stage.height,
    };
    this.view.pivot.set(camera.x, camera.y);
    this.tiles.showRect(camera);
    this.placeStatics(camera);
  }

  private async loadGrid(row: WorldMapInfoRow, load: number, x: number, y: number): Promise<void> {
    const url = ResUrl.revertUrl(`scene/${row.screenId}/${row.screenId}.wrd`);
    const file = await LoaderRes.loadAsync<ArrayBuffer>([{ url, type: 'bytes' }]);
    // A second transfer has overtaken this one.
    if (load !== this.loads || !this.player) return;
    if (!file) {
      Logger.error('加载失败。。。场景配置：', url);
      return;
    }
    // The grid and the size must be in place before the player is, or walking and the camera would
    // still go by the map before.
    this.mapData.readByte(file);
    ZelAstar.initMapData(this.mapData.data);
    ZelAstar.setSafePoints(this.mapData.safeAreas);
    [this.width, this.height] = row.size ?? [this.mapData.width, this.mapData.height];
    GConst.mapWidth = this.width;
    GConst.mapHeight = this.height;
    this.tiles.init(row.screenId, this.width, this.height);
    // The camera may cover the same cells as on the map before, and the new map's things must be
    // reported all the same.
    this.lastView = '';
    this.player.info.id = GConst.MYID;
    this.assets.addObj(this.player);
    this.player.force(x, y);
    SceneService.ins().reqMySceneInfo();
    if (GConst.isFirstGame) {
      GConst.isFirstGame = false;
      WindowManager.ins().openWindow(GConst.WINDOW_MODULE_WELCOME);
    }
    // Comes last, so that listeners find the grid, the size and the player of the new map.
    Observer.ins().notify(GameEvent.CHANGE_MAP);
  }

  /** The server's record says how the own player looks; where it stands is known already. */
  private showOwnPlayer(): void {
    this.player?.refresh();
  }

  /**
   * The own player has its `OwnPlayer` already; a second figure for the same id would stand beside
   * it.
   */
  private onAppear(record: SceneBasePro): void {
    if (record.id !== GConst.MYID) this.assets.addObj(new SceneAvatar(record));
  }

  /**
   * For the own player a move is the answer to a step it has made itself. Others walk there, or
   * are put there at once if the type lies above `Run`.
   */
  private onMove(id: number, x: number, y: number, type: number): void {
    if (id === GConst.MYID) {
      this.player?.onAnswer(x, y, type);
      return;
    }
    const avatar = this.assets.getAvatarCanMove(id);
    if (type > MoveType.Run) avatar?.place(x, y);
    else avatar?.doMove(x, y, type);
  }

  private centre(): void {
    if (this.player && this.width > 0) this.jumpToCenter(this.player.x, this.player.y);
  }

  /**
   * Turns the camera's pixels into whole cells with a margin. With cells 50 wide and a camera from
   * 120 to 920, left is 2 − 2 = 0 and the right edge 19 + 2 = 21, so the width is 21.
   */
  private placeStatics({ x, y, width, height }: Rect): void {
    const [across, down] = [GConst.gridWidth, GConst.gridHeight];
    const [left, top] = [Math.floor(x / across) - MARGIN, Math.floor(y / down) - MARGIN];
    const view: Rect = {
      x: left,
      y: top,
      width: Math.ceil((x + width) / across) + MARGIN - left,
      height: Math.ceil((y + height) / down) + MARGIN - top,
    };
    // The camera moves by pixels, so many moves cover the same cells; comparing the joined numbers
    // saves the report for those.
    const key = Object.values(view).join();
    if (key === this.lastView) return;
    this.lastView = key;
    ClientMovieManager.ins().onRectChange(view, this.assets);
  }
}

/** Where the camera begins: within the map, or around one that is smaller than the screen. */
function along(start: number, size: number, whole: number): number {
  // A map of 800 on a screen of 1000 gives −100, which leaves 100 free on both sides. On a map of
  // 2000, a start of 1500 is held at 1000.
  return whole < size ? (whole - size) / 2 : Math.min(Math.max(start, 0), whole - size);
}
