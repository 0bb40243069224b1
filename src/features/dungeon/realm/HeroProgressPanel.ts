/*
 * Draws a small progress display on the main window, and a click on it opens the window of the
 * realm. It keeps no progress of its own: three events lead to `updatePanel`, which reads
 * everything anew from the shared `MiJingTowerModel`. The registrations made during construction
 * are given up again in `dispose`.
 */
import { CopyType } from '../../../core/enums';
import { CommonCopyEvent } from '../../../core/events/CommonCopyEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { UI_HeroProgress } from '../../../gen/Main';
import { itemOf } from '../../../model/item/SItem';
import { CopyTypeModel } from '../../../model/map/CopyTypeModel';
import { MiJingTowerModel } from './MiJingTowerModel';

/** The picture behind the icon of the reward. */
const FRAME = 'ui://Common1/item_007';

/** Shows on the main window the player's progress in the secret realm toward the next milestone and its reward. */
export class HeroProgressPanel extends UI_HeroProgress {
  protected override onConstruct(): void {
    super.onConstruct();
    const reward = this.m_stageReward;
    reward.isShowClickTips = false;
    reward.setBg(FRAME);
    this.onClick(this, () => ViewOpenManager.ins().openWindow(GConst.WINDOW_HUANSHEN_MIJING));
    for (const event of [
      HeroCopyEvent.UPDATE_FACE_INFO,
      GameEvent.CHANGE_MAP,
      CommonCopyEvent.COPY_TYPE_UPDATE,
    ])
      Observer.ins().register(event, this, this.updatePanel);
    // The progress may have arrived before the panel was made, so the first drawing can't wait for
    // an event.
    this.updatePanel();
  }

  override dispose(): void {
    Observer.ins().offAllCaller(this);
    super.dispose();
  }

  updatePanel(): void {
    const model = MiJingTowerModel.ins();
    const isInOtherPlace =
      GConst.curSceneId === GConst.HERO_COPY_BOSS || CopyTypeModel.ins().isInSpecifyCopy(CopyType.Treasury);
    this.visible = model.curLayers !== null && !isInOtherPlace;
    // While the panel is hidden, its texts and bar keep their old values; the next event that
    // shows it redraws them.
    if (!this.visible) return;
    const [from, to] = model.getProNum();
    const length = to - from;
    // When the player has cleared all floors, `length` can be 0. The bar is full then.
    this.m_heroCopyPro.max = length || 1;
    // If floor 5 is next and the milestones are 3 and 6, the bar shows 5 - 1 - 3 = 1 of 3.
    this.m_heroCopyPro.value = length ? model.onCurlayers - 1 - from : 1;
    const floor = model.isAllPass ? model.lastIndex : model.clearedFloor;
    this.m_heroCopyText.text = `幻神秘境第${floor}/${to}层`;
    const [reward] = model.getOtherShowLayers(to)?.stageReward ?? [];
    // Only the first reward of the milestone is shown. If there is none, the item drawn before
    // stays.
    if (reward) this.m_stageReward.setData(itemOf(...reward));
    this.m_tips.visible = model.isRed();
  }
}

declare module '../../../toolkit/Extensions' {
  interface Extensions {
    [UI_HeroProgress.URL]: HeroProgressPanel;
  }
}
