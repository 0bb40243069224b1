import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { firstBy } from '../../../core/lookups';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { BaseView } from '../../../core/windows/BaseView';
import { KillDemonBinder, UI_AmbassadorView } from '../../../gen/KillDemon';
import { journey } from '../../../model/map/journey';
import { M2666Server } from '../../../net/M2666Server';
import { SceneService } from '../../../world/SceneService';

/** Where those gather who go against the demons. */
export const GATHERING = 872;
const ENTRY = { x: 20, y: 36 };
/** Tells the server that the player has read of it. */
const OPENED = { type: 27, sub: 1 };
/** Openings that ask for a turn, not for a level. */
const BY_TURN = 15;

/** Tells of the war against the demons, and leads to where players gather for it. */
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
    M2666Server.ins().ask(OPENED.type, OPENED.sub, GConst.WINDOW_MODULE_AMBASSADOR);
    const rule = ViewOpenManager.ins().getOpenData(GConst.WINDOW_MODULE_AMBASSADOR);
    view.m_txtEntryLevel.text = rule ? `${rule.needValue[0]}${rule.openType === BY_TURN ? '转' : '级'}` : '';
    const team = rule && firstBy(ConfigData.ins().TeamCfg, { needValue: rule.key });
    view.m_txtPlayerNum.text = `${team?.maxLimit ?? 1}人（单人 / 组队）`;
  }

  private enter(): void {
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_AMBASSADOR, 0, -1, true);
    if (!ConfigData.ins().WorldMapInfo[GATHERING] || !isOpen) return;
    journey.leave(() => {
      SceneService.ins().goOtherMap(GATHERING, ENTRY.x, ENTRY.y);
      this.hide();
    });
  }
}
