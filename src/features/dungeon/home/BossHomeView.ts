import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { BossHomeBinder, UI_BossHomeView } from '../../../gen/BossHome';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { BossHomeEvent } from './BossHomeEvent';
import { BossHomeModel } from './BossHomeModel';
import { BossHomeService } from './BossHomeService';

const [MET, UNMET] = ['#00FF00', '#FF2222'];

const tinted = (isMet: boolean, text: string): string => Lang.get('color_tip', isMet ? MET : UNMET, text);

/** Leads into the home of the bosses whoever has killed enough of them today. */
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

  /** Right of the middle, so that the townsperson stays in sight. */
  override onResize(): void {
    this.setXY(Math.round(Stage.width / 2), Math.round((Stage.height - this.height) / 2));
  }

  private fill(): void {
    const { killNum, totalNum, entryLevel } = BossHomeModel.ins();
    this.view.m_txtLevel.text = tinted(RoleModel.ins().info.zslevel >= entryLevel, `${entryLevel}转`);
    const kills = Lang.get('kill_num', `${Math.min(killNum, totalNum)}/${totalNum}`);
    this.view.m_txtCond.text = tinted(killNum >= totalNum, kills);
  }
}
