/*
 * Turns the player's choices about souls into requests and writes the server's list of souls into
 * `SoulModel`. For a raise or a change of the following soul, it reads a result byte and, on 0,
 * asks for the whole list again, so `onSouls` is the one handler here that changes the model.
 * Events then tell the windows to redraw.
 */
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { ZhanHunEvent } from '../../../core/events/ZhanHunEvent';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { GrowModel } from './GrowModel';
import { SoulModel } from './SoulModel';

/** Sends the requests for war souls, and handles the server's answers. */
export class SoulService extends BaseService {
  constructor() {
    super();
    this.regOnce(Commands.C2625, Commands.C2627, Commands.C2631);
    this.regNetMsg(Commands.C2625, this.onRaised);
    this.regNetMsg(Commands.C2626, this.onSouls);
    this.regNetMsg(Commands.C2627, this.onLit);
    this.regNetMsg(Commands.C2631, this.onShown);
  }

  /** Raises a soul to a level. `row` is the id of the level's table row. */
  raise(row: number): void {
    this.sendToServer(Commands.C2625, this.getBytes().writeInt32(row));
  }

  askForSouls(): void {
    this.sendToServer(Commands.C2626);
  }

  /** Unlocks a skill of a soul. */
  raiseSkill(skill: number): void {
    this.sendToServer(Commands.C2627, this.getBytes().writeInt32(skill));
  }

  /** Makes a soul follow the player; 0 for none. */
  follow(soul: number): void {
    this.sendToServer(Commands.C2631, this.getBytes().writeInt32(soul));
  }

  /**
   * `LEVEL_UPDATE` goes out before the new level has arrived, so a listener that reads the model
   * now still finds the old one. `SoulPanel` plays its success effect on this event and redraws on
   * `DATA_REFRESH`.
   */
  private onRaised(_command: number, payload: GameByteArray): void {
    if (payload.readByte() !== 0) return;
    this.askForSouls();
    this.notify(ZhanHunEvent.LEVEL_UPDATE);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }

  private onSouls(_command: number, payload: GameByteArray): void {
    // `type` must stay before `level`: the properties are evaluated in this order, and each one
    // takes the next four bytes.
    const read = () => ({ type: payload.readInt32(), level: payload.readInt32() });
    const souls = payload.readList(payload.readInt32(), read);
    const skills = payload.readList(payload.readInt32(), read);
    SoulModel.ins().take(souls, skills);
    GrowModel.ins().checkSoulRedStarted();
    GrowModel.ins().checkSoulSkillRedStarted();
    SoulModel.ins().showSkin(payload.readInt32());
    // Listeners read levels and the following soul from the model, so this comes after both `take`
    // and `showSkin`.
    this.notify(ZhanHunEvent.DATA_REFRESH);
    this.notify(KaiFuEvent.KAI_FU_RED);
  }

  private onLit(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) this.notify(ZhanHunEvent.ACT_SKILL);
  }

  private onShown(_command: number, payload: GameByteArray): void {
    if (payload.readByte() === 0) this.askForSouls();
  }
}
