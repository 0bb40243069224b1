/*
 * Shows one skill's icon, attack range, text and price, and sends the request that unlocks it. The
 * window's data is the pair of skill and soul that `SoulPanel.openSkill` passes. `fill` draws from
 * the table row and from `SoulModel`, and runs again whenever `SoulService` reports a change.
 * `unlock` checks the conditions itself, one after another, and sends nothing if one of them
 * fails.
 */
import { ColorConst } from '../../../core/ColorConst';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { GConst } from '../../../core/GConst';
import { notices } from '../../../core/notices';
import { ResUrl } from '../../../core/ResUrl';
import { HtmlText } from '../../../core/texts/HtmlText';
import { Lang } from '../../../core/texts/Lang';
import { Popup } from '../../../core/windows/Popup';
import { GrowBinder, UI_SoulSkillView } from '../../../gen/Grow';
import { itemOf } from '../../../model/item/SItem';
import { canPay, showNeed } from '../../../ui/costs';
import { SoulModel } from './SoulModel';
import { SoulService } from './SoulService';

/** The pop-up in which the player reads about a soul's skill and unlocks it. */
export class SoulSkillAlert extends Popup<UI_SoulSkillView, readonly [skill: number, soul: number]> {
  constructor() {
    super(UI_SoulSkillView);
    GrowBinder.bindAll();
  }

  override InitUI(): void {
    this.setCloseButton(this.view.m_frame.getChild('closeButton'));
    this.view.m_actBtn.onClick(this, this.unlock);
  }

  override onShown(): void {
    const { LEVEL_UPDATE, DATA_REFRESH, ACT_SKILL } = ZhanHunEvent;
    for (const event of [LEVEL_UPDATE, DATA_REFRESH, ACT_SKILL]) this.scope.on(event, this.fill);
  }

  override onReopened(): void {
    this.fill();
  }

  protected override fill(): void {
    const { view } = this;
    const [skill] = this.data;
    const row = SoulModel.ins().getSkillCfgById(skill);
    // This is set before the check for a row, so the page for locked or unlocked is right even for
    // a skill without a row.
    view.m_c1.selectedIndex = SoulModel.ins().getSkillIsAct(skill) ? 1 : 0;
    if (!row) return;
    view.m_skill.m_iconImg.url = ResUrl.getUiImageUrl(`${row.pic}`, 'skill');
    const attack = HtmlText.createColor(`${row.minAttack}-${row.maxAttack}`, ColorConst.UI_GREEN);
    view.m_attTxt.text = `攻击：${attack}`;
    view.m_descLab.text = row.text;
    showNeed(view.m_tcost, row.cost, { needOnly: true });
    view.m_cost.setData(itemOf(row.cost[0], row.cost[1]));
  }

  /** Unlocks the skill if the soul is unlocked, the server's day has come, and the player can pay. */
  private unlock(): void {
    const [skill, soul] = this.data;
    const model = SoulModel.ins();
    // The soul's name comes from its row for level 1, because a locked soul has no row for its
    // current level 0.
    if (model.getLvById(soul) <= 0) {
      const first = model.getConfig(soul, 1);
      if (first) notices.tip(Lang.get('shenbing_tips', first.soulName));
      return;
    }
    const row = model.getSkillCfgById(skill);
    if (!row || model.getSkillIsAct(skill)) return;
    // The opening day itself counts: with `openDay` 9, day 8 is refused and day 9 passes.
    if (GConst.MY_LOGIN_INFO.openToday < row.openDay) {
      notices.tip('未解锁');
      return;
    }
    if (!canPay([row.cost])) return;
    SoulService.ins().raiseSkill(skill);
    // The pop-up closes without waiting for the answer; a success reaches the page behind it as
    // `ACT_SKILL`.
    this.hide();
  }
}
