/*
 * Compares the grade that the window was opened with to the player's own grade, and offers the
 * ways to grow as a list of buttons. The texts and the list are filled anew each time the window
 * is shown.
 */
import { ConfigData } from '../../../core/ConfigData';
import { firstBy } from '../../../core/lookups';
import { ResUrl } from '../../../core/ResUrl';
import { Lang } from '../../../core/texts/Lang';
import { BaseView } from '../../../core/windows/BaseView';
import { BossFightBinder, UI_strongTip, type UI_tujinButton } from '../../../gen/BossFight';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import type { Way } from '../../../ui/copies/copyResults';
import { GrowFor, waysToGrow } from './waysToGrow';

/**
 * Tells the player which grade of the branded suit (a set of equipment) breaks a boss's shield, and where he can
 * improve the suit. It is opened with that grade.
 */
export class BossShieldTipWin extends BaseView<UI_strongTip> {
  declare data: [neededGrade: number];

  constructor() {
    super(UI_strongTip);
    BossFightBinder.bindAll();
    this.modal = true;
    this.center(true);
  }

  override onShown(): void {
    const { view } = this;
    const [neededGrade = 0] = this.data ?? [];
    const grade = YaoShuangEquipModel.ins().getMinTaoLv();
    // The icon belongs to the grade after the player's: at grade 2, the row with level 3 is looked
    // up. If there is no such row, the icon stays empty.
    const nextGrade = firstBy(ConfigData.ins().Rimeglowsuit, { level: grade + 1 });
    view.m_ysIccon.url = nextGrade ? ResUrl.getUiImageUrl(nextGrade.skill, 'skill') : '';
    view.m_tarNum.text = Lang.get('brokenTips1', neededGrade);
    view.m_curNum.text = Lang.get('brokenTips2', grade);
    const ways = waysToGrow(GrowFor.suit);
    // The renderer reads ways by the cell's index, so numItems has to equal the length of the same
    // list.
    view.m_upList.itemRenderer = (i, cell) => this.showWay(ways[i], cell);
    view.m_upList.numItems = ways.length;
  }

  private showWay({ icon, name, open }: Way, button: UI_tujinButton): void {
    button.m_img.url = icon;
    button.m_desc.text = name;
    button.setClick(this, () => {
      // Closes this modal window first, so that it doesn't stay in front of what open shows.
      this.hide();
      open();
    });
  }
}
