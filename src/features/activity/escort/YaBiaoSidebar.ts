import { askToLeave } from '../../../core/askToLeave';
import { ConfigData } from '../../../core/ConfigData';
import { EnumPlayerAction } from '../../../core/enums';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { textLinks } from '../../../core/textLinks';
import { clockText } from '../../../core/texts/times';
import { Panel } from '../../../core/windows/Panel';
import { UI_YaBiaoSidebar } from '../../../gen/Main';
import type { Cell } from '../../../grid/AStar';
import { ZelAstar } from '../../../grid/ZelAstar';
import { ZelMapUtil } from '../../../grid/ZelMapUtil';
import { BiaoCheEvents, EscortModel } from '../../../model/map/EscortModel';
import { BaseSceneManager } from '../../../world/BaseSceneManager';
import { lead } from '../../../world/lead';
import { EscortService } from './EscortService';
import { getSceneBiaocheInfo } from './getSceneBiaocheInfo';

const DIRECTIONS = [0, 1, 2, 3, 4, 5, 6, 7];
const [POSITION_MS, BEGIN_MS, HEALTH_MS] = [1000, 500, 4000];

/** The free cell next to the cart that is nearest to the player; none when he is there. */
function besideCart(cart: Cell): Cell | undefined {
  const own = BaseSceneManager.myPlayer.logicPos;
  if (ZelMapUtil.getDistance(cart, own) <= 1) return undefined;
  const far = ({ x, y }: Cell) => Math.hypot(x - own.x, y - own.y);
  return DIRECTIONS.map((direction) => ZelMapUtil.getPos(cart, direction, 1))
    .filter((cell) => !ZelAstar.isBlock(cell))
    .sort((one, other) => far(one) - far(other))[0];
}

/** Beside the map while a cart is on its way: where it goes, how it is, and whether the player keeps to it. */
export class YaBiaoSidebar extends Panel(UI_YaBiaoSidebar) {
  private readonly model = EscortModel.ins();

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_autoBtn.onClick(this, this.keepToCart);
    this.m_quitBtn.onClick(this, () =>
      askToLeave('放弃运镖将无法获得运镖奖励，确定放弃运镖吗', () => EscortService.ins().giveUp()),
    );
  }

  override onShown(): void {
    this.m_bar.value = 0;
    this.m_bar.m_title.text = '';
    this.scope.on(BiaoCheEvents.UPDATE_YABIAO_INFO, this.fill);
    this.scope.on(BiaoCheEvents.UPDATE_BIAOCHE_POS, this.follow);
    this.scope.on(operationEvents.MOUSE_DOWN_ALL, this.letGo);
    // Who wants to fight by himself stays behind; both at once would lead him to and fro.
    this.scope.on(MyselfEvent.ONHOOK_CHANGE, () => {
      if (lead.isRunning) this.letGo();
    });
    this.scope.loop(POSITION_MS, this.askWhere);
    this.scope.loop(HEALTH_MS, this.showHealth);
    this.scope.once(BEGIN_MS, this.begin);
    this.askWhere();
    this.fill();
  }

  override onHide(): void {
    this.letGo();
  }

  private fill(): void {
    const { stateFlag, npcId, biaoEndTime } = this.model;
    const { map = 0 } = ConfigData.ins().CreatureNpc[npcId] ?? {};
    this.m_typename.text = ConfigData.ins().Escort[stateFlag]?.name ?? '';
    this.m_destination.text = ConfigData.ins().WorldMapInfo[map]?.areaName ?? '';
    this.scope.countdown(biaoEndTime, this.showTime);
  }

  private showTime(left: number): void {
    this.m_timeLb.text = clockText(left);
  }

  private askWhere(): void {
    EscortService.ins().sendBiaochePos();
  }

  private begin(): void {
    this.showHealth();
    this.keepToCart();
  }

  /** Out of sight the cart is as it was last seen. */
  private showHealth(): void {
    const cart = getSceneBiaocheInfo();
    if (!cart) return;
    const { hp, maxhp } = cart;
    this.m_bar.max = maxhp;
    this.m_bar.value = hp;
    this.m_bar.m_title.text = `${hp}/${maxhp}`;
  }

  private keepToCart(): void {
    if (lead.type !== null) lead.stop.run();
    this.model.autoFollowBiaoChe = true;
    this.follow();
  }

  private letGo(): void {
    this.model.autoFollowBiaoChe = false;
  }

  private follow(): void {
    const { autoFollowBiaoChe, biaoChePosInfo } = this.model;
    if (!autoFollowBiaoChe || !biaoChePosInfo?.map) return;
    const { map, ...cart } = biaoChePosInfo;
    const place = map === GConst.curSceneId ? besideCart(cart) : cart;
    if (place) textLinks.follow([EnumPlayerAction.TEXTLINK_TRACE_SCENE, map, place.x, place.y].join());
  }
}
