import { TimerManager } from '../../core/TimerManager';
import { Popup } from '../../core/windows/Popup';
import { Tween } from '../../engine';
import { type UI_JueSkillMc, UI_SkillAwakenAlert } from '../../gen/Skill';
import { SkillModel } from '../../model/skill/SkillModel';
import { TipManager } from '../../ui/tips/TipManager';
import { bindSkillWindows } from './SkillBinderEx';

/** Milliseconds before the first part appears. */
const START_MS = 100;
/** Opacity of the parts until they appear. */
const HIDDEN_ALPHA = 0.01;
/** Page of a pane that shows a skill in its awakened form. */
const AWAKENED = 1;

/** Shows how a skill changes into its awakened form. */
export class SkillAwakenAlert extends Popup<UI_SkillAwakenAlert> {
  private _cskillId = 0;
  private _endSkillId = 0;

  constructor() {
    super(UI_SkillAwakenAlert);
    bindSkillWindows();
  }

  override InitUI(): void {
    const { m_frame, m_sureBtn, m_nextMc } = this.view;
    this.setCloseButton(m_frame.getChild('closeButton'));
    m_sureBtn.onClick(this, this.hideImmediately);
    m_nextMc.m_c1.selectedIndex = AWAKENED;
  }

  /** Sets the skill to show: its id now, and the id of its awakened form. */
  setSkillA(current: number, end: number): void {
    this._cskillId = current;
    this._endSkillId = end;
    if (this.isShowing && this.view) this.onShown();
  }

  override onShown(): void {
    const { m_currMc, m_jian, m_nextMc } = this.view;
    this.fillPane(m_currMc, this._cskillId);
    this.fillPane(m_nextMc, this._endSkillId);
    for (const part of [m_currMc, m_jian, m_nextMc]) {
      Tween.kill(part);
      part.alpha = HIDDEN_ALPHA;
    }
    TimerManager.once(START_MS, this, this.fadeIn);
  }

  override onHide(): void {
    this._cskillId = 0;
    TimerManager.clearAll(this);
    for (const part of [this.view.m_currMc, this.view.m_jian, this.view.m_nextMc]) Tween.kill(part);
  }

  /** Fades in the old skill, then the arrow, then the awakened skill. */
  private fadeIn(): void {
    const { m_currMc, m_jian, m_nextMc } = this.view;
    Tween.to(m_currMc, { alpha: 1 }, 400);
    Tween.to(m_jian, { alpha: 1 }, 500, { delay: 400 });
    Tween.to(m_nextMc, { alpha: 1 }, 500, { delay: 900 });
  }

  private fillPane(pane: UI_JueSkillMc, id: number): void {
    const row = SkillModel.ins().records.getSkillNewById(id);
    if (!row) return;
    const level = id - row.initSkill + 1;
    pane.m_nameTxt.text = row.name;
    pane.m_levelTxt.text = `${level}级`;
    pane.m_skill.setSkillId(id);
    pane.m_skill.setClick(this, () => TipManager.ins().showSkillTip(id, level));
  }
}
