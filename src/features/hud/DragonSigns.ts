import { DragonSoulEvent } from '../../core/events/DragonSoulEvent';
import { GameEvent } from '../../core/events/GameEvent';
import { operationEvents } from '../../core/events/operationEvents';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { ViewOpenManager } from '../../core/opening/ViewOpenManager';
import { registries } from '../../core/registries';
import type { Scope } from '../../core/Scope';
import { TimerManager } from '../../core/TimerManager';
import { featurePopups } from '../../core/windows/featurePopups';
import { WindowManager } from '../../core/windows/WindowManager';
import type { UI_MainView } from '../../gen/Main';
import { UI_DragonGetAlert } from '../../gen/PrivilegeCard';
import { WorldBossModel } from '../../model/boss/WorldBossModel';
import { MyDetailService } from '../../model/role/MyDetailService';
import { UiEffect } from '../../ui/exhibits/UiEffect';
import { whenCalm } from '../../ui/whenCalm';
import { DragonSoulModel } from '../growth/dragon/DragonSoulModel';

/** Tab of the reincarnation window that shows the dragon soul. */
const DRAGON_TAB = 2;
/** Id of the animation for a burst, in which monsters' drops appear all together. */
const BURST = 7031;
/** Milliseconds between the end of the animation and the appearance of the drops. */
const DROPS_DELAY_MS = 500;
/** On these maps, the dragon soul isn't shown. */
const HIDDEN_ON: readonly number[] = [GConst.SCENE_TOWER, GConst.PERSON_COPY_BOSS];

/**
 * Shows the dragon soul in the main window: its energy, the remaining super bursts, and an animation for each burst.
 * A burst makes special drops appear.
 */
export class DragonSigns {
  private readonly burst: UiEffect;

  constructor(private readonly view: UI_MainView) {
    this.burst = new UiEffect(view);
    view.m_dragonMc.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG, { tab: DRAGON_TAB }, true, null, DRAGON_TAB),
    );
    view.m_baoBtn.onClick(this, () => featurePopups.open('DragonAlert', (alert) => alert.upData()));
  }

  start(scope: Scope): void {
    const updateButton = () => this.updateButton();
    for (const event of [GameEvent.CHANGE_MAP, GameEvent.PLAYER_TURN_LEVEL_UP]) scope.on(event, updateButton);
    scope.on(operationEvents.PLAYER_LEVEL_UP, updateButton);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, updateButton);
    scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, () => this.update());
    scope.on(DragonSoulEvent.GET_SUPERBAO_UPDATE_TIPS, (gain) => this.showGain(gain));
    scope.on(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT, () => this.playBurst());
    this.update();
  }

  /** Updates the button of the dragon soul: whether it is visible, and whether it has a red dot. */
  private updateButton(): void {
    const button = this.view.m_dragonMc;
    button.visible =
      ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_ZHUANSHENG, DRAGON_TAB) &&
      !HIDDEN_ON.includes(GConst.curSceneId) &&
      !WorldBossModel.ins().isWorldBossMap();
    if (button.visible) button.m_isRed.selectedIndex = DragonSoulModel.ins().hasRed() ? 1 : 0;
  }

  private update(): void {
    const { m_dragonMc: button, m_baoBtn } = this.view;
    const { threshold, dragonBaoValue, baoNum, SuperbaoNum = 0 } = DragonSoulModel.ins();
    if (threshold !== undefined) {
      button.m_baoBar.max = threshold;
      button.m_baoBar.value = dragonBaoValue;
      button.m_c1.selectedIndex = baoNum === 0 ? 1 : 0;
      button.m_msgTxt.text = `${dragonBaoValue}/${threshold}`;
    }
    this.updateButton();
    m_baoBtn.visible = SuperbaoNum > 0;
    m_baoBtn.m_msgTxt.text = `${SuperbaoNum}次`;
  }

  /** Shows a text when the player has got more super bursts (drops of especially valuable items). */
  private showGain(gain: number): void {
    if (!registries.windows.get(GConst.WINDOW_GET_ALERT_TIPS)) return;
    const show = () => {
      WindowManager.ins().openWindowEx(GConst.WINDOW_GET_ALERT_TIPS, gain);
      return WindowManager.ins().getShown(GConst.WINDOW_GET_ALERT_TIPS);
    };
    whenCalm({ owner: this, view: UI_DragonGetAlert, show, besideFights: true });
  }

  private playBurst(): void {
    const { width, height } = this.view;
    // Stop the timer of the last burst. It would show the drops of this burst too early.
    TimerManager.clear(this, this.showDrops);
    this.burst.play(BURST, { x: width / 2, y: height / 2 }, () =>
      TimerManager.once(DROPS_DELAY_MS, this, this.showDrops),
    );
  }

  private showDrops(): void {
    Observer.ins().notify(GameEvent.DABAO_EFFECT_OVER);
  }
}
