import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { BossHomeBinder, UI_BossHomeView } from '../../../gen/BossHome';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';
import { BossHomeService } from './BossHomeService';

/** Colour of a condition that the player meets. */
const MET = '#00FF00';
/** Colour of a condition that the player doesn't meet. */
const UNMET = '#FF2222';

const conditionText = (isMet: boolean, text: string): string =>
  Lang.get('color_tip', isMet ? MET : UNMET, text);

/** Shows the conditions for entering the boss home, and lets the player enter. */
export class BossHomeView extends BaseView<UI_BossHomeView> {
  constructor() {
    super(UI_BossHomeView);
    BossHomeBinder.bindAll();
    this.modal = true;
  }

  override InitUI(): void {
    this.view.m_btnEntry.onClick(this, () => BossHomeService.ins().enter());
  }

  override onShown(): void {
    this.onResize();
    this.scope.on(BossHomeEvent.GET_BOSSHOME_DATA, this.fill);
    this.scope.on(MyDetailService.MYDETAIL_INFO_UPDATE, this.fill);
    BossHomeService.ins().reqEntry();
    this.fill();
  }

  /** Places the window to the right of the middle, so that it doesn't cover the NPC who opens it. */
  override onResize(): void {
    this.setXY(Math.round(Stage.width / 2), Math.round((Stage.height - this.height) / 2));
  }

  private fill(): void {
    const { killNum, totalNum, entryLevel } = BossHomeModel.ins();
    const hasLevel = RoleModel.ins().info.zslevel >= entryLevel;
    const kills = Lang.get('kill_num', `${Math.min(killNum, totalNum)}/${totalNum}`);
    this.view.m_txtLevel.text = conditionText(hasLevel, `${entryLevel}转`);
    this.view.m_txtCond.text = conditionText(killNum >= totalNum, kills);
  }
}
