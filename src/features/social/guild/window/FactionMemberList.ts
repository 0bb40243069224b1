/*
 * Fills the panel from `GuildModel` and sends the player's decisions to `GuildServer`. Showing the
 * panel registers listeners on its scope, asks the server for new data and draws what the model
 * holds already. Later events draw again from the model, so nothing about the members or rights is
 * kept here. Leaving the guild and starting to disband it both wait for a confirmation.
 */
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { notices } from '../../../../core/notices';
import { clockText } from '../../../../core/texts/times';
import { ZelLang } from '../../../../core/texts/ZelLang';
import { Panel } from '../../../../core/windows/Panel';
import { UI_AllMember, type UI_MemberItem } from '../../../../gen/Guild';
import { ItemEvent } from '../../../../model/item/events';
import { AuthorityType, GuildModel, OptSourceType } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import { FactionApplicantList } from './FactionApplicantList';
import { levelText, presenceText, vipName } from './memberTexts';

const ONLINE_COLOUR = '#5cac54';
const OFFLINE_COLOUR = '#ddccaa';
/**
 * The text is markup. Its second line, in red, tells the player that he has 12 hours to stop the
 * disbanding.
 */
const DISBAND_QUESTION = "确认是否将您的公会解散？<br><font color='#FF0000'>解散后有12小时可停止解散</font>";

/** The list of the own guild's members. Buttons leave the guild, disband it, and open the list of applicants. */
export class FactionMemberList extends Panel(UI_AllMember) {
  /**
   * Stays undefined until the button is clicked for the first time. After that, the same window is
   * used again.
   */
  private applicants: FactionApplicantList | undefined;

  protected override onConstruct(): void {
    super.onConstruct();
    // `showRow` is handed over unbound, so the list needs this panel as the owner for the call.
    this.m_list.renderOwner = this;
    this.m_list.itemRenderer = this.showRow;
    this.m_quitBtn.onClick(this, this.quit);
    this.m_dissolveBtn.onClick(this, this.disband);
    this.m_applyListBtn.onClick(this, this.openApplicants);
  }

  override onShown(): void {
    const { scope } = this;
    const ask = () => GuildServer.ins().askForMembers();
    scope.on(FactionEvent.GET_FACTIONPLAY, this.showMembers);
    scope.on(FactionEvent.FACTION_MYPOST_CHANGE, this.showButtons);
    scope.on(FactionEvent.FACTION_DISBAND_TIME, this.showButtons);
    // Unlike the other listeners, this one draws in the next frame and not during the event.
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.showApplicants));
    // The names are part of the member records, so a renaming needs new records from the server
    // and not just another drawing.
    scope.on(ItemEvent.CHANAGE_NAME_UPDATE, ask);
    ask();
    // Draws the present state at once. The answer to the request arrives later, through
    // `GET_FACTIONPLAY`.
    this.showButtons();
    this.showMembers();
  }

  override onHide(): void {
    // The applicants have a window of their own, which would stay open if only this panel were
    // hidden.
    this.applicants?.hide();
  }

  private openApplicants(): void {
    this.applicants ??= new FactionApplicantList();
    this.applicants.open();
  }

  private showMembers(): void {
    const { factionMemberData: all, factionMemberOlData: online } = GuildModel.ins();
    this.m_memberNum.text = `<font color='#00FF00'>${online.length}</font>/${all.length}`;
    // Setting the number makes the list draw its rows through `showRow`, so the records must be in
    // the model by now.
    this.m_list.numItems = all.length;
  }

  private showRow(index: number, row: UI_MemberItem): void {
    const member = GuildModel.ins().factionMemberData[index];
    if (!member) return;
    // A record with id 0 is treated like the own player: its row gets page 0 and a click on it
    // does nothing.
    const isOther = member.id !== 0 && member.id !== GConst.MYID;
    row.m_c1.selectedIndex = isOther ? 1 : 0;
    // `vipName` escapes the name, so markup that a player has put into it is shown as plain text.
    row.m_txtName.text = vipName(member.name, member.vip_level);
    row.m_txtLevel.text = levelText(member);
    row.m_txtJob.text = GuildModel.ins().getPostStr(member.post);
    row.m_txtnum.text = `${member.donate}`;
    row.m_txtonline.text = presenceText(member.states);
    // `states` is 0 while the member is online, otherwise the second since which he has been
    // offline.
    const color = member.states === 0 ? ONLINE_COLOUR : OFFLINE_COLOUR;
    for (const text of [row.m_txtName, row.m_txtLevel, row.m_txtJob, row.m_txtnum, row.m_txtonline])
      text.color = color;
    // The handler holds the record of this drawing. It must be set again whenever the row shows
    // another member.
    row.setClick(this, () => {
      if (isOther) GuildModel.ins().onOpenMemberOptAlert(OptSourceType.MemberList, member);
    });
  }

  /** Shows the buttons that the own player's post allows, and the time until the guild will be disbanded. */
  private showButtons(): void {
    const guild = GuildModel.ins();
    const mayDisband = guild.checkHasAuthority(AuthorityType.Disband);
    const isEnding = guild.isGuildDisbanding();
    this.m_dissolveBtn.visible = mayDisband;
    this.m_dissolveBtn.title = isEnding ? '取消解散' : '解散公会';
    // The time is shown only to a player who could also cancel the disbanding.
    this.m_disbandTime.visible = mayDisband && isEnding;
    if (this.m_disbandTime.visible)
      this.scope.countdown(guild.disbandTime, this.showTimeLeft, this.showButtons);
    else this.scope.stopCountdown(this.showTimeLeft);
    // The button for applicants depends on the post, too, so a change of post has to update it
    // here.
    this.showApplicants();
  }

  private showTimeLeft(seconds: number): void {
    this.m_disbandTime.text = `${clockText(seconds)}后将解散`;
  }

  /** Shows the button for the list of applicants, if the player is allowed to accept them. */
  private showApplicants(): void {
    const guild = GuildModel.ins();
    const button = this.m_applyListBtn;
    button.visible = guild.checkHasAuthority(AuthorityType.Approval);
    button.m_isred.selectedIndex = guild.hasGuildApplyRed() ? 1 : 0;
    // The right can be lost while the window with the applicants is open, so it has to close as
    // well.
    if (!button.visible) this.applicants?.hide();
  }

  private quit(): void {
    const guild = GuildModel.ins();
    // A refusal ends the method before the question, so nothing is asked or sent.
    if (guild.refuseDuringActivity()) return;
    const text = ZelLang.getLang('factionMember_txt_0', guild.getQuitTims());
    notices.confirm(text, this, () => GuildServer.ins().leave());
  }

  /** Disbands the guild after the player has confirmed it. If the disbanding has started already, cancels it. */
  private disband(): void {
    const guild = GuildModel.ins();
    // Cancelling sends the same request as disbanding, but without a question and without the
    // check for an activity.
    if (guild.isGuildDisbanding()) {
      GuildServer.ins().disband();
      return;
    }
    if (guild.refuseDuringActivity()) return;
    notices.confirm(DISBAND_QUESTION, this, this.onDisbandConfirmed);
  }

  private onDisbandConfirmed(): void {
    // Another member may have started the disbanding while the question was open. The same request would cancel it.
    if (!GuildModel.ins().isGuildDisbanding()) GuildServer.ins().disband();
  }
}

/**
 * Adds the class to the toolkit's interface under the URL to which `GuildBinderEx` binds it. This
 * exists for the type checker only and does nothing at run time.
 */
declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_AllMember.URL]: FactionMemberList;
  }
}
