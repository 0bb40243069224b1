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

/** Goals that lead somewhere, by a way that is shown as an automatic one. */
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

/** Goals where somebody waits, mostly on that very cell: the player has arrived when he stands beside it. */
const HUNTS: readonly string[] = [TEXTLINK_TRACE_AUTOFIGHT, TEXTLINK_MONSTER_AUTOFIGHT, KILL_MONSTER_ENTRYID];

interface GoalRunner extends Runner {
  execute(record: ExeActionInfo): void;
  readonly mark: ClickMark;
  readonly attack: {
    /** Whether an attack may become the goal. */
    admit(goal: ExeActionInfo): boolean;
    /** Queues what leads to the strike; false when nothing is left to queue. */
    plan(goal: ExeActionInfo): boolean;
  };
  isAttackAction(): boolean;
}

/** Finds out what leads to the player's goal: a portal when it is on another scene, else the steps there. */
export class GoalPlanner {
  private readonly pathFinder = new PathUtil((scene) => ClientMovieManager.ins().getSceneTransit(scene));

  constructor(private readonly executer: GoalRunner) {}

  private get me(): PlayerMyself {
    return BaseSceneManager.myPlayer;
  }

  /** Begins what the executer is after. */
  plan(): void {
    if (this.leadToScene()) this.planGoal();
  }

  /** The way to within a distance of a cell, or along given points. */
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

  /** Plans a way and queues its steps. */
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

  /** A goal on another scene begins with the portal that leads there. */
  private leadToScene(): boolean {
    const { executer } = this;
    const { goal } = executer;
    if (goal.sceneId === GConst.curSceneId || goal.sceneId < 1) return true;
    const { jump } = goal;
    const port =
      ClientMovieManager.ins().getPortByToSceneId(goal.sceneId) ??
      (GConst.curAutoTraceNpcId > 0
        ? this.pathFinder.getTransitPoint(GConst.curSceneId, goal.sceneId)
        : null);
    if (!port && !jump) {
      goal.reset();
      notices.tip(ZelLang.getLang('err_toscene'));
      return false;
    }
    const there = ExeActionInfo.getNewInfo().copy(goal);
    const next = port ? (ClientMovieManager.ins().getPortInfo(port.id)?.toSceneid ?? 0) : goal.sceneId;
    journey.setGoal(next, () => executer.execute(there));
    goal.reset();
    if (!port) {
      const hasLeft = journey.takeShortcut(() => textLinks.follow(jump));
      // He can't walk there, so a player who stays here gives up the journey.
      if (!hasLeft) journey.cancel();
      return false;
    }
    Object.assign(goal, {
      action: EXECUTE_ACTION_TRANSIT,
      sceneId: GConst.curSceneId,
      tx: port.x,
      ty: port.y,
      targetId: port.id,
      jump,
    });
    return true;
  }

  private planGoal(): void {
    const { executer } = this;
    const { goal } = executer;
    const { action } = goal;
    let distance = 0;
    if (action === TEXTLINK_TRACE_COLLECT) {
      const thing = BaseSceneManager.assets.getCollectObj(goal.targetId);
      if (goal.skillId === 0 && !thing) {
        goal.reset();
        return;
      }
      if (thing?.info) Object.assign(goal, { tx: thing.info.x, ty: thing.info.y });
      distance = 1;
    } else if (action === TEXTLINK_TRACE_NPC) {
      distance = ClientMovieManager.ins().getNpcInfo(goal.targetId)?.info.npcDis || TALK_REACH;
      lead.stop.run();
    } else if (HUNTS.includes(action) || this.isNpcThere()) {
      distance = 1;
    } else if (executer.isAttackAction() && !executer.attack.admit(goal)) {
      return;
    }
    if (WAYS.includes(action)) lead.walks.run(true, action);
    this.parseAction(distance);
  }

  /** Whoever only wants to be on a cell leaves it to the townsperson who has it. */
  private isNpcThere(): boolean {
    const { action, tx, ty } = this.executer.goal;
    const isWalk = action === TEXTLINK_TRACE_SCENE || action === MOUSE_CLICK_TARGET_MOVE;
    return isWalk && ClientMovieManager.ins().hasNpcAt(tx, ty);
  }

  private parseAction(distance: number): void {
    const { executer } = this;
    const { goal } = executer;
    const there = { x: goal.tx, y: goal.ty };
    // A click on a house or a tree leads up to it.
    const isClick = goal.action === MOUSE_CLICK_TARGET_MOVE;
    const cell = (isClick && distance === 0 && ZelAstar.getFree(this.me.logicPos, there)) || there;
    const isHunt = goal.action === AUTO_RAND_KILL_MONSTER;
    if (goal.action === EXECUTE_ACTION_ATTACK_ONCE || goal.action === EXECUTE_ACTION_ATTACK_TRACE) {
      if (!executer.attack.plan(goal)) return;
    } else if (!isHunt && ZelMapUtil.getDistance(this.me.logicPos, cell) > distance) {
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
