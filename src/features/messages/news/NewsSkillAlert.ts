import { ConfigData } from '../../../core/ConfigData';
import { GConst } from '../../../core/GConst';
import { ResUrl } from '../../../core/ResUrl';
import { TimerManager } from '../../../core/TimerManager';
import { BaseView } from '../../../core/windows/BaseView';
import { Stage } from '../../../engine';
import { UI_NewSkillAlert } from '../../../gen/Main';
import { SkillModel } from '../../../model/skill/SkillModel';
import { GameMessage } from '../GameMessage';

const SHOWN_MS = 3000;
const FLY_MS = 600;
/** How far the window is below the middle of the screen, in pixels. */
const BELOW_MIDDLE = 30;
const NO_SKILL = -1;

const urlOf = (picture: string | number) => ResUrl.getUiImageUrl(picture, 'skill');

/** Announces a skill that the player has just learned. Afterwards, its icon flies to the skill bar. */
export class NewsSkillAlert extends BaseView<UI_NewSkillAlert> {
  /** Id of the announced skill, or `NO_SKILL`. */
  private skill = NO_SKILL;

  /** `onPlaced` is called when this window has got its position, so that other windows can make room. */
  constructor(private readonly onPlaced: () => void) {
    super(UI_NewSkillAlert);
    this.name = GConst.POPKEY;
  }

  /** Announces a skill. If another one is being announced, that one appears on the skill bar immediately. */
  upSkill(skill: number): void {
    if (this.skill > 0) GameMessage.ins().timeOutUp(this.skill, 0);
    this.skill = skill;
    if (this.isShowing && this.view) this.showSkill();
  }

  override InitUI(): void {
    this.view.onClick(this, this.finish);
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
    TimerManager.clear(this, this.finish);
    // Something else has closed the window. Add the skill to the skill bar now, because the icon can't fly there any
    // more.
    if (this.skill > 0) GameMessage.ins().timeOutUp(this.skill, 0);
    this.skill = NO_SKILL;
  }

  private showSkill(): void {
    const initSkill = ConfigData.ins().Skills[this.skill]?.initSkill ?? 0;
    this.view.m_skillImg.url = urlOf(initSkill);
    this.view.m_skillName.url = urlOf(`skillName_${initSkill}`);
    TimerManager.once(SHOWN_MS, this, this.finish);
  }

  /** Shows how the icon flies to the skill bar, and closes the window. Passive skills have no icon on the bar. */
  private finish(): void {
    const { skill } = this;
    const row = ConfigData.ins().Skills[skill];
    this.skill = NO_SKILL;
    if (row?.keyIndex) {
      const slot = row.generalAttack === 1 ? GConst.DEF_POS : SkillModel.ins().getPosByKey(skill);
      const { x, y } = this.view.m_skillImg.toStage(0, 0);
      GameMessage.ins().timeOutUp(skill, FLY_MS);
      GameMessage.ins().playOtherEff(urlOf(row.initSkill), x, y, slot, 0.5, 0.5);
    } else if (skill > 0) {
      GameMessage.ins().timeOutUp(skill, 0);
    }
    this.hideImmediately();
  }
}
