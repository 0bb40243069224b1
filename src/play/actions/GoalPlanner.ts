import { EnumPlayerAction, MoveType } from '../../core/enums';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { notices } from '../../core/notices';
import { Observer } from '../../core/Observer';
import { textLinks } from '../../core/textLinks';
import { ZelLang } from '../../core/texts/ZelLang';
import { ExeActionInfo } from '../../figures/avatar/ExeActionInfo';
import type { Cell } from '../../grid/AStar';
import { type MoveList, PathUtil } from '../../grid/PathUtil';
import { ZelAstar } from '../../grid/ZelAstar';
import { ZelMapUtil } from '../../grid/ZelMapUtil';
import { EscortModel } from '../../model/map/EscortModel';
import { journey } from '../../model/map/journey';
import { BaseSceneManager } from '../../world/BaseSceneManager';
import { ClientMovieManager } from '../../world/ClientMovieManager';
import { lead } from '../../world/lead';
import type { PlayerMyself } from '../../world/PlayerMyself';
import type { ClickMark } from './ClickMark';
import type { Runner } from './Runner';

/** Distance in cells from which the player talks to an NPC, if the NPC's table row names none. */
const TALK_REACH = 2;

const {
  EXECUTE_ACTION_ATTACK_ONCE,
  EXECUTE_ACTION_ATTACK_TRACE,
  EXECUTE_ACTION_TRANSIT,
  EXECUTE_ACTION_PICK,
  EXECUTE_ACTION_SET_PATHS,
  TEXTLINK_TRACE_SCENE,
  AUTO_FIND_PATH,
  MOUSE_CLICK_TARGET_MOVE,
  TEXTLINK_TRACE_AUTOFIGHT,
  TEXTLINK_MONSTER_AUTOFIGHT,
  KILL_MONSTER_ENTRYID,
  AUTO_RAND_KILL_MONSTER,
  TEXTLINK_TRACE_NPC,
  TEXTLINK_TRACE_BC,
  TEXTLINK_TRACE_COLLECT,
} = EnumPlayerAction;

/**
 * Actions that lead the player to a place. While he walks there, the screen says that he finds his way automatically.
 */
export const WAYS: readonly string[] = [
  EXECUTE_ACTION_PICK,
  EXECUTE_ACTION_TRANSIT,
  TEXTLINK_TRACE_AUTOFIGHT,
  TEXTLINK_TRACE_SCENE,
  TEXTLINK_TRACE_BC,
  TEXTLINK_MONSTER_AUTOFIGHT,
  KILL_MONSTER_ENTRYID,
  AUTO_FIND_PATH,
  EXECUTE_ACTION_SET_PATHS,
  TEXTLINK_TRACE_NPC,
  TEXTLINK_TRACE_COLLECT,
];

/** Actions that lead to a monster. It often stands on the very cell, so the player stops beside it. */
const HUNTS: readonly string[] = [TEXTLINK_TRACE_AUTOFIGHT, TEXTLINK_MONSTER_AUTOFIGHT, KILL_MONSTER_ENTRYID];

/** The part of `ActExecuter` that this class needs besides `Runner`. */
interface GoalRunner extends Runner {
  execute(record: ExeActionInfo): void;
  readonly mark: ClickMark;
  readonly attack: {
    /** Checks an attack, and casts a skill. Returns true if the way to an ordinary attack must still be planned. */
    prepare(goal: ExeActionInfo): boolean;
    /** Adds the next step toward the target. Returns false if nothing is left to do. */
    plan(goal: ExeActionInfo): boolean;
  };
  isAttackAction(): boolean;
}

/** Plans the way to the player's goal. If the goal is on another map, the way leads to the portal. */
export class GoalPlanner {
  private readonly pathFinder = new PathUtil((scene) => ClientMovieManager.ins().getSceneTransit(scene));

  constructor(private readonly executer: GoalRunner) {}

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  /** Plans the way to the present goal, and starts it. */
  plan(): void {
    if (this.redirectToPortal()) this.planGoal();
  }

  /**
   * Returns the way to a cell. It ends `distance` cells before it, or follows a cart's way points. Null if no way
   * exists.
   */
  findWay(
    distance: number,
    goal: Readonly<Cell>,
    type: MoveType,
    wayPoints?: readonly Cell[] | null,
  ): MoveList | null {
    const { me, pathFinder } = this;
    return wayPoints
      ? pathFinder.getAutoFindPaths(me.logicPos, goal, distance, type, me.canMove(), wayPoints)
      : pathFinder.autoFindPath(me.logicPos, goal, distance, type, me.canMove());
  }

  /**
   * Adds the steps to a cell. They end `distance` cells before it. With `shows` the small maps show the way. Returns
   * false if no way exists.
   */
  autoFindPaths(
    distance: number,
    goal: Readonly<Cell>,
    shows = true,
    wayPoints?: readonly Cell[] | null,
  ): boolean {
    const type = EscortModel.ins().followsCart ? MoveType.Walk : MoveType.Run;
    const way = this.findWay(distance, goal, type, wayPoints);
    if (!way) return false;
    if (shows)
      Observer.ins().notify(operationEvents.NAVIGATION_SHOW, [way.paths.map((cell) => ({ ...cell }))]);
    for (const [i, { x, y }] of way.paths.entries()) this.executer.agenda.addStep(x, y, way.types[i]);
    return true;
  }

  /**
   * If the goal is on another map, replaces it by the portal that leads there. Returns false if no walk is needed:
   * the player is taken there at once, or can't get there.
   */
  private redirectToPortal(): boolean {
    const { executer } = this;
    const { goal } = executer;
    if (goal.sceneId === GConst.curSceneId || goal.sceneId < 1) return true;
    const { jump } = goal;
    const port = this.findPortal(goal.sceneId);
    if (!port && !jump) {
      goal.reset();
      notices.tip(ZelLang.getLang('err_toscene'));
      return false;
    }
    const finalGoal = ExeActionInfo.getNewInfo().copy(goal);
    const nextMap = port ? (ClientMovieManager.ins().getPortInfo(port.id)?.toSceneid ?? 0) : goal.sceneId;
    journey.setGoal(nextMap, () => executer.execute(finalGoal));
    goal.reset();
    if (!port) {
      const hasLeft = journey.takeShortcut(() => textLinks.follow(jump));
      // No portal leads there. A player who stays here gives up the journey.
      if (!hasLeft) journey.cancel();
      return false;
    }
    goal.action = EXECUTE_ACTION_TRANSIT;
    goal.sceneId = GConst.curSceneId;
    goal.tx = port.x;
    goal.ty = port.y;
    goal.targetId = port.id;
    goal.jump = jump;
    return true;
  }

  /** Returns the portal to a map. Only on the way to an NPC, the portal may lead there across other maps. */
  private findPortal(map: number): { id: number; x: number; y: number } | null {
    const direct = ClientMovieManager.ins().getPortByToSceneId(map);
    if (direct) return direct;
    if (GConst.curAutoTraceNpcId <= 0) return null;
    return this.pathFinder.getTransitPoint(GConst.curSceneId, map);
  }

  /** Finds out how near the player must come to a goal on this map, and plans the way. */
  private planGoal(): void {
    const { executer } = this;
    const { goal } = executer;
    const { action } = goal;
    let distance = 0;
    if (action === TEXTLINK_TRACE_COLLECT) {
      // An object that is too far away to be shown has no figure yet. The player walks to the given cell then.
      const info = BaseSceneManager.assets.getCollectObj(goal.targetId)?.info;
      if (info) {
        goal.tx = info.x;
        goal.ty = info.y;
      }
      distance = 1;
    } else if (action === TEXTLINK_TRACE_NPC) {
      distance = ClientMovieManager.ins().getNpcInfo(goal.targetId)?.info.npcDis || TALK_REACH;
      // End the fight before the walk begins. Otherwise the pick-up that belongs to it would lead the player back to drops.
      lead.stop.run();
    } else if (HUNTS.includes(action) || this.isNpcOnGoal()) {
      distance = 1;
    } else if (executer.isAttackAction() && !executer.attack.prepare(goal)) {
      return;
    }
    if (WAYS.includes(action)) lead.walks.run(true, action);
    this.parseAction(distance);
  }

  /** Whether the player only walks to a cell on which an NPC stands. He stops beside it then. */
  private isNpcOnGoal(): boolean {
    const { action, tx, ty } = this.executer.goal;
    const isWalk = action === TEXTLINK_TRACE_SCENE || action === MOUSE_CLICK_TARGET_MOVE;
    return isWalk && ClientMovieManager.ins().hasNpcAt(tx, ty);
  }

  /** Plans the way to the goal, and starts it. The way ends `distance` cells before the goal. */
  private parseAction(distance: number): void {
    const { executer } = this;
    const { goal } = executer;
    const isClick = goal.action === MOUSE_CLICK_TARGET_MOVE;
    let cell: Readonly<Cell> = { x: goal.tx, y: goal.ty };
    // After a click on a house or a tree, the player walks up to it.
    if (isClick && distance === 0) cell = ZelAstar.getFree(this.me.logicPos, cell) ?? cell;
    // This hunt begins where the player stands.
    const isHuntHere = goal.action === AUTO_RAND_KILL_MONSTER;
    if (goal.action === EXECUTE_ACTION_ATTACK_ONCE || goal.action === EXECUTE_ACTION_ATTACK_TRACE) {
      if (!executer.attack.plan(goal)) return;
    } else if (!isHuntHere && ZelMapUtil.getDistance(this.me.logicPos, cell) > distance) {
      const wayPoints = goal.action === EXECUTE_ACTION_SET_PATHS ? goal.pathPoints : null;
      if (!this.autoFindPaths(distance, cell, !lead.isRunning, wayPoints)) {
        executer.clearQueueAndTarget();
        return;
      }
      if (isClick) executer.mark.show(cell);
    }
    executer.agenda.addGoal();
    executer.doAction();
  }
}
