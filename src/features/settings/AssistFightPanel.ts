import { SkillGroupEnum } from '../../core/enums';
import { TransferJobEvent } from '../../core/events/TransferJobEvent';
import { notices } from '../../core/notices';
import { TimerManager } from '../../core/TimerManager';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { UI_FightView } from '../../gen/AssistWindow';
import { MergeJobEvent } from '../../model/role/MergeJobEvent';
import { mergeRow } from '../../model/role/merging';
import { RoleModel } from '../../model/role/RoleModel';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import { SettingVO } from '../../model/settings/SettingVO';
import { SkillModel } from '../../model/skill/SkillModel';
import { NewSkillManager } from '../../play/skill/NewSkillManager';
import { Button, type TextInput } from '../../toolkit';
import { findClicked, isSettingButton, saveSettings, showSettings } from './controls';

const { TaoistCallTherion, TaoistCallTiger, HeroMyBuddyMercy, HeroOneSmile } = SkillGroupEnum;
/** Delay between a change and its saving. Several changes are saved together. */
const SAVE_MS = 200;
/** Groups of the two skills that summon a beast. They share one box, because only one beast can be summoned. */
const SUMMONS: readonly number[] = [TaoistCallTherion, TaoistCallTiger];
/** Names of the boxes for skills in the layout, without their numbers. */
const SKILL_BOX = 'chkSkill';
/** Names of the hidden texts with the groups of these skills, without their numbers. */
const SKILL_GROUP = 'txtSkill';
/** Name of the hidden text with the group of the skill that the player has got with his second job. */
const SECOND_JOB_GROUP = 'txtSkill11';
/** `subType` of passive skills. */
const PASSIVE = 0;

/** The page with the settings for automatic fights: where the player fights, with which skills, and what protects him. */
export class AssistFightPanel extends Panel(UI_FightView) {
  /** The boxes for the player's skills. */
  private get skillBoxes(): Button[] {
    return this.content.children.filter(
      (child): child is Button => child instanceof Button && child.name.includes(SKILL_BOX),
    );
  }

  override onShown(): void {
    this.showJob();
    this.scope.on(TransferJobEvent.TRANSFERJOB_SUCCESS, this.showJob);
    this.scope.on(MergeJobEvent.MergeJobUpdate, this.showJob);
  }

  override onHide(): void {
    this.m_FightSubPanel.visible = false;
  }

  protected override onConstruct(): void {
    this.onClick(this, this.onAnyClick);
    const healSkills = this.m_combox;
    healSkills.items = new SettingVO().healSkill;
    healSkills.values = [HeroMyBuddyMercy, HeroOneSmile];
    healSkills.listen('change', this, this.saveHealSkill);
    this.limitNumber(this.m_textGoHome, 100);
    this.limitNumber(this.m_textRandomPos, 100);
    this.limitNumber(this.m_textAutoHealSkill, 100);
    this.limitNumber(this.m_textAutoBuyGoHome, 9999);
  }

  /** Keeps the number in a field between 1 and `max`. The field may be empty while the player is typing. */
  private limitNumber(field: TextInput, max: number): void {
    const correct = () => {
      const typed = Number.parseInt(field.text, 10) || 0;
      const allowed = `${Math.min(Math.max(typed, 1), max)}`;
      if (allowed !== field.text) field.text = allowed;
      this.saveSoon();
    };
    field.listen('input', this, () => {
      if (field.text !== '') correct();
    });
    field.listen('blur', this, correct);
  }

  /** Shows the settings for the player's job. */
  private showJob(): void {
    const { job, job_blend: second } = RoleModel.ins().info;
    this.m_c1.selectedIndex = job - 1;
    this.child(SECOND_JOB_GROUP).text = `${mergeRow(second)?.mergeSkill ?? 0}`;
    showSettings(this);
    const { learned, records } = SkillModel.ins();
    for (const box of this.skillBoxes) {
      const group = this.groupOf(box);
      const row = learned.getSkillByGroup(group)?.cfgInfo ?? records.getSkillNewById(group);
      // Passive skills always work, so there is nothing to choose.
      box.visible = row !== undefined && row.subType !== PASSIVE;
      box.title = row?.name ?? '';
      box.selected = isUsed(group);
    }
  }

  /** The group of skills that a box stands for. The layout has a hidden text with its number. */
  private groupOf({ name }: Button): number {
    return Number(this.child(name.replace(SKILL_BOX, SKILL_GROUP)).text) || 0;
  }

  /** A click on the help button opens the help. It stays open until the player clicks beside it. */
  private onAnyClick(info: PointerInfo): void {
    const { m_help, m_FightSubPanel: help } = this;
    help.visible = findClicked(info, this, (part) => part === m_help || part === help) !== null;
    if (findClicked(info, this, isSettingButton)) this.saveSoon();
    const skillBox = this.skillBoxes.find((box) => findClicked(info, this, (part) => part === box));
    if (skillBox) this.saveSkill(skillBox);
  }

  private saveSkill(box: Button): void {
    const group = this.groupOf(box);
    const isTicked = box.selected;
    const { autoSKills } = SettingModel.ins().data;
    if (SUMMONS.includes(group)) {
      const summon = box.selected ? findLearnedSummon() : undefined;
      for (const each of SUMMONS) autoSKills[each] = each === summon ? 1 : 0;
    } else autoSKills[group] = box.selected ? 1 : 0;
    // The plain attack can't be switched off, and a summoning skill that isn't learned can't be switched on.
    box.selected = isUsed(group);
    if (box.selected !== isTicked) notices.tip(isTicked ? '尚未学会召唤技能' : '普通攻击不能关闭');
    AssistSettingManager.ins().savaCookie();
  }

  private saveHealSkill(): void {
    AssistSettingManager.ins().setSettingValue('autoHealSkillId', Number(this.m_combox.value));
    this.saveSoon();
  }

  private saveSoon(): void {
    TimerManager.once(SAVE_MS, this, this.save);
  }

  private save(): void {
    saveSettings(this);
  }
}

declare module '../../toolkit/Extensions' {
  interface Extensions {
    [UI_FightView.URL]: AssistFightPanel;
  }
}

/** The first skill of the player that summons a beast; `undefined` if he hasn't learned any. */
const findLearnedSummon = () =>
  SUMMONS.find((group) => SkillModel.ins().learned.getSkillIdByGroup(group) > 0);

/** Whether automatic fights use a group of skills. */
function isUsed(group: number): boolean {
  const skills = NewSkillManager.ins();
  const isAlwaysUsed = skills.jobMGR.getSingleSkills().includes(group);
  if (isAlwaysUsed) return true;
  const groups = SUMMONS.includes(group) ? SUMMONS : [group];
  return groups.some((each) => skills.skillIsSetingUse(each));
}
