import { FactionEvent } from '../../../core/events/FactionEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { notices } from '../../../core/notices';
import { MessageKind, pendingMessages } from '../../../core/pendingMessages';
import { ZelLang } from '../../../core/texts/ZelLang';
import { Commands } from '../../../net/Commands';
import { readFields, readOptionalFields } from '../../../net/fields';
import type { GameByteArray } from '../../../net/GameByteArray';
import { escapeMarkup } from '../../../toolkit';
import type { Ally } from './GuildRecords';
import { FIRST_PAGE, GuildRequests, PAGE_SIZE } from './GuildRequests';
import { LEAGUE, LEAGUE_MARKS } from './guildFields';

/** Results that the server sends after the player has answered an offer of an alliance. */
const AnswerResult = { done: 0, refused: 1 } as const;

/**
 * The part of the class `GuildServer` that deals with alliances between guilds. `offerAlliance`, `endAlliance` and
 * `askForAllyIds` belong to the protocol, but no window sends them.
 */
export abstract class GuildAlliances extends GuildRequests {
  constructor() {
    super();
    this.regOnce(Commands.C1893, Commands.C1894, Commands.C1896);
    this.regNetMsg(Commands.C1892, this.onAllies);
    this.regNetMsg(Commands.C1893, this.onAllianceOffered);
    this.regNetMsg(Commands.C1894, this.onAllianceAnswered);
    this.regNetMsg(Commands.C1895, this.onAllianceOffer);
    this.regNetMsg(Commands.C1896, this.onAllianceEnded);
    this.regNetMsg(Commands.C1897, this.onAllyIds);
  }

  /** Asks for the list of allied guilds. */
  askForAllies(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1892, size, page);
  }

  offerAlliance(guild: number): void {
    this.sendToServer(Commands.C1893, this.getBytes().writeUint32(guild));
  }

  /** Answers another guild's offer of an alliance. 0 accepts the offer. */
  answerAlliance(guild: number, answer: number): void {
    this.sendToServer(Commands.C1894, this.getBytes().writeUint32(guild).writeUint8(answer));
  }

  endAlliance(guild: number): void {
    this.sendToServer(Commands.C1896, this.getBytes().writeUint32(guild));
  }

  /** Asks only for the ids of the allied guilds. */
  askForAllyIds(): void {
    this.sendToServer(Commands.C1897);
  }

  private onAllies(_command: number, payload: GameByteArray): void {
    payload.readInt16();
    payload.readByte();
    this.model.factionFriendData = payload.readList(payload.readInt16(), () =>
      readOptionalFields(payload, LEAGUE_MARKS, readFields(payload, LEAGUE) as Ally),
    );
    this.notify(FactionEvent.GET_FACTION_LEAGUE);
  }

  /**
   * The server's answer to the own guild's offer of an alliance. 0 means that the other guild has received the offer.
   */
  private onAllianceOffered(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) notices.tip(ZelLang.getLang('factionLeague_txt_3'));
  }

  private onAllianceAnswered(_command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    if (result === AnswerResult.done) this.askForAllies();
    if (result === AnswerResult.refused)
      notices.tip(ZelLang.getLang('factionLeague_txt_5', escapeMarkup(payload.readUTFString())));
  }

  /** Another guild offers an alliance: shows an icon with which the player can answer. */
  private onAllianceOffer(_command: number, payload: GameByteArray): void {
    const { id, name } = readFields(payload, 'u32:id str:name');
    pendingMessages.add(MessageKind.Guild, id, name);
  }

  private onAllianceEnded(command: number): void {
    this.notify(FactionEvent.CANCEL_LEAGUE_RESULT, command);
  }

  private onAllyIds(_command: number, payload: GameByteArray): void {
    this.model._leagueArr = payload.readList(payload.readUint8(), () => payload.readUint32());
    // Allies can't be attacked, so the colours of players' names must be updated.
    this.notify(operationEvents.PK_MODE_CHANGED);
    this.notify(MyselfEvent.MYPRO_UPDATE_ONE_GUILDID);
  }
}
