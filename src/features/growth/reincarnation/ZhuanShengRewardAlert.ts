/*
 * Builds a popup from the player's current reincarnation level: a picture for the job, the level's
 * numeral, and one cell for each reward. `fill` gathers the data, and `showReward` decides for
 * each cell between skill and item, which settles its icon and the tip that a click opens.
 */
import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { Popup } from '../../../core/windows/Popup';
import { UI_ZhuanShengAlert, type UI_ZResultNode, ZhuanShengBinder } from '../../../gen/ZhuanSheng';
import { RoleModel } from '../../../model/role/RoleModel';
import { TurnModel, TurnRewardType, type TurnRewardVo } from '../../../model/role/TurnModel';
import { TipManager } from '../../../ui/tips/TipManager';

/** Celebrates a reincarnation, and shows the skills and equipment that the player can use from now on. */
export class ZhuanShengRewardAlert extends Popup<UI_ZhuanShengAlert> {
  constructor() {
    super(UI_ZhuanShengAlert);
    this.name = GConst.ALERT_KEY;
    ZhuanShengBinder.bindAll();
  }

  override InitUI(): void {
    this.view.m_sureBtn.onClick(this, this.hideImmediately);
  }

  protected override fill(): void {
    const turn = TurnModel.ins();
    // Takes `zslevel` without adding 1, because the level has already been reached when this
    // shows.
    const level = turn.getRealLv(RoleModel.ins().info.zslevel);
    const rewards = turn.getReardList(level) ?? [];
    const { m_bg, m_levelTxt, m_list } = this.view;
    m_bg.url = ResUrl.getUiImageUrl(`zs_${RoleModel.ins().info.job}`, 'zhuanshen');
    m_levelTxt.text = turn.numeral(level);
    // The renderer holds the `rewards` of this call, so it is replaced on each fill, before the
    // count is set.
    m_list.itemRenderer = (i, cell) => showReward(cell, rewards[i]);
    m_list.numItems = rewards.length;
  }
}

function showReward(cell: UI_ZResultNode, { type, value }: TurnRewardVo): void {
  const isSkill = type === TurnRewardType.Skill;
  cell.m_c1.selectedIndex = isSkill ? 0 : 1;
  // The picture of a skill goes by its `initSkill`, or by its own id if that is missing. With
  // value 12 and `initSkill` 10, picture 10 shows, while the click still opens the tip for 12.
  cell.m_loader.url = isSkill
    ? ResUrl.getUiImageUrl(`${ConfigData.ins().Skills[value]?.initSkill ?? value}`, 'skill')
    : ResUrl.getItemIconUrlByid(value, true);
  cell.setClick(cell, () => {
    if (isSkill) TipManager.ins().showSkillTip(value, 1);
    else TipManager.ins().showObtainAlert(value, false);
  });
}
