import { ConfigData } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { BossFightBinder, UI_strongTip, type UI_tujinButton } from '../../../gen/BossFight';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { GrowFor, waysToGrow } from './waysToGrow';

/** Tells which stage of the branded suit breaks a boss's shield, and the ways to it. */
export class BossShieldTipWin extends BaseView<UI_strongTip> {
  declare data: [stage: number];

  constructor() {
    super(UI_strongTip);
    BossFightBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    const { view } = this;
    const [needed = 0] = this.data ?? [];
    const stage = YaoShuangEquipModel.ins().getMinTaoLv();
    const next = firstBy(ConfigData.ins().Rimeglowsuit, { level: stage + 1 });
    view.m_ysIccon.url = next ? ResUrl.getUiImageUrl(next.skill, 'skill') : '';
    view.m_tarNum.text = Lang.get('brokenTips1', needed);
    view.m_curNum.text = Lang.get('brokenTips2', stage);
    const ways = waysToGrow(GrowFor.suit);
    view.m_upList.itemRenderer = (i, cell) => {
      const button = cell as UI_tujinButton;
      button.m_img.url = ways[i].icon;
      button.m_desc.text = ways[i].name;
      button.setClick(this, () => {
        this.hide();
        ways[i].open();
      });
    };
    view.m_upList.numItems = ways.length;
  }
}
