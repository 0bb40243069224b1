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

/** Tells the pop-up `showGetPreView` that it presents a companion or a pet. */
const FOLLOWER_PREVIEW = 1;

/** Sends the requests for pets, and stores the data that the server sends about them. */
export class PetService extends BaseService {
  constructor() {
    super();
    // The server answers the request to activate or level up a pet with the new list of pets (`C2160`). Until then, the
    // player can't send another one.
    this.question(Commands.C2162, 'oneAtATime', Commands.C2160);
    // The request to change a pet's skin. Its answer contains nothing new.
    this.regOnce(Commands.C2163);
    this.ignoreReplies(Commands.C2163);

    this.regNetMsg(Commands.C2160, this.onPets);
    this.regNetMsg(Commands.C2161, this.onSkins);
    this.regNetMsg(Commands.C2162, this.onFollower);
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

  /** Belongs to the protocol, but no window sends it. */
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

  /** Stores the levels of the player's pets, and when the loan of a pet ends. */
  private onPets(_command: number, payload: GameByteArray): void {
    const model = PetModel.ins();
    for (let left = payload.readUint16(); left > 0; left--) {
      const pet = payload.readInt32();
      const level = payload.readInt32();
      model.upPetData(pet, level);
    }
    const loanEnd = payload.readInt32();
    model.setTrial(loanEnd);
    this.notify(PetEvent.UPDATE_LIMITED_PET);
    this.notify(PetEvent.UPDATE_PET_CREATE_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
    this.presentActivated();
  }

  /**
   * Presents the pet that the player has just activated with an item from the bag. Only the item `PET_ZHAN_JI` sets
   * `isActivationPet`, so the pet is the one that costs this item.
   */
  private presentActivated(): void {
    if (!ItemService.ins().isActivationPet) return;
    ItemService.ins().isActivationPet = false;
    const pet = PetModel.ins().getPetVoByNeedItem(ItemConst.PET_ZHAN_JI);
    if (pet) MsgTipManager.ins().showGetPreView({ type: FOLLOWER_PREVIEW, index: pet.mod });
  }

  /** Stores the levels of the skins that the player's pets can wear. */
  private onSkins(_command: number, payload: GameByteArray): void {
    for (let left = payload.readUint16(); left > 0; left--) {
      const skin = payload.readInt32();
      const level = payload.readInt32();
      PetModel.ins().upHSkinData(skin, level);
    }
    this.notify(PetEvent.UPDATE_PET_SKIN_INFO);
    this.notify(operationEvents.THE_RED_UPDATE);
  }

  /** Stores which pet follows the player. As a request, the same command activates or levels up a pet. */
  private onFollower(_command: number, payload: GameByteArray): void {
    PetModel.ins().showPetId = payload.readInt32();
    this.notify(PetEvent.UPDATE_LIMITED_PET);
  }

  /** Stores which pet follows the player, and which skin it wears. */
  private onFollowerAndSkin(_command: number, payload: GameByteArray): void {
    PetModel.ins().showPetId = payload.readInt32();
    PetModel.ins().showPetSkinId = payload.readInt32();
    this.notify(PetEvent.UPDATE_PET_SKIN_INFO);
    this.notify(PetEvent.UPDATE_LIMITED_PET);
  }
}
