import { BattleBossEvent, BattleBossMapType } from '../../../../core/events/BattleBossEvent';
import { notices } from '../../../../core/notices';
import { numberOf, parseObject } from '../../../../core/parseJson';
import { WorldBossModel } from '../../../../model/boss/WorldBossModel';
import { journey } from '../../../../model/map/journey';
import { RoleModel } from '../../../../model/role/RoleModel';
import { BaseService } from '../../../../net/BaseService';
import { Commands } from '../../../../net/Commands';
import type { GameByteArray } from '../../../../net/GameByteArray';

const ENTERED = 0;
/** Why somebody can't go to a boss, and why not to a member of the guild there. */
const REFUSALS: Record<number, string> = {
  1: '等级不足,请继续努力',
  2: '转生不足,请继续努力',
  3: '该领主尚未复活，无法传送',
  4: '目前挑战次数不足',
  5: '已经地图里,请勿重复点击',
};
const HELP_REFUSALS: Record<number, string> = {
  4: '等级不足,无法进行协助',
  5: '转生不足,无法进行协助',
  6: '该玩家已退出地图，无法进行协助',
  7: 'boss已死亡，无法进行协助',
};
/** The fight was somebody else's: there is nothing to tell. */
const NO_RESULT = 2;

/** Leads to the bosses whom all fight together, tells who is there, and calls for help. */
export class WorldBossService extends BaseService {
  constructor() {
    super();
    this.question([Commands.C2700, Commands.C2704], 'oneAtATime');
    const handlers = [
      [Commands.C2699, this.onDrops],
      [Commands.C2700, this.onEntered],
      [Commands.C2701, this.onEntries],
      [Commands.C2702, this.onReturns],
      [Commands.C2703, this.onResult],
      [Commands.C2704, this.onHelping],
      [Commands.C2706, this.onLeft],
      [Commands.C2707, this.onCalls],
      [Commands.C2708, this.onPeople],
    ] as const;
    for (const [command, handler] of handlers)
      this.regNetMsg(command, (_command, payload) => handler.call(this, payload));
  }

  /** Goes to a boss. */
  enter(index: number): void {
    journey.leave(() => this.sendToServer(Commands.C2700, this.getBytes().writeInt32(index)));
  }

  /** Asks how often the player may still come. */
  askForEntries(): void {
    this.sendToServer(Commands.C2701);
  }

  /** Asks which bosses live. */
  askWhoLives(): void {
    this.sendToServer(Commands.C2702);
  }

  /** Goes to help a member of the guild. */
  goToHelp(player: number, boss: number): void {
    journey.leave(() => {
      this.sendToServer(Commands.C2704, this.getBytes().writeInt32(player).writeInt32(boss));
    });
  }

  /** Calls the guild to a cell. */
  callForHelp(x: number, y: number): void {
    if (RoleModel.ins().info.guildid)
      this.sendToServer(Commands.C2705, this.getBytes().writeInt32(x).writeInt32(y));
    else notices.tip('请先加入公会');
  }

  /** Leaves the boss's map. */
  leave(): void {
    journey.leaveUnasked(() => this.sendToServer(Commands.C2706));
  }

  /** Asks who of the guild calls for help. */
  askWhoCalls(): void {
    this.sendToServer(Commands.C2707);
  }

  private onDrops(payload: GameByteArray): void {
    WorldBossModel.ins().wbDorpItemList = payload.readList(payload.readInt32(), () => [
      payload.readInt32(),
      payload.readInt32(),
    ]);
  }

  private onEntered(payload: GameByteArray): void {
    const result = payload.readByte();
    if (result !== ENTERED) {
      if (REFUSALS[result]) notices.tip(REFUSALS[result]);
      return;
    }
    this.askWhoCalls();
    this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.worldMap);
  }

  private onEntries(payload: GameByteArray): void {
    const told = parseObject(payload.readUTFString());
    if (!told) return;
    WorldBossModel.ins().worldBossTime = {
      used: numberOf(told.enter_num),
      recoverAt: numberOf(told.recover_time),
      recovers: numberOf(told.recover_num),
    };
    this.notify(BattleBossEvent.UPDATE_WORLD_PANEL);
  }

  private onReturns(payload: GameByteArray): void {
    const model = WorldBossModel.ins();
    const times = payload.readList(
      payload.readInt32(),
      () => [payload.readInt32(), payload.readInt32()] as const,
    );
    model.bossAlivedata = new Map([...model.bossAlivedata, ...times]);
    this.notify(BattleBossEvent.UPDATE_ON_WB_FACE);
  }

  private onResult(payload: GameByteArray): void {
    const [map, owner] = [payload.readInt32(), payload.readInt32()];
    if (owner === NO_RESULT) this.leave();
    else this.notify(BattleBossEvent.WB_BOSS_SHOW_RESULT, map, owner === 0);
  }

  private onHelping(payload: GameByteArray): void {
    const code = payload.readUint8();
    if (HELP_REFUSALS[code]) notices.tip(HELP_REFUSALS[code]);
    else if (code === ENTERED) this.notify(BattleBossEvent.GO_INTO_BOSS_MAP, BattleBossMapType.worldMap);
  }

  private onLeft(): void {
    this.notify(BattleBossEvent.WB_BOSS_QUIT_MAP);
  }

  private onCalls(payload: GameByteArray): void {
    const calls = payload.readList(payload.readInt32(), () => ({
      id: payload.readInt32(),
      level: payload.readInt32(),
      job: payload.readInt32(),
      mapId: payload.readInt32(),
      x: payload.readInt32(),
      y: payload.readInt32(),
      name: payload.readUTFString(),
    }));
    // A list with a hole in it tells nothing.
    if (calls.some(({ id }) => id === 0)) return;
    WorldBossModel.ins().worldBossHelpList = calls;
    this.notify(BattleBossEvent.UPDATE_GUILD_SHOW);
  }

  private onPeople(payload: GameByteArray): void {
    WorldBossModel.ins().OnWorldBossPeople = payload.readList(payload.readInt32(), () => ({
      id: payload.readInt32(),
      state: payload.readInt32(),
      level: payload.readInt32(),
      job: payload.readInt32(),
      name: payload.readUTFString(),
      flag: payload.readInt32(),
    }));
    this.notify(BattleBossEvent.UPDATE_ON_WBMAP_PEOPLE);
  }
}
