import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { UI_NewSkillAlert } from '../../../gen/Main';
import { SkillModel } from '../../../model/skill/SkillModel';
import { GameMessage } from '../GameMessage';

const STAYS_MS = 3000;
const FLY_MS = 600;
const BELOW_MIDDLE = 30;
const NONE = -1;

const picture = (name: string | number) => ResUrl.getUiImageUrl(name, 'skill');

/** Shows a skill that has just been learned; then its icon flies to its slot. */
export class NewsSkillAlert extends BaseView<UI_NewSkillAlert> {
  private skill = NONE;

  /** `onPlaced`: the notice of a new function makes room. */
  constructor(private readonly onPlaced: () => void) {
    super(UI_NewSkillAlert);
    this.name = GConst.POPKEY;
  }

  upSkill(skill: number): void {
    if (this.skill > 0) GameMessage.ins().timeOutUp(this.skill, 0);
    this.skill = skill;
    if (this.isShowing && this.view) this.showSkill();
  }

  override InitUI(): void {
    this.view.onClick(this, this.onEnd);
  }

  override onShown(): void {
    this.showSkill();
    this.onResize();
  }

  override onResize(): void {
    this.onPlaced();
    const x = Math.floor((Stage.width - this.width) / 2);
    this.setXY(x, Stage.height / 2 - this.height / 2 + BELOW_MIDDLE);
  }

  override onHide(): void {
    TimerManager.clear(this, this.onEnd);
    // Closed by something else: the skill isn't held back for good.
    if (this.skill > 0) GameMessage.ins().timeOutUp(this.skill, 0);
    this.skill = NONE;
  }

  private showSkill(): void {
    const { initSkill = 0 } = ConfigData.ins().Skills[this.skill] ?? {};
    this.view.m_skillImg.url = picture(initSkill);
    this.view.m_skillName.url = picture(`skillName_${initSkill}`);
    TimerManager.once(STAYS_MS, this, this.onEnd);
  }

  private onEnd(): void {
    const { skill } = this;
    const row = ConfigData.ins().Skills[skill];
    this.skill = NONE;
    if (row?.keyIndex) {
      const target = row.generalAttack === 1 ? GConst.DEF_POS : SkillModel.ins().getPosByKey(skill);
      const { x, y } = this.view.m_skillImg.toStage(0, 0);
      GameMessage.ins().timeOutUp(skill, FLY_MS);
      GameMessage.ins().playOtherEff(picture(row.initSkill), x, y, target, 0.5, 0.5);
    } else if (skill > 0) {
      GameMessage.ins().timeOutUp(skill, 0);
    }
    this.hideImmediately();
  }
}
