import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { Direction } from '../core/kinds';
import { Logger } from '../core/Logger';
import type { Cell } from './AStar';
import { ZelAstar } from './ZelAstar';
import { ZelMapUtil } from './ZelMapUtil';

/** Cells to step to in order, and how each step is made. */
export interface MoveList {
  paths: Cell[];
  types: MoveType[];
}

/** What the planner knows of a portal: where it stands and where it leads. */
interface PortInfo extends Cell {
  id: number;
  toSceneid: number;
  toPortid: number;
}

/** A portal to walk to. */
interface TransitPoint extends Cell {
  id: number;
  scene: number;
}

/** A portal on a way through several scenes. */
class Sign {
  readonly id: number;
  readonly nextId: number;
  readonly nextScene: number;
  readonly pos: Cell;
  readonly data: TransitPoint;

  constructor(
    readonly scene: number,
    port: PortInfo,
    /** The portal taken before it. */
    readonly p: Sign | null,
  ) {
    this.id = port.id;
    this.nextId = port.toPortid;
    this.nextScene = port.toSceneid;
    this.pos = { x: port.x, y: port.y };
    this.data = { id: port.id, scene, ...this.pos };
  }
}

/** Where the usual escort sets out. */
const ESCORT_START: Cell = { x: 52, y: 161 };
const FAR_FROM_ESCORT = 9999;

/** Plans the own player's ways. */
export class PathUtil {
  constructor(private readonly portsOf: (scene: number) => readonly PortInfo[] | undefined) {}

  /** The way to a free cell at a distance from the goal, on the side that faces the player. */
  autoFindPath(
    from: Readonly<Cell>,
    goal: Readonly<Cell>,
    distance: number,
    moveType: MoveType,
    mayMove: boolean,
  ): MoveList | null {
    if (!mayMove) return null;
    const isThere = from.x === goal.x && from.y === goal.y;
    const side = isThere ? Direction.bottom : ZelMapUtil.getDirByPoint(goal, from);
    const way = ZelAstar.getPath(from, ZelMapUtil.getAround(goal, distance, side));
    return way?.length ? this.convertPath([{ x: from.x, y: from.y }, ...way], moveType) : null;
  }

  /** The steps of a way that begins with the start: running takes two cells at once where three lie in line. */
  convertPath(cells: readonly Cell[], moveType: MoveType): MoveList {
    const list: MoveList = { paths: [], types: [] };
    for (let i = 0; i + 1 < cells.length; i++) {
      const runs = moveType === MoveType.Run && ZelMapUtil.is3PInLine(cells[i], cells[i + 1], cells[i + 2]);
      if (runs) i++;
      list.paths.push(cells[i + 1]);
      list.types.push(moveType);
    }
    return list;
  }

  /** The first portal to take on the way to another scene. */
  getTransitPoint(fromScene: number, toScene: number): TransitPoint | null {
    if (!this.portsOf(fromScene) || !this.portsOf(toScene)) {
      Logger.info('没有起点或终点信息');
      return null;
    }
    const visited = new Set<number>();
    const queue: Sign[] = [];
    let scene = fromScene;
    let current: Sign | null = null;
    while (scene !== toScene) {
      const ports = this.portsOf(scene);
      if (!ports?.length) return null;
      for (const port of ports) {
        const leadsBack = current && (port.id === current.nextId || port.toSceneid === current.scene);
        if (!leadsBack && !visited.has(port.id)) queue.push(new Sign(scene, port, current));
      }
      do {
        current = queue.shift() ?? null;
        if (!current) return null;
        visited.add(current.id);
      } while (current.nextScene === fromScene);
      scene = current.nextScene;
    }
    while (current?.p) current = current.p;
    return current?.data ?? null;
  }

  /** Along the escort's way points, joined where its usual route comes nearest to the player. */
  getAutoFindPaths(
    from: Readonly<Cell>,
    _goal: unknown,
    _distance: number,
    moveType: MoveType,
    mayMove: boolean,
    wayPoints: readonly Cell[],
  ): MoveList | null {
    if (!mayMove) return null;
    let route = this.route(from, wayPoints);
    const join = this.nearest(this.route(ESCORT_START, wayPoints));
    const at = join ? route.findLastIndex(({ x, y }) => x === join.x && y === join.y) : -1;
    if (join && at >= 0) {
      route = route.slice(at);
      const way = ZelAstar.getPath(from, join);
      if (way) route = [...way, ...route.slice(1)];
    }
    return route.length > 0 ? this.convertPath([{ x: from.x, y: from.y }, ...route], moveType) : null;
  }

  /** The cell of the usual escort route that is nearest to the player. */
  getAutoYaBiaoStartPos(
    _from: unknown,
    _goal: unknown,
    mayMove: boolean,
    wayPoints: readonly Cell[],
  ): Cell | null {
    return mayMove ? this.nearest(this.route(ESCORT_START, wayPoints)) : null;
  }

  private route(from: Readonly<Cell>, wayPoints: readonly Cell[]): Cell[] {
    return wayPoints.flatMap((point, i) => ZelAstar.getPath(i === 0 ? from : wayPoints[i - 1], point) ?? []);
  }

  private nearest(route: readonly Cell[]): Cell | null {
    let least = FAR_FROM_ESCORT;
    let found: Cell | null = null;
    for (const cell of route) {
      const distance = (cell.x - GConst.curSceneX) ** 2 + (cell.y - GConst.curSceneY) ** 2;
      if (distance > least) continue;
      least = distance;
      found = cell;
    }
    return found;
  }
}
