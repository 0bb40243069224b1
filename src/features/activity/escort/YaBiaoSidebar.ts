import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { AnimaType } from '../../../core/kinds';
import { textLinks } from '../../../core/textLinks';
import { clockText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import type { Monster } from '../../../figures/avatar/Monster';
import { UI_YaBiaoSidebar } from '../../../gen/Main';
import type { Cell } from '../../../grid/AStar';
import { ZelAstar } from '../../../grid/ZelAstar';
import { ZelMapUtil } from '../../../grid/ZelMapUtil';
import { BiaoCheEvents, EscortModel } from '../../../model/map/EscortModel';
import { ActMyseflManager } from '../../../play/actions/ActMyseflManager';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { SceneObjEvent } from '../../../world/events';
import { lead } from '../../../world/lead';
import { EscortService } from './EscortService';
import { getSceneBiaocheInfo } from './getSceneBiaocheInfo';

const DIRECTIONS = [0, 1, 2, 3, 4, 5, 6, 7];
/** Time between two requests for the cart's position. */
const POSITION_MS = 1000;
/** The player starts to follow the cart after this time. */
const START_MS = 500;
/** Monsters that are at most this many cells away from the cart count as robbers: they attack it from beside it. */
const ROBBER_CELLS = 3;
/** Time between two updates of the cart's health. */
const HEALTH_MS = 4000;

/** Whether a monster is alive and belongs to no player. Carts and beasts belong to players. */
const isEnemy = (monster: Monster): boolean => !monster.isDead() && !monster.info?.ownerId;

/** The free cell beside the cart to which the player has the shortest way; `undefined` if he is beside it already. */
function findCellBeside(cart: Cell): Cell | undefined {
  const ownCell = BaseSceneManager.myPlayer.logicPos;
  if (ZelMapUtil.getDistance(cart, ownCell) <= 1) return undefined;
  const distanceTo = ({ x, y }: Cell) => Math.hypot(x - ownCell.x, y - ownCell.y);
  const [nearest] = DIRECTIONS.map((direction) => ZelMapUtil.getPos(cart, direction, 1))
    .filter((cell) => !ZelAstar.isBlock(cell))
    .sort((a, b) => distanceTo(a) - distanceTo(b));
  return nearest;
}

/**
 * The panel beside the map during an escort: the cart's destination, health and remaining time, and buttons to follow the
 * cart and to give it up.
 */
export class YaBiaoSidebar extends Panel(UI_YaBiaoSidebar) {
  private readonly model = EscortModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_autoBtn.onClick(this, this.startFollowing);
    this.m_quitBtn.onClick(this, this.giveUp);
  }

  override onShown(): void {
    this.m_bar.value = 0;
    this.m_bar.m_title.text = '';
    this.scope.on(BiaoCheEvents.UPDATE_YABIAO_INFO, this.fill);
    this.scope.on(BiaoCheEvents.UPDATE_BIAOCHE_POS, this.walkToCart);
    this.scope.on(operationEvents.MOUSE_DOWN_ALL, this.stopFollowing);
    this.scope.on(MyselfEvent.ONHOOK_CHANGE, this.onAutomaticFight);
    this.scope.on(SceneObjEvent.DEAD_MONSTER, this.onDeath);
    this.scope.loop(POSITION_MS, this.askForPosition);
    this.scope.loop(HEALTH_MS, this.showHealth);
    this.scope.once(START_MS, this.begin);
    this.askForPosition();
    this.fill();
  }

  override onHide(): void {
    this.stopFollowing();
  }

  private giveUp(): void {
    askToLeave('放弃运镖将无法获得运镖奖励，确定放弃运镖吗', () => EscortService.ins().giveUp());
  }

  /** An automatic fight has begun or ended. The player can't follow the cart and fight at the same time. */
  private onAutomaticFight(): void {
    if (lead.isRunning) this.stopFollowing();
  }

  /** A monster has died. If the automatic fight has beaten all robbers, the player follows the cart again. */
  private onDeath(): void {
    if (lead.isRunning && !this.isInDanger()) this.startFollowing();
  }

  /** Whether a living monster is near the cart. Robbers are ordinary monsters. */
  private isInDanger(): boolean {
    const cart = this.model.biaoChePosInfo;
    if (cart?.map !== GConst.curSceneId) return false;
    return BaseSceneManager.assets
      .getObjsByType(AnimaType.Monster)
      .some(
        (unit) => isEnemy(unit as Monster) && ZelMapUtil.getDistance(unit.logicPos, cart) <= ROBBER_CELLS,
      );
  }

  private fill(): void {
    const { stateFlag, npcId, biaoEndTime } = this.model;
    const map = ConfigData.ins().CreatureNpc[npcId]?.map ?? 0;
    this.m_typename.text = ConfigData.ins().Escort[stateFlag]?.name ?? '';
    this.m_destination.text = ConfigData.ins().WorldMapInfo[map]?.areaName ?? '';
    this.scope.countdown(biaoEndTime, this.showTime);
  }

  private showTime(secondsLeft: number): void {
    this.m_timeLb.text = clockText(secondsLeft);
  }

  private askForPosition(): void {
    EscortService.ins().sendBiaochePos();
  }

  private begin(): void {
    this.showHealth();
    this.startFollowing();
  }

  /** Shows the cart's health. While the cart is out of sight, its last known health stays. */
  private showHealth(): void {
    const cart = getSceneBiaocheInfo();
    if (!cart) return;
    const { hp, maxhp } = cart;
    this.m_bar.max = maxhp;
    this.m_bar.value = hp;
    this.m_bar.m_title.text = `${hp}/${maxhp}`;
  }

  /** Lets the player follow the cart. Ends an automatic fight first. */
  private startFollowing(): void {
    if (lead.type !== null) lead.stop.run();
    this.model.autoFollowBiaoChe = true;
    this.walkToCart();
  }

  private stopFollowing(): void {
    this.model.autoFollowBiaoChe = false;
  }

  /** Walks to the cart, also on another map, if the player follows it and isn't beside it already. */
  private walkToCart(): void {
    const { autoFollowBiaoChe, biaoChePosInfo } = this.model;
    if (!autoFollowBiaoChe || !biaoChePosInfo?.map) return;
    const { map, ...cart } = biaoChePosInfo;
    const goal = map === GConst.curSceneId ? findCellBeside(cart) : cart;
    if (!goal) return;
    const link = [EnumPlayerAction.TEXTLINK_TRACE_SCENE, map, goal.x, goal.y].join();
    ActMyseflManager.ins().automatically(() => textLinks.follow(link));
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_YaBiaoSidebar.URL]: YaBiaoSidebar;
  }
}
