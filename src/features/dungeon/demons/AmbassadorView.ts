import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { KillDemonBinder, UI_AmbassadorView } from '../../../gen/KillDemon';
import { journey } from '../../../model/map/journey';
import { M2666Server } from '../../../net/M2666Server';
import { SceneService } from '../../../world/SceneService';

/** The map where players meet before a demon hunt. */
export const MEETING_MAP = 872;
/** The cell on which players arrive on the meeting map. */
const ENTRY = { x: 20, y: 36 };
/** The request that tells the server which window the player has opened. */
const WINDOW_OPENED = { type: 27, sub: 1 };
/** Value of `openType` for windows that need a reincarnation level. Others need a level. */
const BY_REINCARNATION = 15;

/** Describes the demon hunt, and takes the player to the map where its players meet. */
export class AmbassadorView extends BaseView<UI_AmbassadorView> {
  constructor() {
    super(UI_AmbassadorView);
    KillDemonBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override InitUI(): void {
    this.view.m_btnEntry.onClick(this, this.enter);
  }

  override onShown(): void {
    const { view } = this;
    M2666Server.ins().ask(WINDOW_OPENED.type, WINDOW_OPENED.sub, GConst.WINDOW_MODULE_AMBASSADOR);
    const rule = ViewOpenManager.ins().getOpenData(GConst.WINDOW_MODULE_AMBASSADOR);
    const unit = rule?.openType === BY_REINCARNATION ? '转' : '级';
    view.m_txtEntryLevel.text = rule ? `${rule.needValue[0]}${unit}` : '';
    const team = rule && firstBy(ConfigData.ins().TeamCfg, { needValue: rule.key });
    view.m_txtPlayerNum.text = `${team?.maxLimit ?? 1}人（单人 / 组队）`;
  }

  private enter(): void {
    // This also tells the player why he may not enter yet.
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_AMBASSADOR, 0, -1, true);
    if (!ConfigData.ins().WorldMapInfo[MEETING_MAP] || !isOpen) return;
    journey.leave(() => {
      SceneService.ins().goOtherMap(MEETING_MAP, ENTRY.x, ENTRY.y);
      this.hide();
    });
  }
}
