import { GameEvent } from '../core/events/GameEvent';
import { GConst } from '../core/GConst';
import { Hook } from '../core/Hook';
import { notices } from '../core/notices';
import { parseList } from '../core/parseJson';
import { BaseService } from '../net/BaseService';
import { Commands } from '../net/Commands';
import type { GameByteArray } from '../net/GameByteArray';
import { AnimaType } from '../scene/kinds';
import { SceneBasePro, SceneMonsterPro, ScenePlayerPro } from '../scene/records';
import { ClientMovieManager } from './ClientMovieManager';

const TRANSFER_REFUSED: Record<number, string> = {
  2: '当前等级不够，无法传送',
  3: ' 当前正在运镖，无法切换地图',
  4: '目标地图位置不可传送',
};

/** What the server says of the map and those on it, and what the own player asks there. */
export class SceneService extends BaseService {
  /** The own player's record on the map; never replaced. */
  readonly mySceneInfo = new ScenePlayerPro();
  readonly ownInfoCame = new Hook();
  readonly appeared = new Hook<[record: SceneBasePro]>();
  readonly disappeared = new Hook<[id: number, kind: AnimaType]>();
  readonly moved = new Hook<[id: number, x: number, y: number, type: number]>();
  readonly forced = new Hook<[x: number, y: number]>();
  readonly transferred = new Hook<[scene: number, x: number, y: number]>();
  private isFirstRequest = true;

  constructor() {
    super();
    this.regNetMsg(Commands.C1500, this.onOwnInfo);
    this.regNetMsg(Commands.C1501, this.onAppear);
    this.regNetMsg(Commands.C1502, (_command, payload) =>
      this.disappeared.run(payload.readUint32(), payload.readUint8()),
    );
    this.regNetMsg(Commands.C1503, this.onMove);
    this.regNetMsg(Commands.C1504, (_command, payload) =>
      this.forced.run(payload.readUint16(), payload.readUint16()),
    );
    this.regNetMsg(Commands.C1505, this.onTransfer);
  }

  /** Asks for the own record, and by that for everybody around. */
  reqMySceneInfo(): void {
    this.sendToServer(Commands.C1500);
    if (!this.isFirstRequest) return;
    this.isFirstRequest = false;
    this.notify(GameEvent.INPUT_GAME_OK);
  }

  sendMove(x: number, y: number, type: number): void {
    this.sendToServer(Commands.C1503, this.getBytes().writeInt16(x).writeInt16(y).writeByte(type));
  }

  goOtherMap(scene: number, x: number, y: number): void {
    this.sendToServer(Commands.C1505, this.getBytes().writeInt16(scene).writeInt16(x).writeInt16(y));
  }

  clickPort(id: number): void {
    const port = ClientMovieManager.ins()
      .getPortsBySceneId()
      .find((one) => one.id === id);
    if (port) this.goOtherMap(port.info.jScreenId, port.info.jRepopX, port.info.jRepopY);
  }

  private onOwnInfo(_command: number, payload: GameByteArray): void {
    const [record] = parseList(payload.readUTFString()) ?? [];
    if (!record) return;
    this.mySceneInfo.parse(record as Record<string, unknown>);
    GConst.MYID = this.mySceneInfo.id;
    GConst.MYJOB = this.mySceneInfo.job;
    GConst.MY_SEX = this.mySceneInfo.sex;
    this.ownInfoCame.run();
  }

  private onAppear(_command: number, payload: GameByteArray): void {
    const head = {
      id: payload.readUint32(),
      x: payload.readUint16(),
      y: payload.readUint16(),
      dir: payload.readByte(),
    };
    const kind: AnimaType = payload.readByte();
    const record = readBody(kind, payload);
    if (record) this.appeared.run(Object.assign(record, head));
  }

  private onMove(_command: number, payload: GameByteArray): void {
    const [id, x, y] = [payload.readUint32(), payload.readUint16(), payload.readUint16()];
    this.moved.run(id, x, y, payload.readByte());
  }

  private onTransfer(_command: number, payload: GameByteArray): void {
    const result = payload.readByte();
    if (result === 0) this.transferred.run(payload.readUint16(), payload.readUint16(), payload.readUint16());
    else if (TRANSFER_REFUSED[result]) notices.tip(TRANSFER_REFUSED[result]);
  }
}

/** What follows the head of an appearing object; nothing for kinds that have no figure yet. */
function readBody(kind: AnimaType, payload: GameByteArray): SceneBasePro | null {
  if (kind === AnimaType.Player) return readPlayer(payload);
  if (kind === AnimaType.Monster) return readMonster(payload);
  if (kind !== AnimaType.Effect && kind !== AnimaType.Collection) return null;
  const record = new SceneBasePro(kind);
  record.entry = record.resID = payload.readUint16();
  record.name = payload.readUTFString();
  return record;
}

function readPlayer(payload: GameByteArray): ScenePlayerPro {
  const record = new ScenePlayerPro();
  record.state = payload.readByte();
  payload.readUint32();
  record.hp = payload.readUint32();
  record.maxhp = payload.readUint32();
  record.level = payload.readUint16();
  record.sex = payload.readByte();
  record.job = payload.readByte();
  record.name = payload.readUTFString();
  record.clothtid = payload.readUint32();
  record.swordid = payload.readUint32();
  return record;
}

function readMonster(payload: GameByteArray): SceneMonsterPro {
  const record = new SceneMonsterPro();
  record.state = payload.readByte();
  payload.readUint32();
  record.hp = payload.readUint32();
  record.maxhp = payload.readUint32();
  record.name = payload.readUTFString();
  record.clothtid = payload.readUint32();
  record.swordid = payload.readUint32();
  record.isBoss = payload.readUint32() > 0;
  record.level = payload.readUint16();
  record.ownerId = payload.readUint32();
  record.entry = payload.readUint32();
  return record;
}
