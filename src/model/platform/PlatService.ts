import { BaseService } from '../../net/BaseService';
import { Commands } from '../../net/Commands';
import { KelvoFuliModel } from './KelvoFuliModel';
import { PelvuMemberModel } from './PelvuMemberModel';
import { RuvoHallModel } from './RuvoHallModel';

/** Tells the server from which platform the player comes, and claims the platform's gifts. */
export class PlatService extends BaseService {
  constructor() {
    super();
    this.question([Commands.C2567, Commands.C2570], 'oncePerSubject', Commands.C2566);
    this.question(Commands.C2572, 'oncePerSubject', Commands.C2571);
    this.question(Commands.C2580, 'oncePerSubject', Commands.C2579);
    this.regNetMsg(Commands.C2566, (_command, payload) =>
      RuvoHallModel.ins().setSerData(payload.readUTFString()),
    );
    this.regNetMsg(Commands.C2571, (_command, payload) =>
      KelvoFuliModel.ins().setSerData(payload.readUTFString()),
    );
    this.regNetMsg(Commands.C2579, (_command, payload) =>
      PelvuMemberModel.ins().setSerData(payload.readInt32()),
    );
  }

  /** Sends the data that the platform has added to the login. */
  sendLoginParam(extension: object): void {
    this.sendToServer(Commands.C1999, this.getBytes().writeUTFString(JSON.stringify(extension)));
  }

  /** Tells the server whether the player comes from the platform's game hall. `hallLevel` is 0 if he doesn't. */
  sendUpdateLander(hallLevel: number): void {
    this.sendToServer(Commands.C1998, this.getBytes().writeInt32(hallLevel));
  }

  // The functions that claim a gift return false while the last request for that gift hasn't been answered.
  sendRuvoHallGetReward(id: number): boolean {
    return this.claim(Commands.C2567, id);
  }

  sendRuvoMemberGetReward(id: number): boolean {
    return this.claim(Commands.C2570, id);
  }

  sendKelvoFuliInfo(): void {
    this.sendToServer(Commands.C2571);
  }

  sendKelvoMemberGetReward(id: number): boolean {
    return this.claim(Commands.C2572, id);
  }

  sendPelvuInfo(): void {
    this.sendToServer(Commands.C2579);
  }

  sendPelvuGetReward(id: number): boolean {
    return this.claim(Commands.C2580, id);
  }

  private claim(command: Commands, gift: number): boolean {
    return this.sendToServer(command, this.getBytes().writeInt32(gift));
  }
}
