import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { Popup } from '../../../../core/windows/Popup';
import type { PointerInfo } from '../../../../engine';
import { type UI_ApplyItem, UI_ApplyList } from '../../../../gen/Guild';
import { jobNames } from '../../../../model/role/jobs';
import type { TextInput } from '../../../../toolkit';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { GuildApplicant } from '../records';
import { levelText, vipName } from './memberTexts';

const ONLINE_COLOUR = '#d6ccb4';
const OFFLINE_COLOUR = '#7a7673';
/** Numbers that the server expects as the answer to an application. */
const ACCEPT = 0;
const REFUSE = 1;
const MAX_LEVEL = 999;
const MAX_POWER = 0xffffffff;

/** The whole number that the player has typed into a field; 0 if there is none. */
const numberIn = ({ text }: TextInput) => Math.max(Math.trunc(Number(text)) || 0, 0);

/** The players who want to join the guild, and the settings for players who may join without asking. */
export class FactionApplicantList extends Popup<UI_ApplyList> {
  constructor() {
    super(UI_ApplyList);
  }

  override InitUI(): void {
    const { view } = this;
    view.m_list.renderOwner = this;
    view.m_list.itemRenderer = this.showRow;
    view.m_refuseBtn.onClick(this, () => this.answerAll(REFUSE));
    view.m_passBtn.onClick(this, () => this.answerAll(ACCEPT));
    view.m_autoCheck.onClick(this, this.save);
    this.prepareField(view.m_levelInput, MAX_LEVEL);
    this.prepareField(view.m_fightInput, MAX_POWER);
  }

  /** Lets the player type only numbers up to `max` into a field, and saves the number when he leaves the field. */
  private prepareField(field: TextInput, max: number): void {
    field.listen('input', this, () => {
      const text = `${Math.min(numberIn(field), max)}`;
      if (field.text !== text) field.text = text;
    });
    field.listen('blur', this, this.saveLater);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(FactionEvent.GET_FACTIONSHENG, this.showApplicants);
    scope.on(FactionEvent.GET_FACTIONINFO, this.showSettings);
    scope.on(FactionEvent.FACTION_MYPOST_CHANGE, this.showSettings);
    GuildServer.ins().askForApplicants();
  }

  protected override fill(): void {
    this.showSettings();
    this.showApplicants();
  }

  private showApplicants(): void {
    const { length } = GuildModel.ins().factionShengQingData;
    this.view.m_list.numItems = length;
    this.view.m_none.visible = length === 0;
    for (const button of [this.view.m_refuseBtn, this.view.m_passBtn]) button.enabled = length > 0;
  }

  private showRow(index: number, row: UI_ApplyItem): void {
    const applicant = GuildModel.ins().factionShengQingData[index];
    if (!applicant) return;
    row.m_txtName.text = vipName(applicant.name, applicant.vip_level);
    row.m_txtLevel.text = levelText(applicant);
    row.m_txtJob.text = jobNames[applicant.job] ?? '';
    const color = applicant.states === 0 ? ONLINE_COLOUR : OFFLINE_COLOUR;
    for (const text of [row.m_txtName, row.m_txtLevel, row.m_txtJob]) text.color = color;
    row.m_passBtn.setClick(this, (click) => this.answerOne(applicant, ACCEPT, click));
    row.m_refuseBtn.setClick(this, (click) => this.answerOne(applicant, REFUSE, click));
    row.setClick(this, () => this.openMenu(applicant));
  }

  private answerOne({ id }: GuildApplicant, answer: number, click: PointerInfo): void {
    // Stop the click here. Otherwise it would open the menu of the row, too.
    click.stop();
    if (id !== GConst.MYID) GuildServer.ins().answerApplicants(answer, [id]);
  }

  private openMenu(applicant: GuildApplicant): void {
    if (applicant.id !== GConst.MYID)
      GuildModel.ins().onOpenMemberOptAlert(OptSourceType.ApplyList, applicant);
  }

  private answerAll(answer: number): void {
    const ids = GuildModel.ins().factionShengQingData.map(({ id }) => id);
    if (ids.length > 0) GuildServer.ins().answerApplicants(answer, ids);
  }

  private get isTyping(): boolean {
    return this.view.m_levelInput.focused || this.view.m_fightInput.focused;
  }

  private showSettings(): void {
    const { view } = this;
    const guild = GuildModel.ins();
    view.m_c1.selectedIndex = guild.checkHasAuthority(AuthorityType.EditAuto) ? 1 : 0;
    // Don't replace a number while the player is typing it.
    if (this.isTyping) return;
    view.m_levelInput.text = `${guild.autojoinlv}`;
    view.m_fightInput.text = `${guild.autojoinFight}`;
    view.m_autoCheck.selected = guild.isautojoin;
  }

  /** Saves in the next frame. Only then is it known whether the player has clicked into the other field. */
  private saveLater(): void {
    this.scope.inNextFrame(this.saveChanges);
  }

  /** Saves the settings if the player has changed them and has finished typing. */
  private saveChanges(): void {
    const { m_levelInput, m_fightInput, m_autoCheck } = this.view;
    if (!m_autoCheck.selected || this.isTyping) return;
    const { autojoinlv, autojoinFight, isautojoin } = GuildModel.ins();
    const isChanged =
      numberIn(m_levelInput) !== autojoinlv || numberIn(m_fightInput) !== autojoinFight || !isautojoin;
    if (isChanged) this.save();
  }

  private save(): void {
    const { m_levelInput, m_fightInput, m_autoCheck } = this.view;
    GuildServer.ins().setAdmission(numberIn(m_levelInput), numberIn(m_fightInput), m_autoCheck.selected);
  }
}
