/*
 * Turns the server's messages about guilds into changes of `GuildModel` and events for the
 * windows. The constructor connects commands with handlers. Many handlers read a result byte first
 * and show its error text; after a success they often ask the server for fresh data instead of
 * guessing the new state. The player's post decides which of the follow-up requests are sent, so
 * it must be in the model before a right is checked. Payloads are read strictly in order, so even
 * values that aren't used have to be read.
 */
import { FactionEvent, type GuildNews } from '../../../core/events/FactionEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { numberOf, objectsOf, parseObject } from '../../../core/parseJson';
import { TimerManager } from '../../../core/TimerManager';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { featurePopups } from '../../../core/windows/featurePopups';
import { BagEvent, ItemEvent } from '../../../model/item/events';
import { siegeAnswers } from '../../../model/war/siege';
import { Commands } from '../../../net/Commands';
import { readFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { GuildLogVo } from '../friends/GuildLogVo';
import { GuildAlliances } from './GuildAlliances';
import { AuthorityType } from './GuildModel';
import { LOG_ENTRY, PROGRESS } from './guildFields';
import { toApplicant, toGuildInfo, toGuildRow, toMember } from './records';

/** Values of `GuildRow.isApply`, the state of the player's application to a guild. */
const Application = { sent: 0, withdrawn: 1 } as const;
/** Error code when a member already has the post that he should get. */
const HAS_POST_ALREADY = 7;
/** Error codes when the player makes equipment in the guild. */
const MakeResult = { failed: 1, bagFull: 2 } as const;
/** Messages of the server that the client doesn't need. */
const IGNORED_COMMANDS = [
  Commands.C1901,
  Commands.C1902,
  Commands.C1903,
  Commands.C1905,
  Commands.C1908,
  Commands.C1927,
];

/**
 * Sends requests about guilds, and stores the server's answers in `GuildModel`. The requests are in `GuildRequests`.
 */
export class GuildServer extends GuildAlliances {
  constructor() {
    super();
    this.listenForOwnGuild();
    this.listenForOtherGuilds();
    this.listenForMembers();
    // Object keys are strings, so each command is turned back into a number before it is
    // registered.
    for (const [command, answer] of Object.entries(siegeAnswers))
      this.regNetMsg(Number(command), (_command, payload) => answer(payload));
    this.ignoreReplies(...IGNORED_COMMANDS);
    // A recipe needs gold, materials and sometimes an older piece, so a change of the bag or of
    // the money can make it possible or impossible.
    for (const event of [BagEvent.BAG_DATA_UPDATE, ItemEvent.GET_BAG_GOODS, MyselfEvent.MONEY_CHANGE])
      this.observe(event as string, this.updateRecipesLater);
    // The own record also holds the player's post, which the model must follow.
    this.observe(MyselfEvent.MYPRO_UPDATE, this.onOwnRecordChange);
  }

  /** Asks for all data about the own guild when the player enters the game. */
  reqGlobalData(): void {
    const { guildid, guildrank } = this.role;
    if (guildid <= 0) return;
    // Both values must be stored before the requests below, because `checkHasAuthority` looks at
    // `myPost`. It also means that a member list with the same post doesn't count as a change of
    // post later.
    this.model.guildid = guildid;
    this.model.myPost = guildrank;
    if (this.model.checkHasAuthority(AuthorityType.Upgrade)) this.askForProgress();
    this.askForEnd();
    this.getApply();
    this.askForMembers();
  }

  /** Asks for the list of applicants, if the own player is allowed to accept them. */
  getApply(): void {
    if (this.model.checkHasAuthority(AuthorityType.Approval)) this.askForApplicants();
  }

  private listenForOwnGuild(): void {
    this.regNetMsg(Commands.C1870, this.onFounded);
    this.regNetMsg(Commands.C1871, this.onLevelRaised);
    this.regNetMsg(Commands.C1876, this.onNews);
    this.regNetMsg(Commands.C1878, this.onNoticeChanged);
    this.regNetMsg(Commands.C1880, this.onLeft);
    this.regNetMsg(Commands.C1881, this.onDisbandAnswer);
    this.regNetMsg(Commands.C1884, this.onGuild);
    this.regNetMsg(Commands.C1899, this.onDonated);
    this.regNetMsg(Commands.C1904, this.onProgress);
    this.regNetMsg(Commands.C1906, this.onLog);
    this.regNetMsg(Commands.C1907, this.onLevelLowered);
    this.regNetMsg(Commands.C1910, this.onRenamed);
    this.regNetMsg(Commands.C1912, this.onDisbandTime);
    this.regNetMsg(Commands.C2204, this.onPieceMade);
  }

  private onFounded(command: number, payload: GameByteArray): void {
    if (this.showError(command, payload.readByte())) {
      // No acceptance message follows a failed founding. If the flag stayed set, it would suppress
      // the welcome text when a guild really accepts the player later. After a success it stays
      // set for the message that is still to come.
      this.isSendCreate = false;
      return;
    }
    this.askForGuild();
    this.askForMembers();
    this.notify(FactionEvent.CREATE_FICTION_RESULT, 0);
  }

  /**
   * Only the result is read here. The new level and the remaining fund arrive with the answer to
   * `askForProgress`.
   */
  private onLevelRaised(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) this.askForProgressAndLog();
  }

  private onLevelLowered(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) this.askForProgress();
  }

  private onDonated(command: number, payload: GameByteArray): void {
    if (this.showError(command, payload.readByte())) return;
    notices.tip(ZelLang.getLang('factionConstruct_txt_donateTip'));
    this.askForProgressAndLog();
  }

  private askForProgressAndLog(): void {
    this.askForProgress();
    this.askForLog();
  }

  private onNews(_command: number, payload: GameByteArray): void {
    // The parameters are turned into text even if the JSON holds numbers, because the model
    // compares `para1` with the player's name and escapes both for display. A missing parameter
    // becomes an empty text.
    const { code, para1 = '', para2 = '' } = parseObject(payload.readUTFString()) ?? {};
    const news: GuildNews = { code: numberOf(code), para1: `${para1}`, para2: `${para2}` };
    this.model.upFactionEvt(news);
    this.notify(FactionEvent.GET_FACTION_EVENT, news);
  }

  private onNoticeChanged(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) this.notify(FactionEvent.GET_MODIFY_NOTICE_RESULT, 0);
  }

  /**
   * The model is cleared only after the server has confirmed the departure, so a refused request
   * leaves all guild data in place.
   */
  private onLeft(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) this.model.clearGuild(true);
  }

  /**
   * Here 0 means failure, unlike in most other answers. Any other value means that the disbanding
   * has started or has been cancelled; `askForEnd` finds out which, and its answer (C1912) also
   * allows the next request.
   */
  private onDisbandAnswer(_command: number, payload: GameByteArray): void {
    if (payload.readUint8() === 0) notices.tip('解散失败');
    else this.askForEnd();
  }

  private onDisbandTime(_command: number, payload: GameByteArray): void {
    this.model.disbandTime = payload.readUint32();
    this.notify(FactionEvent.FACTION_DISBAND_TIME);
  }

  private onGuild(_command: number, payload: GameByteArray): void {
    // The notice may contain line breaks, which would make the JSON invalid. Replace them with `<br/>`.
    const reply = parseObject(payload.readUTFString().replace(/\r\n?|\n/g, '<br/>'));
    // If the text can't be parsed, the data stored so far stays as it is.
    if (!reply) return;
    const info = toGuildInfo(reply);
    this.model.guildid = info.id;
    this.model.guildData = info;
    this.model.autojoinlv = info.autojoinlv;
    this.model.autojoinFight = info.autojoinpower;
    this.model.isautojoin = info.isautojoin >= 1;
    // The player's own record keeps a copy of the guild's id and name. Other code reads it there,
    // for example `isCanUseGuildCard`, so both places must be updated together.
    this.role.guildid = info.id;
    this.role.faction = info.name;
    this.notify(FactionEvent.GET_FACTIONINFO);
  }

  private onProgress(_command: number, payload: GameByteArray): void {
    // The model itself is passed as the target, so the fields named in `PROGRESS` are written
    // straight into it. The level is then copied to the player's record. Level and fund decide
    // whether the red dot for an upgrade is shown, hence the second event.
    readFields(payload, PROGRESS, this.model);
    this.role.factionlevel = this.model.factionLevel;
    this.notify(FactionEvent.FACTION_UP_LEVEL);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onLog(_command: number, payload: GameByteArray): void {
    // These two bytes come before the number of entries. They aren't used, but without reading
    // them the count would be read from the wrong place.
    readFields(payload, 'i8:- i8:-');
    this.model.LogDataAry = payload
      .readList(payload.readInt16(), () => readFields(payload, LOG_ENTRY, new GuildLogVo()))
      .sort((a, b) => b.time - a.time);
    this.notify(FactionEvent.UPDATE_GUILD_LOG);
  }

  private onRenamed(_command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    // The error code is part of the text's key: a result of 2 shows `guild_chanage_err2`.
    notices.tip(Lang.get(result === 0 ? 'guild_chanage_ok' : `guild_chanage_err${result}`));
    if (result === 0) featurePopups.peek('ChangeNameAlert')?.hide();
    else this.isSendCreate = false;
  }

  /**
   * Only 1 and 2 are treated as errors. Every other value, including 0, counts as success.
   */
  private onPieceMade(_command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    if (result === MakeResult.failed) notices.tip('打造失败');
    else if (result === MakeResult.bagFull) notices.tip(Lang.get('bag_full'));
    else this.notify(FactionEvent.FACTION_COMPOSE_SUCC);
  }

  private listenForOtherGuilds(): void {
    this.regNetMsg(Commands.C1872, this.onApplied);
    this.regNetMsg(Commands.C1873, this.onWithdrawn);
    this.regNetMsg(Commands.C1875, this.onAccepted);
    this.regNetMsg(Commands.C1882, this.onGuilds);
    this.regNetMsg(Commands.C1911, this.onOwnApplications);
    this.regNetMsg(Commands.C1913, this.onNoticeOfGuild);
  }

  private onApplied(command: number, payload: GameByteArray): void {
    // The handler reads no guild id from the answer, so the id comes from the request that was
    // answered. If there is none, 0 stands for no guild.
    const guild = this.applications.answeredSubject ?? 0;
    if (this.showError(command, payload.readByte())) return;
    this.model.upGuildApplyState(guild, Application.sent);
    this.notify(FactionEvent.APPLY_FACTION_RESULT, 0);
  }

  private onWithdrawn(command: number, payload: GameByteArray): void {
    // Withdrawals are tracked separately from applications, so an answer can't be matched with a
    // request of the other kind.
    const guild = this.withdrawals.answeredSubject ?? 0;
    if (this.showError(command, payload.readByte())) return;
    this.model.upGuildApplyState(guild, Application.withdrawn);
    this.notify(FactionEvent.CANCEL_APPLICATION_RESULT, 0);
  }

  /** A guild has accepted the own player. */
  private onAccepted(_command: number, payload: GameByteArray): void {
    // This number isn't used, but it comes before the text that is passed on below.
    payload.readUint32();
    // Ask here, too, and not only in the guild window, which may be closed.
    this.askForGuild();
    this.askForMembers();
    this.notify(FactionEvent.NOTICE_JOIN_FATTION, payload.readUTFString());
  }

  private onGuilds(_command: number, payload: GameByteArray): void {
    const reply = parseObject(payload.readUTFString());
    // An answer that can't be parsed sets the list to null, as if it had never arrived. Otherwise
    // new rows replace the old ones, together with the `isApply` values that were set on them.
    this.model.guildsAll = reply && { guilds: objectsOf(reply.guilds).map(toGuildRow) };
    this.notify(FactionEvent.GET_FACTIONLIST);
  }

  /** The server sends the ids of all guilds to which the player has applied. */
  private onOwnApplications(_command: number, payload: GameByteArray): void {
    // The number of ids comes first: 2, 15, 40 marks the guilds 15 and 40. Only rows of the loaded
    // guild list can be marked, so an id without a row has no effect.
    for (let left = payload.readInt32(); left > 0; left--)
      this.model.upGuildApplyState(payload.readInt32(), Application.sent);
    this.notify(FactionEvent.APPLY_FACTION_RESULT, 0);
  }

  /**
   * The notice isn't stored in the model; listeners get it only through the event.
   */
  private onNoticeOfGuild(_command: number, payload: GameByteArray): void {
    const { guild, leader, notice } = readFields(payload, 'u32:guild u32:leader str:notice');
    this.notify(FactionEvent.GET_FACTIONNOTICE, guild, leader, notice);
  }

  private listenForMembers(): void {
    this.regNetMsg(Commands.C1874, this.onApplicantsAnswered);
    this.regNetMsg(Commands.C1877, this.onExpelled);
    this.regNetMsg(Commands.C1885, this.onMembers);
    this.regNetMsg(Commands.C1886, this.onPostGiven);
    this.regNetMsg(Commands.C1887, this.onApplicants);
    this.regNetMsg(Commands.C1898, this.onApplicantsAnswered);
    this.regNetMsg(Commands.C1909, this.onAdmissionSet);
    this.regNetMsg(Commands.C1914, this.onLeaderAccused);
  }

  /**
   * Handles answers to one applicant (C1874) and to several (C1898). An accepted player moves from
   * one list to the other, so both lists are requested again.
   */
  private onApplicantsAnswered(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) this.askForMembersAndApplicants();
  }

  private askForMembersAndApplicants(): void {
    this.askForMembers();
    this.askForApplicants();
  }

  private onExpelled(command: number, payload: GameByteArray): void {
    this.showError(command, payload.readByte());
    // The list is requested after an error as well, so that it shows the server's present state in
    // either case.
    this.askForMembers();
  }

  private onPostGiven(command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    if (result === HAS_POST_ALREADY) notices.tip('已经任命');
    else this.showError(command, result);
    // An appointment can also change the own post, for example when the player hands over the
    // leadership. The new member list brings that change to `setOwnPost`.
    this.askForMembers();
  }

  private onMembers(_command: number, payload: GameByteArray): void {
    const { model, role } = this;
    model.factionMemberData = objectsOf(parseObject(payload.readUTFString())?.members).map(toMember);
    model.factionMemberDataSort();
    // Filtering after the sort keeps the order, so the online members are also arranged by post
    // and then by power.
    model.factionMemberOlData = model.factionMemberData.filter(({ states }) => states === 0);
    const ownRecord = model.factionMemberData.find(({ id }) => id === role.id);
    if (ownRecord) {
      // The player's record must be updated as well, because `onOwnRecordChange` copies the post
      // from there. With an old value in it, the next update would undo the new post in the model.
      role.guildrank = ownRecord.post;
      this.setOwnPost(ownRecord.post);
    }
    // Comes after the post has been stored, since a new post can grant or remove the right to see
    // applicants.
    this.getApply();
    this.notify(FactionEvent.GET_FACTIONPLAY);
  }

  private onOwnRecordChange(): void {
    // Without a guild, the post in the player's record must not replace the default that
    // `clearGuild` has restored.
    if (this.model.hasGuild()) this.setOwnPost(this.role.guildrank);
  }

  /** Stores the own player's post in the guild. If it has changed, updates the windows. */
  private setOwnPost(post: number): void {
    // Without this check, every update of the own record would send a request and an event, even
    // if only something else has changed.
    if (post === this.model.myPost) return;
    // Must be stored before `askForEnd`, which checks the right to disband against this value.
    // When a member (3) becomes leader (0), the check already uses 0.
    this.model.myPost = post;
    // The server tells only members with certain posts when the guild will be disbanded, so ask again.
    this.askForEnd();
    this.notify(FactionEvent.FACTION_MYPOST_CHANGE);
  }

  private onApplicants(_command: number, payload: GameByteArray): void {
    const { model } = this;
    const applicants = parseObject(payload.readUTFString())?.applicants;
    model.factionShengQingData = objectsOf(applicants).map(toApplicant);
    model.onShengSort();
    this.notify(FactionEvent.GET_FACTIONSHENG);
    // The red dot for applications is shown only to players with this right, so for others there
    // is nothing to update.
    if (model.checkHasAuthority(AuthorityType.Approval)) this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** The server's answer to new rules for joining without asking. If it accepted them, they are stored. */
  private onAdmissionSet(_command: number, payload: GameByteArray): void {
    // The rules sent with the request are kept until the answer arrives, because the handler reads
    // nothing but a result code from it. A result of 1 means that the player lacks the right, and
    // the model keeps its old rules.
    const rules = this.admissions.answeredSubject;
    if (payload.readUint8() === 1) {
      notices.tip('您没有此权限！');
    } else if (rules) {
      this.model.autojoinlv = rules.level;
      this.model.autojoinFight = rules.power;
      this.model.isautojoin = rules.isAuto;
    }
    // Update the pop-up. If the server has refused the new rules, it shows the old ones again.
    this.notify(FactionEvent.GET_FACTIONINFO);
  }

  private onLeaderAccused(_command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    if (result === 0) notices.tip('弹劾失败');
    // A success can change posts, perhaps even the own one, so the lists are requested again.
    // Results other than 0 and 1 have no effect.
    if (result === 1) this.askForMembersAndApplicants();
  }

  /** Updates the recipes in the next frame, because many items often arrive in the same frame. */
  private updateRecipesLater(): void {
    TimerManager.frameOnce(1, this, this.updateRecipes);
  }

  /**
   * Goes through all recipes and then announces the red dots, which is too much work to repeat for
   * every single item.
   */
  private updateRecipes(): void {
    this.model.checkComposeRed();
  }
}
