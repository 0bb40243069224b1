import { FactionEvent } from '../../../../core/events/FactionEvent';
import { GConst } from '../../../../core/GConst';
import { Popup } from '../../../../core/windows/Popup';
import type { PointerInfo } from '../../../../engine';
import { type UI_ApplyItem, UI_ApplyList } from '../../../../gen/Guild';
import { jobNames } from '../../../../model/role/jobs';
import type { TextInput, UiObject } from '../../../../toolkit';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import { levelText, vipName } from './memberTexts';

const [HERE, AWAY] = ['#d6ccb4', '#7a7673'];
const [ACCEPT, REFUSE] = [0, 1];
const HIGHEST_LEVEL = 999;
const HIGHEST_POWER = 0xffffffff;

const numberIn = ({ text }: TextInput) => Math.max(Math.trunc(Number(text)) || 0, 0);

/** Who wants to join, and who may without being asked. */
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
    for (const [input, highest] of [
      [view.m_levelInput, HIGHEST_LEVEL],
      [view.m_fightInput, HIGHEST_POWER],
    ] as const) {
      input.listen('input', this, () => {
        const text = `${Math.min(numberIn(input), highest)}`;
        if (input.text !== text) input.text = text;
      });
      input.listen('blur', this, this.saveLater);
    }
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

  // Applicants

  private showApplicants(): void {
    const { length } = GuildModel.ins().factionShengQingData;
    this.view.m_list.numItems = length;
    this.view.m_none.visible = length === 0;
    for (const button of [this.view.m_refuseBtn, this.view.m_passBtn]) button.enabled = length > 0;
  }

  private showRow(index: number, cell: UiObject): void {
    const row = cell as UI_ApplyItem;
    const one = GuildModel.ins().factionShengQingData[index];
    if (!one) return;
    row.m_txtName.text = vipName(one.name, one.vip_level);
    row.m_txtLevel.text = levelText(one);
    row.m_txtJob.text = jobNames[one.job] ?? '';
    const color = one.states === 0 ? HERE : AWAY;
    for (const text of [row.m_txtName, row.m_txtLevel, row.m_txtJob]) text.color = color;
    const isOther = one.id !== GConst.MYID;
    // The row itself opens the menu.
    const answer = (reply: number) => (click: PointerInfo) => {
      click.stop();
      if (isOther) GuildServer.ins().answerApplicants(reply, [one.id]);
    };
    row.m_passBtn.setClick(this, answer(ACCEPT));
    row.m_refuseBtn.setClick(this, answer(REFUSE));
    row.setClick(this, () => {
      if (isOther) GuildModel.ins().onOpenMemberOptAlert(OptSourceType.ApplyList, one);
    });
  }

  private answerAll(reply: number): void {
    const ids = GuildModel.ins().factionShengQingData.map(({ id }) => id);
    if (ids.length > 0) GuildServer.ins().answerApplicants(reply, ids);
  }

  // Who may come in by himself

  private get isTyping(): boolean {
    return this.view.m_levelInput.focused || this.view.m_fightInput.focused;
  }

  private showSettings(): void {
    const { view } = this;
    const guild = GuildModel.ins();
    view.m_c1.selectedIndex = guild.checkHasAuthority(AuthorityType.EditAuto) ? 1 : 0;
    // What is being typed stays.
    if (this.isTyping) return;
    view.m_levelInput.text = `${guild.autojoinlv}`;
    view.m_fightInput.text = `${guild.autojoinFight}`;
    view.m_autoCheck.selected = guild.isautojoin;
  }

  /** After the click that took the focus away: it may have gone to the other field. */
  private saveLater(): void {
    this.scope.inNextFrame(this.saveChanges);
  }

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
