import { TimerManager } from '../../core/TimerManager';
import { Popup } from '../../core/windows/Popup';
import { Tween } from '../../engine';
import { type UI_JueSkillMc, UI_SkillAwakenAlert } from '../../gen/Skill';
import { SkillModel } from '../../model/skill/SkillModel';
import { TipManager } from '../../ui/tips/TipManager';
import { bindSkillWindows } from './SkillBinderEx';
import type { SkillSetSlot } from './SkillSetSlot';

const START_MS = 100;
const FAINT = 0.01;

/** Shows a skill turning into its awakened form. */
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
    m_nextMc.m_c1.selectedIndex = 1;
  }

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
      part.alpha = FAINT;
    }
    TimerManager.once(START_MS, this, this.unfold);
  }

  override onHide(): void {
    this._cskillId = 0;
    TimerManager.clearAll(this);
    for (const part of [this.view.m_currMc, this.view.m_jian, this.view.m_nextMc]) Tween.kill(part);
  }

  private unfold(): void {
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
    (pane.m_skill as SkillSetSlot).setSkillId(id);
    pane.m_skill.setClick(this, () => TipManager.ins().showSkillTip(id, level));
  }
}
