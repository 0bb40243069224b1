import { BaseClass } from '../core/BaseClass';
import { ConfigData } from '../core/ConfigData';
import { GameEvent } from '../core/events/GameEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { StateInputType } from '../core/kinds';
import { Logger } from '../core/Logger';
import { Observer } from '../core/Observer';
import { ViewOpenManager } from '../core/opening/ViewOpenManager';
import { SoundUtil } from '../core/SoundUtil';
import { TimerManager } from '../core/TimerManager';
import { LayerManager } from '../core/windows/LayerManager';
import { DisplayNode, type Rect, Stage } from '../engine';
import { StateInput } from '../figures/avatar/StateInput';
import { ConItemNameMgr } from '../figures/drops/ConItemNameMgr';
import { DropItem } from '../figures/drops/DropItem';
import { ModeColorManager } from '../figures/ModeColorManager';
import { ConSceneTextManager } from '../figures/texts/ConSceneTextManager';
import { MapGridData } from '../grid/MapGridData';
import { ZelAstar } from '../grid/ZelAstar';
import { EscortModel } from '../model/map/EscortModel';
import { IllusionStay } from '../model/map/IllusionStay';
import { journey } from '../model/map/journey';
import { MyDetailService } from '../model/role/MyDetailService';
import { RoleModel } from '../model/role/RoleModel';
import { SkillModel } from '../model/skill/SkillModel';
import { SkillService } from '../model/skill/SkillService';
import { releaseAtlases } from '../world/AtlasRelease';
import { BaseSceneManager } from '../world/BaseSceneManager';
import { Camera } from '../world/Camera';
import { ClientMovieManager } from '../world/ClientMovieManager';
import { SceneEvent } from '../world/events';
import { lead } from '../world/lead';
import { MapTileLayer } from '../world/MapTileLayer';
import { ObjetManager } from '../world/ObjetManager';
import { PlayerMyself } from '../world/PlayerMyself';
import { SceneAssets } from '../world/SceneAssets';
import { SceneService } from '../world/SceneService';
import { Shake } from '../world/Shake';
import { ActExecuter } from './actions/ActExecuter';
import { ActMyseflManager } from './actions/ActMyseflManager';
import { safeZone } from './actions/SafeZone';
import { ItemPickUpManager } from './auto/ItemPickUpManager';
import { BattleManager } from './battle/BattleManager';
import { StealthSkill } from './battle/StealthSkill';
import { CopyResult } from './CopyResult';
import { cure } from './cure';
import { MouseManager } from './input/MouseManager';
import { MapLoading } from './MapLoading';
import { ClickType, MiniMap2 } from './minimap/MiniMap2';
import { NearbyObjects } from './NearbyObjects';
import { provideMapAnswers } from './provideMapAnswers';
import { enterScene } from './sceneWindows';
import { NewSkillManager } from './skill/NewSkillManager';
import { TargetSelectManager } from './target/TargetSelectManager';

/** Milliseconds between two releases of pictures that are no longer used. */
const RELEASE_MS = 1_800_000;
/** Milliseconds between the arrival on a map and its announcement. */
const ANNOUNCE_MAP_MS = 100;
/** Bit in the `flags` of maps on which players can't fight each other. */
const NO_PK = 1 << 12;
/** Value of a map's `type` for towns. */
const TOWN_TYPE = 2;
/** Maps that the player only passes through. They are never stored as his last map. */
const PASSING_SCENES = [GConst.SCENE_TM_S, GConst.SCENE_TM_T, GConst.SCENE_TEAM_TOWER];
/** A view that contains no cell. */
const NOWHERE: Rect = { x: 0, y: 0, width: 0, height: 0 };

/** The map that the player sees. It loads each map, and its camera follows the own player. */
export class MapManager extends BaseClass {
  readonly view = new DisplayNode();
  readonly assets = new SceneAssets();
  readonly mapData = new MapGridData();
  readonly myPlayer: PlayerMyself;
  readonly objMgr: ObjetManager;
  readonly mgActC = ActMyseflManager.ins();
  readonly copyResult = new CopyResult();
  /** The small map in the main window. */
  readonly miniMap = new MiniMap2(GConst.RANDER_MINI_MAP_KEY);
  /** The map in the map's window. */
  readonly curMap = new MiniMap2();
  /** Width of the map in pixels. */
  mapWidth = 10_000;
  /** Height of the map in pixels. */
  mapHeight = 10_000;

  private readonly tiles = new MapTileLayer(GConst.tileWidth);
  private readonly shaking = new Shake(this.tiles);
  private readonly itemNames = new DisplayNode();
  private readonly texts = new DisplayNode();
  private isFirstEnter = true;
  /** Whether the player is told on arrival whether he is in a safe area. */
  private explainsSafety = false;
  private readonly loading = new MapLoading((grid) => this.showMap(grid));
  private readonly camera = new Camera();
  private readonly nearbyObjects = new NearbyObjects();
  /** The cells that the camera showed last, as a text. */
  private lastCells = '';
  /** Id of the last map that isn't one of `PASSING_SCENES`; −1 for none. */
  private lastRealMap = -1;

  constructor() {
    super();
    ZelAstar.initGlobal(GConst.gridWidth, GConst.gridHeight);
    this.itemNames.touchable = false;
    this.texts.touchable = false;
    this.view.addChild(this.tiles, this.assets, this.itemNames, this.texts);
    ConItemNameMgr.ins().start(this.itemNames);
    ConSceneTextManager.ins().initStart(this.texts);
    this.myPlayer = PlayerMyself.ins();
    BaseSceneManager.myPlayer = this.myPlayer;
    BaseSceneManager.assets = this.assets;
    BaseSceneManager.look = (x, y) => this.jumpToCenter(x, y);
    this.objMgr = ObjetManager.ins();
    ActExecuter.ins().init();
    this.connectHooks();
    MiniMap2.curMap = this.curMap;
    this.curMap.visible = false;
    this.miniMap.start();
    this.curMap.start(ClickType.walks);
    this.onResize();
    Stage.root.listen('resize', this, this.onResize);
    this.nearbyObjects.start();
    const bus = Observer.ins();
    bus.register(operationEvents.GET_REVIVE, this, this.onRevived);
    bus.register(SceneEvent.PLAY_SHOCK_SCENE, this.shaking, this.shaking.start);
  }

  get cfgAndMyInfoOver(): boolean {
    return BaseSceneManager.isReady;
  }

  /** Shows the map below the windows. */
  open(): void {
    LayerManager.LAYER_MAP.addChild(this.view);
    this.onResize();
  }

  /** Loads a map, and puts the own player on one of its cells. */
  loadScene(scene: number, x: number, y: number): void {
    this.reset();
    for (const map of [this.miniMap, this.curMap]) {
      map.isLoadMapOver = false;
      map.isMyDataOver = false;
    }
    if (!EscortModel.ins().isChangingSceneInYaBiao(scene) && !IllusionStay.ins().isInMultiTreasureTime())
      Observer.ins().notify(GameEvent.COMMAND_CLOSE_COPY, [{ type: 0 }]);
    this.placeOwnPlayer(x, y);
    const row = ConfigData.ins().WorldMapInfo[scene];
    if (!row) Logger.error('no such scene:', scene);
    this.recordScene(scene);
    const wasOnCrossServer = GConst.IS_SPANBATTLE;
    this.explainsSafety =
      wasOnCrossServer || (GConst.IS_FASTTRAN && row !== undefined && row.type !== TOWN_TYPE);
    SceneService.ins().reqMySceneInfo();
    GConst.curMapId = row?.screenId ?? scene;
    GConst.curSceneName = row?.areaName ?? '';
    GConst.IS_SPANBATTLE = Boolean(row?.minLevelHeroic);
    GConst.CAN_PK = ((row?.flags ?? 0) & NO_PK) === 0;
    this.assets.setSceneFlag(row?.flags ?? 0);
    Observer.ins().notify(SceneEvent.LOADING, [GConst.curMapId]);
    this.loading.start();
    BaseSceneManager.isMatchScene = false;
    enterScene(scene, this.copyResult);
    this.assets.start();
    MouseManager.ins().reset();
    TargetSelectManager.ins().reset();
    if (GConst.isFirstGame) {
      GConst.isFirstGame = false;
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_WELCOME);
    }
    Observer.ins().notify(GameEvent.CHANGE_MAP);
    TimerManager.loop(RELEASE_MS, this, this.clearRes);
  }

  /** Shows the own player's figure with his data for this map, which have arrived. */
  upMyPlayInfo(): void {
    const { myPlayer } = this;
    const record = SceneService.ins().mySceneInfo;
    // The player's cell is known already, and is newer than the one in the record.
    Object.assign(record, myPlayer.logicPos);
    myPlayer.setInfo(record);
    myPlayer.setNameColor(ModeColorManager.getPKColor(record));
    BaseSceneManager.hasOwnInfo = true;
    if (this.isFirstEnter) {
      this.isFirstEnter = false;
      BaseSceneManager.isWorking = true;
      Observer.ins().notify(operationEvents.SCENE_FIRST_ENTER);
      Observer.ins().notify(GameEvent.SDK_SUB_USER);
      MyDetailService.ins().reqFcm();
    }
    this.checkEntered();
  }

  /** Moves the camera to a place of the map, but not beyond the map's edge. */
  jumpToCenter(x: number, y: number): void {
    const { camera } = this;
    if (!camera.look(x, y, this.mapWidth, this.mapHeight)) return;
    BaseSceneManager.cells = camera.cells;
    this.tiles.showRect(camera.view);
    this.view.pivot.set(camera.view.x, camera.view.y);
    this.updateCells();
  }

  /** Returns the cells that the camera shows, with a margin around them. */
  getCurLogicRect(): Rect {
    return BaseSceneManager.cells;
  }

  /** Handles the server's result for a dungeon. */
  checkMapIden(result: number, entry: number): void {
    this.copyResult.receive(result, entry);
  }

  /** Releases pictures that haven't been shown for a long time. */
  clearRes(): void {
    this.tiles.checkClearRes();
    releaseAtlases();
  }

  getMiniMapIns(): MiniMap2 {
    return this.miniMap;
  }

  getMap(): MapTileLayer {
    return this.tiles;
  }

  /**
   * Connects the hooks of lower layers with the managers of this one, and creates managers that only listen to
   * events.
   */
  private connectHooks(): void {
    provideMapAnswers();
    NewSkillManager.ins();
    lead.died.add(() => {
      journey.cancel();
      ActExecuter.ins().clearQueueAndTarget();
    });
    lead.hurt.add(cure);
    const scene = SceneService.ins();
    scene.ownRecord.add(() => this.upMyPlayInfo());
    scene.transferred.add((id, x, y) => this.loadScene(id, x, y));
    scene.forced.add((x, y) => ActExecuter.ins().getForcePos(x, y));
    scene.picked.add((drop, isGranted) => ItemPickUpManager.ins().onItemPickUp(drop, isGranted));
  }

  private reset(): void {
    BaseSceneManager.isLoaded = false;
    BaseSceneManager.hasOwnInfo = false;
    this.mapData.reset();
    ZelAstar.leaveMap();
    this.mgActC.reset();
    this.objMgr.reset();
    this.assets.reset();
    BattleManager.ins().reset();
    ConItemNameMgr.ins().reset();
    NewSkillManager.ins().reset();
    this.camera.forget();
    this.lastCells = '';
    ClientMovieManager.ins().closeWindow();
    ClientMovieManager.ins().delayUp();
    BattleManager.ins().closeTimer();
    ConSceneTextManager.ins().clearCon();
    this.explainsSafety = false;
    this.clearRes();
    StealthSkill.ins().clear();
    SoundUtil.stopAll();
  }

  private placeOwnPlayer(x: number, y: number): void {
    const { myPlayer } = this;
    const { info } = RoleModel.ins();
    const record = SceneService.ins().mySceneInfo;
    record.id = info.id;
    record.name = info.name;
    record.clothtid = info.clothtid;
    record.swordid = info.swordid;
    record.shieldid = info.shieldid;
    record.hatid = info.hatid;
    record.hp = info.hp;
    record.maxhp = info.maxhp;
    record.level = info.level;
    record.job = info.job;
    record.sex = info.sex;
    record.x = x;
    record.y = y;
    myPlayer.logicPos.x = x;
    myPlayer.logicPos.y = y;
    GConst.curSceneX = x;
    GConst.curSceneY = y;
    this.assets.addObj(myPlayer);
    myPlayer.updatePos();
  }

  /** Records the present map and the last ones. */
  private recordScene(scene: number): void {
    GConst.lastSceneId = GConst.curSceneId;
    GConst.curSceneId = scene;
    GConst.oldSceneId = this.lastRealMap;
    if (!PASSING_SCENES.includes(scene)) this.lastRealMap = scene;
  }

  /** The map's grid has loaded: shows the map. */
  private showMap(grid: ArrayBuffer): void {
    const size = ConfigData.ins().WorldMapInfo[GConst.curSceneId]?.size;
    const { mapData, myPlayer, assets } = this;
    mapData.readByte(grid);
    GConst.mapCol = mapData.col;
    GConst.mapRow = mapData.row;
    // Without a size of its own, the map has the size of its grid. Some tables say 0 then.
    const [width, height] = Array.isArray(size) ? size : [];
    this.mapWidth = width || mapData.width;
    this.mapHeight = height || mapData.height;
    GConst.mapWidth = this.mapWidth;
    GConst.mapHeight = this.mapHeight;
    this.tiles.init(GConst.curMapId, this.mapWidth, this.mapHeight);
    ZelAstar.initMapData(mapData.data);
    ZelAstar.setSafePoints(mapData.safeAreas);
    assets.setSafeBorders(mapData.getSafeBorders(mapData.safeAreas));
    // Removes the objects that were shown for the view of the last map.
    ClientMovieManager.ins().onRectChange(NOWHERE);
    this.camera.forget();
    this.lastCells = '';
    this.jumpToCenter(myPlayer.x, myPlayer.y);
    myPlayer.checkAlpha();
    myPlayer.playTransferEff();
    DropItem.clearItemRecource();
    BaseSceneManager.isLoaded = true;
    assets.mapLoadOver();
    TimerManager.once(ANNOUNCE_MAP_MS, this, this.announceMap);
    if (this.explainsSafety) safeZone.check(myPlayer.logicPos, true);
    this.explainsSafety = false;
    this.checkEntered();
    this.nearbyObjects.checkCollect();
    const plan = SkillModel.ins().plans.getSkillPlanByMap(GConst.curSceneId);
    if (plan >= 0) SkillService.ins().onChangePlan(plan, false);
  }

  private announceMap(): void {
    const { width, height } = this.mapData;
    Observer.ins().notify(operationEvents.CHANGE_MAP, [GConst.curMapId, width, height]);
  }

  /** Announces that the player can act, as soon as the grid and his own data are there. */
  private checkEntered(): void {
    if (!this.cfgAndMyInfoOver) return;
    this.loading.end();
    Observer.ins().notify(MyselfEvent.MY_SCENE_INFO_AND_CFG_OVER);
  }

  private onResize(): void {
    this.camera.resize();
    BaseSceneManager.cells = this.camera.cells;
    if (BaseSceneManager.isLoaded) this.jumpToCenter(this.myPlayer.x, this.myPlayer.y);
  }

  /** Shows the objects of the cells that have come into view. */
  private updateCells(): void {
    const { cells } = BaseSceneManager;
    const key = Object.values(cells).join();
    if (key === this.lastCells || this.mapData.data.length === 0) return;
    this.lastCells = key;
    ClientMovieManager.ins().onRectChange(cells);
  }

  /** Lets the own player stand up after a revival, here or on another map. */
  private onRevived(scene: number, x: number, y: number): void {
    const { myPlayer } = this;
    myPlayer.lockMove = false;
    myPlayer.handState(StateInput.create(StateInputType.idle, -1, null, true));
    if (scene !== GConst.curSceneId) {
      this.loadScene(scene, x, y);
      return;
    }
    myPlayer.mouseOut();
    myPlayer.dashStep = 0;
    myPlayer.clearSkillState();
    // The server may report the new state later, or not at all.
    myPlayer.updateState(0);
    myPlayer.logicPos.x = x;
    myPlayer.logicPos.y = y;
    myPlayer.updatePos();
    this.lastCells = '';
    BaseSceneManager.updateMyLocalPos();
    safeZone.check(myPlayer.logicPos);
    safeZone.announce(myPlayer.logicPos);
  }
}
