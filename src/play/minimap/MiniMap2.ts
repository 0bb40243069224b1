import { EnumPlayerAction, MoveType } from '../../core/enums';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { AnimaType } from '../../core/kinds';
import { LoaderRes } from '../../core/LoaderRes';
import { type EventName, Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { parseObject } from '../../core/parseJson';
import { ResUrl } from '../../core/ResUrl';
import { TimerManager } from '../../core/TimerManager';
import { textLinks } from '../../core/textLinks';
import { DisplayNode, Loader, type PointerInfo, Sprite, Texture } from '../../engine';
import { type SceneBasePro, ScenePlayerPro } from '../../figures/records';
import type { Cell } from '../../grid/AStar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { RoleModel } from '../../model/role/RoleModel';
import { TeamEvent } from '../../model/team/TeamEvent';
import { Packages } from '../../toolkit';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { SceneEvent, SceneObjEvent } from '../../world/events';
import { lead } from '../../world/lead';
import { SceneService } from '../../world/SceneService';
import { DrawQueues, type QueueKind } from './DrawQueues';
import { MapMark } from './MapMark';
import { MapMarks } from './MapMarks';
import { ICONS, MarkKind, OWN_ICON, PLAYER_ICON, SCALE } from './marks';
import { WayDots } from './WayDots';

const { TYPE_MONSTER, TYPE_NPC, TYPE_PORT, TYPE_TEAM } = MarkKind;
/** Degrees between two neighbouring directions. */
const DIRECTION_ANGLE = 45;
const RIGHT_BUTTON = 2;
const PORT_COLOUR = '#ffbb23';
const PORT_NAME_Y = -46;

export enum ClickType {
  /** A click opens the map's window. */
  opens = 0,
  /** A click on the map makes the player walk to that place. */
  walks = 1,
}

/** Marks that a feature draws on a small map. */
export interface MapLayer {
  /** The player comes to a map: requests the data of the marks. */
  enter(): void;
  /** Runs for every frame after the map's picture has loaded. */
  drawNext(): void;
  clear(): void;
}

/**
 * A small picture of the current map, with marks for players, monsters, NPCs, portals and bosses, and with the
 * player's way.
 */
export class MiniMap2 extends DisplayNode {
  /** The small map in the map's window. */
  static curMap: MiniMap2;
  /** Functions that create the features' marks. Each small map calls them once. */
  static readonly layers: ((map: MiniMap2) => MapLayer)[] = [];

  /** Whether the map's picture has loaded. */
  isLoadMapOver = false;
  /** Whether the own player's data on this map have arrived. */
  isMyDataOver = false;
  /** Whether marks have names. The small map of the main window has no room for them. */
  readonly hasTexts: boolean;
  readonly marks: MapMarks;

  private readonly backdrop = new Sprite(Texture.EMPTY);
  private readonly me = new MapMark();
  private readonly queues = new DrawQueues();
  private readonly way: WayDots;
  private readonly layers: readonly MapLayer[];
  private team: MapMark[] = [];
  private clickType = ClickType.opens;
  /** Id of the map's picture and grid; −1 for none. */
  private mapId = -1;
  /** Id of the map in the table `WorldMapInfo`; −1 for none. Several maps can have the same picture. */
  private sceneId = -1;
  private myId = 0;
  private readonly myCell: Cell = { x: 0, y: 0 };
  /** Cells of figures whose marks haven't been drawn yet, by the figure's id. */
  private readonly coming = new Map<number, Cell>();
  /** Size of the map in cells. */
  private columns = 1;
  private rows = 1;
  private onName: ((name: string) => void) | null = null;
  private onPlace: ((x: number, y: number, localX: number, localY: number) => void) | null = null;

  constructor(name = '') {
    super();
    this.name = name;
    this.hasTexts = name !== GConst.RANDER_MINI_MAP_KEY;
    this.through = false;
    this.scale.set(SCALE);
    this.marks = new MapMarks(({ x, y }) => ({ x: this.getLx(x), y: this.getLy(y) }));
    this.way = new WayDots(this.marks);
    this.addChild(this.backdrop, this.marks);
    this.registerListeners();
    this.layers = MiniMap2.layers.map((make) => make(this));
    TimerManager.frameLoop(1, this, this.onFrame);
  }

  /** Reacts to clicks until `stop` is called. The map is drawn all the time. */
  start(clickType = ClickType.opens): void {
    this.clickType = clickType;
    this.listen('click', this, this.onClick);
    this.listen('down', this, this.onDown);
  }

  stop(): void {
    this.unlisten('click', this, this.onClick);
    this.unlisten('down', this, this.onDown);
  }

  /** Sets the functions that receive the map's name, and each new cell of the own player. */
  setCallback(onName: NonNullable<typeof this.onName>, onPlace: NonNullable<typeof this.onPlace>): void {
    this.onName = onName;
    this.onPlace = onPlace;
  }

  hideCallback(): void {
    this.onName = null;
    this.onPlace = null;
  }

  /** Lets the player walk to a cell of this map. */
  gotoPoint(x: number, y: number): void {
    textLinks.follow([EnumPlayerAction.TEXTLINK_TRACE_SCENE, this.sceneId, x, y].join());
  }

  /** Width of the picture before it is magnified. */
  getRealWidth(): number {
    return this.backdrop.texture.width;
  }

  /** Height of the picture before it is magnified. */
  getRealHeight(): number {
    return this.backdrop.texture.height;
  }

  // The next four functions convert cells to places on the picture, and back.

  getLx(x: number): number {
    return Math.floor((x / this.columns) * this.getRealWidth());
  }

  getLy(y: number): number {
    return Math.floor((y / this.rows) * this.getRealHeight());
  }

  getSx(x: number): number {
    return Math.floor((x / this.getRealWidth()) * this.columns);
  }

  getSy(y: number): number {
    return Math.floor((y / this.getRealHeight()) * this.rows);
  }

  /** The player has come to a map: draws everything again. */
  startMini(map: number): void {
    this.queues.enter(GConst.curSceneId);
    this.mapId = map;
    this.clear();
    // The package `Main` contains the pictures of the marks.
    Packages.load('Main', () => this.drawBackdrop(map));
    for (const layer of this.layers) layer.enter();
  }

  /** Draws a mark at once if the map's picture has loaded. Otherwise later, unless the player leaves the map first. */
  request(kind: QueueKind, draw: () => void): void {
    if (this.isLoadMapOver) draw();
    else this.queues.wait(kind, draw);
  }

  /** Draws a mark in one of the next frames. */
  wait(kind: QueueKind, draw: () => void): void {
    this.queues.wait(kind, draw);
  }

  clearWaiting(kind: QueueKind): void {
    this.queues.clearWaiting(kind);
  }

  /** Registers the listeners for everything that changes a mark. */
  private registerListeners(): void {
    this.onEvent(SceneEvent.SCENE_OBJECT_LOAD, this.onOwnRecord);
    this.onEvent(SceneEvent.LOADING, this.onMapLoading);
    this.onEvent(operationEvents.CHANGE_MAP, (map) => this.startMini(map));
    this.onEvent(SceneEvent.GET_OBJ_APPEAR, this.onAppear);
    this.onEvent(SceneEvent.GET_OBJ_DEADED, (id) => this.removeMark(id));
    this.onEvent(operationEvents.REMOVE_MONSTER, this.onGone);
    this.onEvent(SceneObjEvent.SECENE_OBJECT_MOVE, this.onMove);
    this.onEvent(SceneEvent.DO_DASH, (id, _direction, x, y) => this.onMove(id, x, y, MoveType.Walk));
    this.onEvent(SceneEvent.SPECIAL_FLY, (_caster, _skill, _a, _b, x, y, target) =>
      this.onMove(target, x, y, MoveType.Walk),
    );
    // The server can also move the player without a step.
    this.onEvent(SceneEvent.GET_FORCE_POS, (x, y) => this.onMove(this.myId, x, y, MoveType.Walk));
    this.onEvent(operationEvents.GET_REVIVE, (scene, x, y) => {
      if (scene === this.sceneId) this.onMove(this.myId, x, y, MoveType.Walk);
    });
    this.onEvent(SceneEvent.UPDAT_MONSTER, this.onMonsters);
    this.onEvent(operationEvents.NAVIGATION_SHOW, (way) => this.request('path', () => this.way.show(way)));
    this.onEvent(operationEvents.NAVIGATION_CLEAR, this.onWayOver);
    this.onEvent(MyselfEvent.DOUBLE_CLICK, () => this.way.clear());
    this.onEvent(operationEvents.SHOW_TEAMMATE_POS, (text) =>
      this.queues.push('team', () => this.drawTeam(text)),
    );
    this.onEvent(TeamEvent.QUITTHETEAM, () => this.queues.push('team', () => this.clearTeam()));
  }

  /** Registers a listener for an event. It is never removed, because the small maps exist as long as the game. */
  onEvent<Args extends unknown[]>(name: EventName<Args>, handler: NoInfer<(...args: Args) => void>): void {
    Observer.ins().register(name, this, handler);
  }

  /** The player leaves the map: forgets the marks that still wait for its picture. */
  private onMapLoading(): void {
    this.queues.leave();
    this.coming.clear();
  }

  private clear(): void {
    for (const mark of this.team.splice(0)) mark.recycle();
    for (const layer of this.layers) layer.clear();
    this.marks.clear();
    this.way.clear();
    this.me.removeSelf();
    this.backdrop.texture = Texture.EMPTY;
  }

  private drawBackdrop(map: number): void {
    Loader.loadPicture({
      url: LoaderRes.getResVar(ResUrl.getSceneMosicaUrl(map)),
      isWanted: () => this.mapId === map,
      show: (texture) => {
        this.backdrop.texture = texture;
        this.columns = Math.floor(GConst.mapWidth / GConst.gridWidth);
        this.rows = Math.floor(GConst.mapHeight / GConst.gridHeight);
        this.isLoadMapOver = true;
        // The window of the map places the picture now, because it didn't know the size before.
        this.onName?.(GConst.curSceneName);
      },
    });
  }

  /** Draws at most one mark of each kind. */
  private onFrame(): void {
    const isReady = this.isLoadMapOver && this.isMyDataOver && this.mapId === GConst.curMapId;
    if (!isReady || !BaseSceneManager.isLoaded) return;
    this.queues.drawNext(this.sceneId);
    for (const layer of this.layers) layer.drawNext();
  }

  private onOwnRecord({ id, x, y }: SceneBasePro): void {
    this.myId = id;
    this.myCell.x = x;
    this.myCell.y = y;
    this.sceneId = GConst.curSceneId;
    this.mapId = GConst.curMapId;
    this.isMyDataOver = true;
    this.queues.clearCurrent('hangUp', 'bossMark', 'ports', 'npcs', 'monsters');
    this.request('npcs', () => this.drawNpcs());
    this.request('ports', () => this.drawPorts());
    this.onMonsters(this.sceneId);
    this.onName?.(GConst.curSceneName);
    this.onMove(id, x, y, MoveType.Walk);
  }

  private drawNpcs(): void {
    for (const npc of ClientMovieManager.ins().getNpcsBySceneId(this.sceneId) ?? []) {
      if (npc.isShowNameInSM) this.marks.add(TYPE_NPC, npc.id, npc);
    }
  }

  private drawPorts(): void {
    for (const port of ClientMovieManager.ins().getPortsBySceneId(this.sceneId) ?? []) {
      const mark = this.marks.add(TYPE_PORT, port.id, port);
      if (this.hasTexts) mark?.write('label', port.name, PORT_COLOUR, PORT_NAME_Y);
    }
  }

  private onMonsters(scene: number): void {
    if (scene === this.sceneId) this.request('monsters', () => this.drawMonsters());
  }

  /** The monsters that the server lists have no ids: their cell and name identify them. */
  private drawMonsters(): void {
    for (const { x, y, Name } of SceneService.ins().getMonsters(this.sceneId) ?? [])
      this.marks.add(TYPE_MONSTER, `${x}_${y}_${Name}`, { x, y });
  }

  private onAppear(record: SceneBasePro): void {
    const { id, x, y, type } = record;
    const isOfOwnGuild =
      record instanceof ScenePlayerPro &&
      record.guildid !== 0 &&
      record.guildid === RoleModel.ins().info.guildid;
    if (!isOfOwnGuild && type !== AnimaType.Monster) return;
    const icon = isOfOwnGuild ? PLAYER_ICON : ICONS[TYPE_MONSTER];
    this.coming.set(id, { x, y });
    this.request('object', () => {
      const cell = this.coming.get(id);
      this.coming.delete(id);
      if (cell) this.marks.add(TYPE_MONSTER, id, cell, { icon });
    });
  }

  private removeMark(id: number): void {
    this.coming.delete(id);
    this.marks.remove(TYPE_MONSTER, id);
  }

  private onGone([kind, id]: readonly [kind: number, id: number]): void {
    if (kind === AnimaType.Player || kind === AnimaType.Monster) this.removeMark(id);
  }

  private onMove(id: number, x: number, y: number, type: number): void {
    const isMe = id === this.myId;
    // Only the newest cell of the own player counts. It is drawn before the moves of all others.
    if (isMe) this.queues.clear('me');
    this.request(isMe ? 'me' : 'move', () => this.move(id, { x, y }, type));
  }

  private move(id: number, cell: Cell, type: number): void {
    if (type === MoveType.Teleport && !lead.isAutoPath) this.way.clear();
    const { me, marks, myCell } = this;
    if (id !== this.myId) {
      const mark = marks.get(TYPE_MONSTER, id);
      if (mark) marks.move(mark, cell);
      else if (this.coming.has(id)) this.coming.set(id, cell);
      return;
    }
    marks.put(me.show(OWN_ICON), cell, true);
    if (cell.x !== myCell.x || cell.y !== myCell.y)
      me.angle = DIRECTION_ANGLE * ZelMapUtil.getDirByPoint(myCell, cell);
    Object.assign(myCell, cell);
    this.onPlace?.(cell.x, cell.y, me.x, me.y);
    this.way.pass(cell);
  }

  private onWayOver(): void {
    if (!lead.isAutoPath) this.way.clear();
  }

  private clearTeam(): void {
    for (const mark of this.team.splice(0)) mark.recycle();
  }

  private drawTeam(text: string): void {
    this.clearTeam();
    const data = parseObject(text)?.data;
    if (!Array.isArray(data)) return;
    this.team = data.map(({ x, y }: Cell) =>
      this.marks.put(MapMark.take().show(ICONS[TYPE_TEAM]), { x: Number(x), y: Number(y) }, true),
    );
  }

  private onDown(info: PointerInfo): void {
    if (info.button === RIGHT_BUTTON) this.onClick(info);
  }

  private onClick({ stageX, stageY }: PointerInfo): void {
    if (this.clickType === ClickType.opens) {
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_MAP);
      return;
    }
    const { x, y } = this.cellAt(stageX, stageY);
    this.gotoPoint(x, y);
  }

  /**
   * Returns the cell for which a click is meant. The mark of a portal is above its cell, but a click on it means the
   * portal.
   */
  private cellAt(stageX: number, stageY: number): Readonly<Cell> {
    const ports = ClientMovieManager.ins().getPortsBySceneId(this.sceneId) ?? [];
    const port = ports.find(({ id }) => this.marks.get(TYPE_PORT, id)?.covers(stageX, stageY));
    if (port) return port;
    const { x, y } = this.fromStage(stageX, stageY);
    return { x: this.getSx(x), y: this.getSy(y) };
  }
}
