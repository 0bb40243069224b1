import { SkillGroupEnum } from '../../core/enums';
import { TransferJobEvent } from '../../core/events/TransferJobEvent';
import { TimerManager } from '../../core/TimerManager';
import { Panel } from '../../core/windows/Panel';
import type { PointerInfo } from '../../engine';
import { UI_FightView } from '../../gen/AssistWindow';
import { RoleModel } from '../../model/role/RoleModel';
import { AssistSettingManager } from '../../model/settings/AssistSettingManager';
import { SettingModel } from '../../model/settings/SettingModel';
import { SettingVO } from '../../model/settings/SettingVO';
import { SkillModel } from '../../model/skill/SkillModel';
import { NewSkillManager } from '../../play/skill/NewSkillManager';
import { Button, type TextInput } from '../../toolkit';
import { clicked, isSwitch, saveSettings, showSettings } from './controls';

const { TaoistCallTherion, TaoistCallTiger, HeroMyBuddyMercy, HeroOneSmile } = SkillGroupEnum;
const SAVE_MS = 200;
/** Of the two summons one is called at a time. */
const SUMMONS: readonly number[] = [TaoistCallTherion, TaoistCallTiger];
const SKILL_BOX = 'chkSkill';
const SKILL_GROUP = 'txtSkill';

/** How the player fights by itself: where, with which skills, and what saves it. */
export class AssistFightPanel extends Panel(UI_FightView) {
  private get skillBoxes(): Button[] {
    return this.content.children.filter(
      (child): child is Button => child instanceof Button && child.name.includes(SKILL_BOX),
    );
  }

  override onShown(): void {
    this.showJob();
    this.scope.on(TransferJobEvent.TRANSFERJOB_SUCCESS, this.showJob);
  }

  override onHide(): void {
    this.m_FightSubPanel.visible = false;
  }

  protected override onConstruct(): void {
    this.onClick(this, this.onAnyClick);
    const { m_combox: combox } = this;
    combox.items = new SettingVO().healSkill;
    combox.values = [HeroMyBuddyMercy, HeroOneSmile];
    combox.listen('change', this, this.onHealSkill);
    this.limit(this.m_textGoHome, 100);
    this.limit(this.m_textRandomPos, 100);
    this.limit(this.m_textAutoHealSkill, 100);
    this.limit(this.m_textAutoBuyGoHome, 9999);
  }

  /** Keeps a number between 1 and the most. A field that is being typed into may be empty. */
  private limit(field: TextInput, most: number): void {
    const correct = () => {
      const value = Number.parseInt(field.text, 10) || 0;
      const fitting = Math.min(Math.max(value, 1), most);
      if (`${fitting}` !== field.text) field.text = `${fitting}`;
      this.saveSoon();
    };
    field.listen('input', this, () => {
      if (field.text !== '') correct();
    });
    field.listen('blur', this, correct);
  }

  private showJob(): void {
    this.m_c1.selectedIndex = RoleModel.ins().info.job - 1;
    showSettings(this);
    for (const box of this.skillBoxes) {
      const group = this.groupOf(box);
      const row = SkillModel.ins().records.getSkillNewById(group);
      box.visible = row !== undefined;
      box.title = row?.name ?? '';
      box.selected = isUsed(group);
    }
  }

  /** The layout says which skill a box is for. */
  private groupOf({ name }: Button): number {
    return Number(this.child(name.replace(SKILL_BOX, SKILL_GROUP)).text) || 0;
  }

  private onAnyClick(info: PointerInfo): void {
    const { m_help, m_FightSubPanel } = this;
    m_FightSubPanel.visible =
      clicked(info, this, (part) => part === m_help || part === m_FightSubPanel) !== null;
    if (clicked(info, this, isSwitch)) this.saveSoon();
    const box = this.skillBoxes.find((one) => clicked(info, this, (part) => part === one));
    if (box) this.saveSkill(box);
  }

  private saveSkill(box: Button): void {
    const group = this.groupOf(box);
    const { autoSKills } = SettingModel.ins().data;
    if (SUMMONS.includes(group)) {
      const learned =
        box.selected && SUMMONS.find((one) => SkillModel.ins().learned.getSkillIdByGroup(one) > 0);
      for (const one of SUMMONS) autoSKills[one] = one === learned ? 1 : 0;
    } else autoSKills[group] = box.selected ? 1 : 0;
    // The plain attack stays on.
    box.selected = isUsed(group);
    AssistSettingManager.ins().savaCookie();
  }

  private onHealSkill(): void {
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

/** Whether automatic fights use a group. */
function isUsed(group: number): boolean {
  const manager = NewSkillManager.ins();
  if (manager.jobMGR.getSingleSkills().includes(group)) return true;
  return SUMMONS.includes(group) ? SUMMONS.some(isWanted) : isWanted(group);
}

const isWanted = (group: number): boolean => NewSkillManager.ins().skillIsSetingUse(group);
