import { GrowEvent } from '../../../core/events/GrowEvent';
import { VipEvent } from '../../../core/events/VipEvent';
import { NeiGongInfo } from '../../../core/records/NeiGongInfo';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { RoleModel } from '../../../model/role/RoleModel';
import { BaseService } from '../../../net/BaseService';
import { Commands } from '../../../net/Commands';
import type { GameByteArray } from '../../../net/GameByteArray';

/** Number of stages in a layer of the leg soul. */
const PER_LAYER = 8;

/** Keeps the player's inner power and his leg soul (two kinds of progress), which the server sends. */
export class GrowService extends BaseService {
  neiGong: NeiGongInfo | undefined;
  /** Number of stages of the leg soul that the player has reached. */
  legHunid = 0;
  /** The layer that the leg soul has reached, from 1. */
  legHunlayer = 0;
  /** The stage that the leg soul has reached in its layer. */
  legHunindex = 0;

  constructor() {
    super();
    this.regNetMsg(Commands.C3000, this.onLegSoul);
    this.regNetMsg(Commands.C3601, this.onNeiGong);
    this.regNetMsg(Commands.C1405, this.onNeiGongRaised);
  }

  private onLegSoul(_command: number, payload: GameByteArray): void {
    this.legHunlayer = payload.readUint8();
    this.legHunindex = payload.readUint8();
    this.legHunid = PER_LAYER * (this.legHunlayer - 1) + this.legHunindex;
    const { myPersonalInfo } = MyDetailService.ins();
    myPersonalInfo.setData(myPersonalInfo.index_longhun, this.legHunid);
  }

  private onNeiGong(_command: number, payload: GameByteArray): void {
    this.neiGong ??= new NeiGongInfo();
    this.neiGong.level = payload.readUint32();
    this.neiGong.interValue = payload.readUint32();
    this.neiGong.interRecover = payload.readUint32();
    this.neiGong.damageMinus = payload.readUint16();
    this.neiGong.damageAdd = payload.readUint32();
    RoleModel.ins().info.interreduce = this.neiGong.damageMinus;
    this.notify(GrowEvent.GET_NEIGONG_UPDATE);
    this.notify(VipEvent.GET_VIP_INFO);
  }

  private onNeiGongRaised(command: number, payload: GameByteArray): void {
    const result = payload.readUint8();
    this.notify(GrowEvent.UPDATE_NEIGONG_RESULT, result);
    if (result !== 0) this.showCmdError(command, result);
  }
}
