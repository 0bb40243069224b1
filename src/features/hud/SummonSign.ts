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

const SUMMON_TAB = 2;
const SUMMONED = 1;
const EFFECT = { x: 12, y: -30, scaleX: 0.25 };

/** What hatches first in the summon slots, and a bubble over the bag's button once it can be taken out. */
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

  follow(scope: Scope): void {
    scope.on(BagEvent.UPDATE_HUAN_SHENG_INFO, () => this.show());
    scope.on(CommonCopyEvent.COPY_TYPE_UPDATE, () => this.showReward());
    this.scope = scope;
    this.show();
  }

  private show(): void {
    const first = HuanModel.ins().getMainZhao();
    this.view.m_huanView.visible = first !== undefined;
    const look = ConfigData.ins().ItemCfg[first?.itemId ?? 0]?.displayId;
    if (look === undefined) this.effect.clear();
    else this.effect.loop(look);
    this.scope?.countdown(first?.tm ?? 0, this.showTime);
  }

  private readonly showTime = (left: number): void => {
    const { m_timeTxt } = this.view.m_huanView;
    m_timeTxt.text = left > 0 ? clockText(left) : '可唤醒';
    m_timeTxt.color = left > 0 ? ColorConst.UI_LIGHT : ColorConst.UI_YELLOW;
    this.showReward();
  };

  private showReward(): void {
    const isReady = HuanModel.ins().hasReward() && !CopyTypeModel.ins().isInCopy();
    if (!isReady) {
      this.bubble?.dispose();
      this.bubble = null;
      return;
    }
    this.bubble ??= UI_BagFullTips.createInstance() as BagFullTips;
    this.bubble.setIdx(SUMMONED);
    if (!this.bubble.parent) this.view.addChild(this.bubble);
  }
}
