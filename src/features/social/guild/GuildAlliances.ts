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

/** Results of the answer to an offered alliance. */
const AnswerResult = { done: 0, refused: 1 } as const;

/** The part of `GuildServer` for alliances between guilds: requests, and the server's messages about them. */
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

  /** Asks for the guilds that have an alliance with the own one. */
  askForAllies(size = PAGE_SIZE, page = FIRST_PAGE): void {
    this.sendPage(Commands.C1892, size, page);
  }

  /** Offers a guild an alliance. */
  offerAlliance(guild: number): void {
    this.sendToServer(Commands.C1893, this.getBytes().writeUint32(guild));
  }

  /** Answers the offer of another guild; 0 accepts it. */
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

  /** The server has accepted the own guild's offer, and passes it on to the other guild. */
  private onAllianceOffered(command: number, payload: GameByteArray): void {
    if (!this.showError(command, payload.readByte())) notices.tip(ZelLang.getLang('factionLeague_txt_3'));
  }

  private onAllianceAnswered(_command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    if (result === AnswerResult.done) this.askForAllies();
    if (result === AnswerResult.refused)
      notices.tip(ZelLang.getLang('factionLeague_txt_5', escapeMarkup(payload.readUTFString())));
  }

  /** Another guild offers an alliance. */
  private onAllianceOffer(_command: number, payload: GameByteArray): void {
    const { id, name } = readFields(payload, 'u32:id str:name');
    pendingMessages.add(MessageKind.Guild, id, name);
  }

  private onAllianceEnded(command: number): void {
    this.notify(FactionEvent.CANCEL_LEAGUE_RESULT, command);
  }

  private onAllyIds(_command: number, payload: GameByteArray): void {
    this.model._leagueArr = payload.readList(payload.readUint8(), () => payload.readUint32());
    // The names of players have other colours now, because allies can't be attacked.
    this.notify(operationEvents.PK_MODE_CHANGED);
    this.notify(MyselfEvent.MYPRO_UPDATE_ONE_GUILDID);
  }
}
