import { MoveType } from '../core/enums';
import { GConst } from '../core/GConst';
import { Direction } from '../core/kinds';
import { Logger } from '../core/Logger';
import type { Cell } from './AStar';
import { ZelAstar } from './ZelAstar';
import { ZelMapUtil } from './ZelMapUtil';

/** The steps of a way: the cells in order, and whether the player walks or runs to each one. */
export interface MoveList {
  paths: Cell[];
  types: MoveType[];
}

/** A portal: its cell, and the map and portal to which it leads. */
interface PortInfo extends Cell {
  id: number;
  toSceneid: number;
  toPortid: number;
}

/** The portal that the player has to take next. */
interface TransitPoint extends Cell {
  id: number;
  scene: number;
}

/** A portal on a way through several maps. */
class Sign {
  readonly id: number;
  readonly nextId: number;
  readonly nextScene: number;
  readonly pos: Cell;
  readonly data: TransitPoint;

  constructor(
    readonly scene: number,
    port: PortInfo,
    /** The portal that was taken before this one; null for the first. */
    readonly previous: Sign | null,
  ) {
    this.id = port.id;
    this.nextId = port.toPortid;
    this.nextScene = port.toSceneid;
    this.pos = { x: port.x, y: port.y };
    this.data = { id: port.id, scene, ...this.pos };
  }
}

/** The cell at which carts start their usual route. */
const ESCORT_START: Cell = { x: 52, y: 161 };
/** Cells of the route whose squared distance from the player is larger than this are ignored. */
const FAR_FROM_ESCORT = 9999;

/** Plans the ways of the own player, on one map and across several. */
export class PathUtil {
  constructor(private readonly portsOf: (scene: number) => readonly PortInfo[] | undefined) {}

  /**
   * Returns the way to a free cell that is `distance` cells away from the goal, on the side that faces the player.
   * Returns null if no way exists, or if the player can't move (`mayMove`).
   */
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

  /**
   * Returns the steps of a way. `cells` begins with the player's own cell. Where three cells lie in a line, a running
   * player takes two cells in one step.
   */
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

  /** Returns the first portal on the shortest way to another map, or null if no portals lead there. */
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
    while (current?.previous) current = current.previous;
    return current?.data ?? null;
  }

  /**
   * Returns the way along a cart's route. The player joins the route at the cell where the usual route is nearest to
   * him.
   */
  getAutoFindPaths(
    from: Readonly<Cell>,
    _goal: unknown,
    _distance: number,
    moveType: MoveType,
    mayMove: boolean,
    wayPoints: readonly Cell[],
  ): MoveList | null {
    if (!mayMove) return null;
    let route = this.findRoute(from, wayPoints);
    const join = this.findNearest(this.findRoute(ESCORT_START, wayPoints));
    const joinIndex = join ? route.findLastIndex(({ x, y }) => x === join.x && y === join.y) : -1;
    if (join && joinIndex >= 0) {
      route = route.slice(joinIndex);
      const wayToRoute = ZelAstar.getPath(from, join);
      if (wayToRoute) route = [...wayToRoute, ...route.slice(1)];
    }
    return route.length > 0 ? this.convertPath([{ x: from.x, y: from.y }, ...route], moveType) : null;
  }

  /** Returns the cell of the usual cart route that is nearest to the player. */
  getAutoYaBiaoStartPos(
    _from: unknown,
    _goal: unknown,
    mayMove: boolean,
    wayPoints: readonly Cell[],
  ): Cell | null {
    return mayMove ? this.findNearest(this.findRoute(ESCORT_START, wayPoints)) : null;
  }

  /** Returns the cells of a way that passes all way points in order. */
  private findRoute(from: Readonly<Cell>, wayPoints: readonly Cell[]): Cell[] {
    return wayPoints.flatMap((point, i) => ZelAstar.getPath(i === 0 ? from : wayPoints[i - 1], point) ?? []);
  }

  /** Returns the cell that is nearest to the player. Of equally near cells the last one. */
  private findNearest(route: readonly Cell[]): Cell | null {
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
