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

/** The page of the dragon soul, in the window of turns and among its rules. */
const DRAGON_TAB = 2;
const BURST = 7031;
/** What fell during a burst shows so long after its effect. */
const AFTER_BURST_MS = 500;
const OWN_STAGES: readonly number[] = [GConst.SCENE_TOWER, GConst.PERSON_COPY_BOSS];

/** How near the next burst of the dragon soul is, the super bursts that wait, and the burst itself. */
export class DragonSigns {
  private readonly burst: UiEffect;

  constructor(private readonly view: UI_MainView) {
    this.burst = new UiEffect(view);
    view.m_dragonMc.onClick(this, () =>
      ViewOpenManager.ins().openWindow(GConst.WINDOW_ZHUANSHENG, { tab: DRAGON_TAB }, true, null, DRAGON_TAB),
    );
    view.m_baoBtn.onClick(this, () => featurePopups.open('DragonAlert', (alert) => alert.upData()));
  }

  follow(scope: Scope): void {
    const show = () => this.show();
    for (const event of [GameEvent.CHANGE_MAP, GameEvent.PLAYER_TURN_LEVEL_UP]) scope.on(event, show);
    scope.on(operationEvents.PLAYER_LEVEL_UP, show);
    scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, show);
    scope.on(DragonSoulEvent.DRAGON_SOUL_INFO, () => this.showState());
    scope.on(DragonSoulEvent.GET_SUPERBAO_UPDATE_TIPS, (gain) => this.tellGain(gain));
    scope.on(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT, () => this.playBurst());
    this.showState();
  }

  private show(): void {
    const { m_dragonMc: sign } = this.view;
    const { curSceneId } = GConst;
    sign.visible =
      ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_ZHUANSHENG, DRAGON_TAB) &&
      !OWN_STAGES.includes(curSceneId) &&
      !WorldBossModel.ins().isWorldBossMap();
    if (sign.visible) sign.m_isRed.selectedIndex = DragonSoulModel.ins().hasRed() ? 1 : 0;
  }

  private showState(): void {
    const { m_dragonMc: sign, m_baoBtn } = this.view;
    const { threshold, dragonBaoValue, baoNum, SuperbaoNum = 0 } = DragonSoulModel.ins();
    if (threshold !== undefined) {
      sign.m_baoBar.max = threshold;
      sign.m_baoBar.value = dragonBaoValue;
      sign.m_c1.selectedIndex = baoNum === 0 ? 1 : 0;
      sign.m_msgTxt.text = `${dragonBaoValue}/${threshold}`;
    }
    this.show();
    m_baoBtn.visible = SuperbaoNum > 0;
    m_baoBtn.m_msgTxt.text = `${SuperbaoNum}次`;
  }

  private tellGain(gain: number): void {
    if (!registries.windows.get(GConst.WINDOW_GET_ALERT_TIPS)) return;
    const show = () => {
      WindowManager.ins().openWindowEx(GConst.WINDOW_GET_ALERT_TIPS, gain);
      return WindowManager.ins().getShown(GConst.WINDOW_GET_ALERT_TIPS);
    };
    whenCalm({ owner: this, view: UI_DragonGetAlert, show, besideFights: true });
  }

  private playBurst(): void {
    const { width, height } = this.view;
    // The end of the burst before mustn't show what falls during this one.
    TimerManager.clear(this, this.endBurst);
    this.burst.play(BURST, { x: width / 2, y: height / 2 }, () =>
      TimerManager.once(AFTER_BURST_MS, this, this.endBurst),
    );
  }

  private endBurst(): void {
    Observer.ins().notify(GameEvent.DABAO_EFFECT_OVER);
  }
}
