import { ItemConst } from '../../../core/constants/ItemConst';
import { operationEvents } from '../../../core/events/operationEvents';
import { PetEvent } from '../../../core/events/PetEvent';
import { PetModel } from '../../../model/companion/PetModel';
import { ItemService } from '../../../model/item/ItemService';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';
import { MsgTipManager } from '../../messages/MsgTipManager';

/** What a request with command `C2164` wants: to know which pet follows the player, or to choose it. */
const Follower = { ask: 0, choose: 1 } as const;

/** Sends the requests for pets, and stores the data that the server sends about them. */
export class PetService extends BaseService {
  constructor() {
    super();
    this.question(Commands.C2162, 'oneAtATime', Commands.C2160);
    this.regOnce(Commands.C2163);
    this.regNetMsg(Commands.C2160, this.onPets);
    this.regNetMsg(Commands.C2161, this.onSkins);
    this.regNetMsg(Commands.C2162, this.onFollower);
    this.ignoreReplies(Commands.C2163);
    this.regNetMsg(Commands.C2164, this.onFollowerAndSkin);
  }

  /** Asks for everything about the player's pets. */
  initReq(): void {
    this.askForPets();
    this.askForSkins();
    this.askForFollower();
  }

  askForPets(): void {
    this.sendToServer(Commands.C2160);
  }

  askForSkins(): void {
    this.sendToServer(Commands.C2161);
  }

  /** Activates a pet, or raises its level. */
  raise(pet: number): void {
    this.sendToServer(Commands.C2162, this.getBytes().writeUint32(pet));
  }

  changeSkin(pet: number): void {
    this.sendToServer(Commands.C2163, this.getBytes().writeUint32(pet));
  }

  /** Asks which pet follows the player. */
  askForFollower(): void {
    this.sendToServer(Commands.C2164, this.getBytes().writeUint32(Follower.ask).writeUint32(0));
  }

  /** Lets a pet follow the player, in place of the present one. */
  chooseFollower(pet: number): void {
    this.sendToServer(Commands.C2164, this.getBytes().writeUint32(Follower.choose).writeUint32(pet));
  }

  private onPets(_command: number, payload: GameByteArray): void {
    const model = PetModel.ins();
    for (let left = payload.readUint16(); left > 0; left--)
      model.upPetData(payload.readInt32(), payload.readInt32());
    model.setTrial(payload.readInt32());
    this.notify(PetEvent.UPDATE_LIMITED_PET);
    this.notify(PetEvent.UPDATE_PET_CREATE_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
    this.presentActivated();
  }

  /** Presents the pet that the player has just activated with an item from the bag. */
  private presentActivated(): void {
    if (!ItemService.ins().isActivationPet) return;
    ItemService.ins().isActivationPet = false;
    const row = PetModel.ins().getPetVoByNeedItem(ItemConst.PET_ZHAN_JI);
    if (row) MsgTipManager.ins().showGetPreView({ type: 1, index: row.mod });
  }

  private onSkins(_command: number, payload: GameByteArray): void {
    for (let left = payload.readUint16(); left > 0; left--)
      PetModel.ins().upHSkinData(payload.readInt32(), payload.readInt32());
    this.notify(PetEvent.UPDATE_PET_SKIN_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  private onFollower(_command: number, payload: GameByteArray): void {
    PetModel.ins().showPetId = payload.readInt32();
    this.notify(PetEvent.UPDATE_LIMITED_PET);
  }

  private onFollowerAndSkin(_command: number, payload: GameByteArray): void {
    PetModel.ins().showPetId = payload.readInt32();
    PetModel.ins().showPetSkinId = payload.readInt32();
    this.notify(PetEvent.UPDATE_PET_SKIN_INFO);
    this.notify(PetEvent.UPDATE_LIMITED_PET);
  }
}
