import { ConfigData } from '../../../core/ConfigData';
import { FactionEvent, type GuildNews } from '../../../core/events/FactionEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Hook } from '../../../core/Hook';
import { notices } from '../../../core/notices';
import { Observer } from '../../../core/Observer';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { Lang } from '../../../core/texts/Lang';
import { ZelLang } from '../../../core/texts/ZelLang';
import { BagModel } from '../../../model/item/BagModel';
import { RoleModel } from '../../../model/role/RoleModel';
import { SiegeWarModel } from '../../../model/war/SiegeWarModel';
import { escapeMarkup } from '../../../toolkit';
import { GuildRecords } from './GuildRecords';
import type { GuildLevelRow, GuildMember, MenuMember, RecipeRow } from './records';

/** Rights that a member of a guild can have. They depend on his post. */
export enum AuthorityType {
  /** Accept or refuse players who want to join. */
  Approval = 1,
  /** Expel members. */
  Kick = 2,
  /** Appoint a deputy. */
  Appoint1 = 3,
  /** Appoint an elder. */
  Appoint2 = 4,
  /** Remove a member's post, so that he becomes an ordinary member. */
  Dismissal = 5,
  EditNotice = 6,
  /** Set which players may join without asking. */
  EditAuto = 7,
  /** Raise the guild's level. */
  Upgrade = 8,
  /** Make another member the leader. */
  Demise = 9,
  Disband = 10,
  AlterName = 11,
}

export enum DonateType {
  Coin = 1,
  Gold = 2,
  Extreme = 3,
}

/** The list in which the player has clicked a member or an applicant. */
export enum OptSourceType {
  MemberList = 0,
  ApplyList = 1,
}

/** Row of `CommonParams` with the player level and the ingots (paid money) that are needed to found a guild. */
const FOUNDING_RULE = 1;
/** Row of `CommonParams` with the highest level of a guild. */
const LEVEL_RULE = 5;
/** The highest level of a guild, used if the table has no value. */
const DEFAULT_MAX_LEVEL = 10;
/** The most characters that the name of a guild can have. */
const MAX_NAME_LENGTH = 6;

/** Codes of messages about the guild: a member was expelled; a player has applied to join. */
const News = { expelled: 2, application: 11 } as const;
/** Codes of messages about alliances. */
const ALLIANCE_NEWS = [12, 13, 14];

/** Data about guilds, and what the own player is allowed to do in his guild. */
export class GuildModel extends GuildRecords {
  /** Number of donations that the player has made today. */
  donateTimes = 0;
  /** Index of the tab that the guild window shows first; −1 for the default. */
  openSIdx = -1;
  /** The level that a player needs to found a guild. */
  createLevel = 0;
  /** The price of founding a guild, in ingots. */
  createGoldNum = 0;
  /** Runs when the player has clicked a member or an applicant in a list. */
  readonly memberChosen = new Hook<[source: OptSourceType, member: MenuMember]>();

  /** The last id that `msgIdx` has returned; 0 before the first one. */
  private cidx = 0;
  /** Ids of the recipes for which the player has all materials. */
  private readonly readyRecipes = new Set<number>();

  /** Reads the conditions for founding a guild from the table. */
  initData(): void {
    const [level = 0, ingots = 0] = ConfigData.ins().CommonParams[FOUNDING_RULE]?.Params ?? [];
    this.createLevel = level;
    this.createGoldNum = ingots;
  }

  hasGuild(): boolean {
    return this.guildid > 0;
  }

  /** Whether the own player has a right. It depends on his post in the guild. */
  checkHasAuthority(right: AuthorityType): boolean {
    return ConfigData.ins().FactionAuthority[right]?.authority.includes(this.myPost) ?? false;
  }

  /** The name of a post in the guild, for example "leader". */
  getPostStr(post: number): string {
    return ZelLang.getLang('factionMember_post_0').split('|')[post] ?? '';
  }

  /** Sorts the members: those who are online come first, then the higher posts, then the higher power. */
  factionMemberDataSort(): void {
    const offline = ({ states }: GuildMember) => (states === 0 ? 0 : 1);
    this.factionMemberData.sort((a, b) => offline(a) - offline(b) || a.post - b.post || b.battle - a.battle);
  }

  /** Sorts the applicants: the oldest application comes first. */
  onShengSort(): void {
    this.factionShengQingData.sort((a, b) => a.time - b.time || b.battle - a.battle);
  }

  /** The members without the own player. */
  getMemberAry(): GuildMember[] {
    return this.factionMemberData.filter(({ id }) => id !== GConst.MYID);
  }

  /** Whether this guild is an ally of the own guild. */
  isLeague(guild: number): boolean {
    return this._leagueArr.includes(guild);
  }

  /** Stores whether the player has an open application to this guild. See `GuildRow.isApply` for the values. */
  upGuildApplyState(guild: number, flag: number): void {
    const row = this.guildsAll?.guilds.find(({ id }) => id === guild);
    if (row) row.isApply = flag;
  }

  /**
   * Deletes all data about the own guild after the player has left it. With `isAnnounced`, the open windows are
   * updated.
   */
  clearGuild(isAnnounced = false): void {
    Object.assign(this, new GuildRecords());
    // Remove icons and notices about this guild, which the player can no longer answer.
    pendingMessages.remove(MessageKind.Guild);
    notices.withdraw(this);
    if (isAnnounced) Observer.ins().notify(FactionEvent.GET_FACTIONINFO);
  }

  /** Whether the guild will be disbanded soon. */
  isGuildDisbanding(): boolean {
    return this.disbandTime > GConst.MY_LOGIN_INFO.serverTime;
  }

  /** How often the player can still donate today. */
  getTodayCanDonateTimes(): number {
    return Math.max((ConfigData.ins().FactionDonate[DonateType.Coin]?.limit ?? 0) - this.donateTimes, 0);
  }

  get maxLevel(): number {
    return ConfigData.ins().CommonParams[LEVEL_RULE]?.Params?.[0] ?? DEFAULT_MAX_LEVEL;
  }

  /** The table row of the guild's present level. */
  get levelRow(): GuildLevelRow | undefined {
    return ConfigData.ins().GuildLevel[this.factionLevel];
  }

  /** How many hours the player must wait before he can join another guild, if he leaves his guild now. */
  getQuitTims(): number {
    const { FactionCD } = ConfigData.ins();
    const lastRow = Math.max(...Object.keys(FactionCD).map(Number));
    const quits = RoleModel.ins().info.exitguildnum + 1;
    return FactionCD[Math.min(quits, lastRow)]?.time ?? 0;
  }

  /**
   * Shows a notice and returns true during the siege and the fight with the guild boss. Meanwhile, players can't join or
   * leave a guild.
   */
  refuseDuringActivity(): boolean {
    return this.isInGuildActivaty(true);
  }

  /**
   * Whether the siege or the fight with the guild boss is going on. If so, also shows a notice, unless `showsNotice` is
   * false.
   */
  isInGuildActivaty(showsNotice = true): boolean {
    const isFighting = GConst.curSceneId === GConst.SCENE_GUILD_BOSS || SiegeWarModel.ins().isRunning();
    if (isFighting && showsNotice) notices.tip('目前处于公会活动时间，请活动结束后再试');
    return isFighting;
  }

  /** Whether the player may rename his guild. If not, a notice is shown. */
  isCanUseGuildCard(): boolean {
    const mayRename = RoleModel.ins().info.guildid > 0 && this.checkHasAuthority(AuthorityType.AlterName);
    if (!mayRename) notices.tip(Lang.get('guild_chanage_err1'));
    return mayRename;
  }

  /** Cuts a text to the maximum length of a guild's name. */
  getStr6(text: string): string {
    return text.slice(0, MAX_NAME_LENGTH);
  }

  /** Opens the menu of a member or an applicant who was clicked. */
  onOpenMemberOptAlert(source: OptSourceType, member: MenuMember): void {
    this.memberChosen.run(source, member);
  }

  /** Whether the guild window shows a red dot because the player can raise the guild's level. */
  hasGuildUpgradeRed(): boolean {
    if (!this.hasGuild() || this.factionLevel >= this.maxLevel) return false;
    const { levelRow } = this;
    const isPaid = levelRow !== undefined && this.fund >= levelRow.fund;
    return isPaid && this.checkHasAuthority(AuthorityType.Upgrade);
  }

  /** Whether a red dot is shown because players are waiting for an answer to their applications. */
  hasGuildApplyRed(): boolean {
    return (
      this.hasGuild() &&
      this.checkHasAuthority(AuthorityType.Approval) &&
      this.factionShengQingData.length > 0
    );
  }

  /** Whether a red dot is shown because the player can make equipment. Only guild members can. */
  hasComposeRed(): boolean {
    return this.hasGuild() && this.readyRecipes.size > 0;
  }

  hasGuildRed(): boolean {
    return this.hasGuildUpgradeRed() || this.hasGuildApplyRed() || this.hasComposeRed();
  }

  /** Finds the recipes for which the player has all materials, and updates the red dots. */
  checkComposeRed(): void {
    this.readyRecipes.clear();
    for (const row of Object.values(ConfigData.ins().EquipManufacture)) {
      if (hasMaterials(row)) this.readyRecipes.add(row.id);
    }
    Observer.ins().notify(operationEvents.THE_RED_UPDATE);
  }

  /** Whether the player has all materials for a recipe. */
  getComposeRedById(id: number): boolean {
    return this.readyRecipes.has(id);
  }

  /** Whether the player has all materials for at least one recipe of a group. */
  getComposeRedByType(type: number): boolean {
    return [...this.readyRecipes].some((id) => ConfigData.ins().EquipManufacture[id]?.type === type);
  }

  /**
   * A new id for a pending message: −1, then −2, and so on. Reading it uses the id up. Positive ids are used for
   * alliance offers.
   */
  get msgIdx(): number {
    this.cidx -= 1;
    return this.cidx;
  }

  /** Shows a message about the guild, or an icon if the player has to answer it. */
  upFactionEvt({ code, para1, para2 }: GuildNews): void {
    if (code === News.expelled) this.onExpelled(para1, para2);
    else if (code === News.application) this.addApplication(para1);
    else if (ALLIANCE_NEWS.includes(code))
      notices.tip(ZelLang.getLang(`factionLeague_txt_${code}`, escapeMarkup(para1)));
  }

  /** Shows an icon for a player who wants to join. Each application has an icon of its own, so it needs a new id. */
  private addApplication(applicant: string): void {
    const newId = this.msgIdx;
    pendingMessages.add(MessageKind.Guild, newId, applicant);
  }

  /** A member was expelled. If it was the own player, shows a message with the name of the member who expelled him. */
  private onExpelled(member: string, expelledBy: string): void {
    if (member !== RoleModel.ins().info.name) return;
    const before = ZelLang.getLang('factionMember_txt_3');
    const after = ZelLang.getLang('factionMember_txt_4');
    notices.whenCalm(this, () => notices.alert(`${before}${escapeMarkup(expelledBy)}${after}`));
  }
}

/** Whether the player has the gold, the materials and the piece of equipment that a recipe needs. */
function hasMaterials({ consumeGold, item, equip }: RecipeRow): boolean {
  const bag = BagModel.ins();
  const hasGold = RoleModel.ins().info.gold >= consumeGold;
  const hasItems = item.slice(0, 2).every(([id, count]) => bag.getItemCount(id) >= count);
  const hasPiece = equip.length === 0 || equip.some((id) => bag.getItemCount(id) > 0);
  return hasGold && hasItems && hasPiece;
}
