import { ColorConst } from '../../core/ColorConst';
import { ConfigData } from '../../core/ConfigData';
import { CommonCopyEvent } from '../../core/events/CommonCopyEvent';
import { GConst } from '../../core/GConst';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import type { Scope } from '../../core/Scope';
import { clockText } from '../../core/texts/times';
import { UI_BagFullTips, type UI_MainView } from '../../gen/Main';
import { BagEvent } from '../../model/item/events';
import { CopyTypeModel } from '../../model/map/CopyTypeModel';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import type { BagFullTips } from '../bag/dialogs/BagFullTips';
import { HuanModel } from '../companion/summon/HuanModel';

/** Tab of the bag with the summon slots, in which the player lets items hatch. */
const SUMMON_TAB = 2;
/** Page of the speech bubble's layout that says that an item has hatched. */
const READY_PAGE = 1;
/** Position and size of the animation of the item. */
const EFFECT = { x: 12, y: -30, scaleX: 0.25 };

/**
 * Shows when the next item will hatch in the summon slots (a tab of the bag). When it has hatched, a speech bubble
 * appears above the bag's button.
 */
export class SummonSign {
  private scope: Scope | null = null;
  private readonly effect: UiEffect;
  private bubble: BagFullTips | null = null;

  constructor(private readonly view: UI_MainView) {
    this.effect = new UiEffect(view.m_huanView.m_model, EFFECT);
    view.m_huanView.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_MODULE_BAG, { tab: SUMMON_TAB }),
    );
  }

  start(scope: Scope): void {
    scope.on(BagEvent.UPDATE_HUAN_SHENG_INFO, () => this.show());
    scope.on(CommonCopyEvent.COPY_TYPE_UPDATE, () => this.showBubble());
    this.scope = scope;
    this.show();
  }

  private show(): void {
    const nextSlot = HuanModel.ins().getMainZhao();
    this.view.m_huanView.visible = nextSlot !== undefined;
    const look = ConfigData.ins().ItemCfg[nextSlot?.itemId ?? 0]?.displayId;
    if (look === undefined) this.effect.clear();
    else this.effect.loop(look);
    this.scope?.countdown(nextSlot?.tm ?? 0, this.showTime);
  }

  private readonly showTime = (left: number): void => {
    const { m_timeTxt } = this.view.m_huanView;
    m_timeTxt.text = left > 0 ? clockText(left) : '可唤醒';
    m_timeTxt.color = left > 0 ? ColorConst.UI_LIGHT : ColorConst.UI_YELLOW;
    this.showBubble();
  };

  /** Shows the speech bubble if an item has hatched. In dungeons, it is always hidden. */
  private showBubble(): void {
    const isReady = HuanModel.ins().hasReward() && !CopyTypeModel.ins().isInCopy();
    if (!isReady) {
      this.bubble?.dispose();
      this.bubble = null;
      return;
    }
    this.bubble ??= UI_BagFullTips.createInstance() as BagFullTips;
    this.bubble.setIdx(READY_PAGE);
    if (!this.bubble.parent) this.view.addChild(this.bubble);
  }
}
