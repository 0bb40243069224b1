import { BaseClass } from '../../../core/BaseClass';
import { ConfigData, type Table } from '../../../core/ConfigData';
import { ActivityEvent } from '../../../core/events/ActivityEvent';
import { ForgeEvent } from '../../../core/events/ForgeEvent';
import { GameEvent } from '../../../core/events/GameEvent';
import { HeroCopyEvent } from '../../../core/events/HeroCopyEvent';
import { KaiFuEvent } from '../../../core/events/KaiFuEvent';
import { MyselfEvent } from '../../../core/events/MyselfEvent';
import { operationEvents } from '../../../core/events/operationEvents';
import { GConst } from '../../../core/GConst';
import { Observer } from '../../../core/Observer';
import { ViewOpenManager } from '../../../core/opening/ViewOpenManager';
import { TimerManager } from '../../../core/TimerManager';
import { HeroEvent } from '../../../model/companion/HeroEvent';
import { HeroModel } from '../../../model/companion/HeroModel';
import { ActivityModel } from '../../../model/day/ActivityModel';
import { YaoShuangEquipModel } from '../../../model/equipment/YaoShuangEquipModel';
import { BagModel } from '../../../model/item/BagModel';
import { ItemEvent } from '../../../model/item/events';
import { RedPointManager } from '../../../model/red/RedPointManager';
import { RedGroupEnum } from '../../../model/red/redIds';
import { MyDetailService } from '../../../model/role/MyDetailService';
import { ServerStartActModel } from '../../activity/openServer/ServerStartActModel';
import { MiJingTowerModel } from '../../dungeon/realm/MiJingTowerModel';

interface SystemUpgradeRow {
  name: string;
  /** Leads to where it is done. */
  operateLink: string;
  /** Shows only together with one of these; alone when there are none. */
  sameTime: readonly number[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SystemUpgrade: Table<SystemUpgradeRow>;
  }
}

const Hint = {
  realmReward: 1,
  realmIncome: 2,
  strength: 3,
  quench: 4,
  soul: 5,
  artifact: 6,
  skill: 7,
  level: 8,
  star: 9,
  experience: 11,
  branded: 12,
  race: 13,
};
const GROUPS: readonly [group: RedGroupEnum, hint: number][] = [
  [RedGroupEnum.Strength, Hint.strength],
  [RedGroupEnum.Quench, Hint.quench],
  [RedGroupEnum.Soul, Hint.soul],
  [RedGroupEnum.Artifact, Hint.artifact],
  [RedGroupEnum.SkillUpgrade, Hint.skill],
];
/** Things that give experience when used. */
const [OTHER, EXPERIENCE] = [0, 12];
const COMPOSE_MS = 500;

/** Knows what the player can improve right now. */
export class SystemUpgradeManager extends BaseClass {
  static readonly FIRST_CHARGE = 14;
  private readonly hints = new Set<number>();

  constructor() {
    super();
    const bus = Observer.ins();
    const points = RedPointManager.ins();
    for (const [group, hint] of GROUPS)
      points.registCaller(group, (isRed) => this.updateCanUpList(hint, isRed), this);
    for (const event of [
      HeroEvent.ON_HERO_ZHENG_INFO,
      HeroEvent.ON_HERO_TUJIAN_INFO,
      HeroEvent.ON_HERO_STAR_INFO,
    ])
      bus.register(event, this, this.checkCompanions);
    bus.register(HeroEvent.ON_HERO_LEVEL_INFO, this, () => this.checkCompanions());
    for (const event of [HeroCopyEvent.UPDATE_FACE_INFO, HeroCopyEvent.UPDATE_HANG_AWARD])
      bus.register(event, this, this.checkRealm);
    bus.register(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE, this, this.checkRaces);
    // Things come in many at a time, and with money: one look is enough.
    for (const event of [
      ...[ItemEvent.GET_BAG_GOODS, ItemEvent.GET_ITEM_CHANGE, MyselfEvent.MONEY_CHANGE],
      ...[MyDetailService.UPDATE_ROLE_EQUIP, GameEvent.PLAYER_TURN_LEVEL_UP, operationEvents.PLAYER_LEVEL_UP],
    ])
      bus.register(event as string, this, () => TimerManager.frameOnce(1, this, this.checkItems));
    bus.register(GameEvent.FUNC_HAS_OPEN, this, () => this.checkFirstCharge());
    bus.register(ActivityEvent.GET_SHOW_CHONG, this, this.checkFirstCharge);
    bus.register(ForgeEvent.COMPOSE_UP_BACK, this, (result) => {
      if (result === 0) TimerManager.once(COMPOSE_MS, this, this.checkBranded);
    });
  }

  /** Whether there is anything; `refresh` looks again first. */
  canShowSysUpBtn(refresh = false): boolean {
    if (refresh) {
      this.checkCompanions();
      this.checkBag();
      this.checkBranded();
      this.checkRealm();
      this.checkRaces();
      this.checkFirstCharge();
    }
    return this.hints.size > 0;
  }

  get getCanUpList(): number[] {
    return [...this.hints].sort((a, b) => a - b);
  }

  get hasFirstCharge(): boolean {
    return this.hints.has(SystemUpgradeManager.FIRST_CHARGE);
  }

  updateCanUpList(id: number, holds: boolean): void {
    if (!ConfigData.ins().SystemUpgrade[id] || holds === this.hints.has(id)) return;
    if (holds) this.hints.add(id);
    else this.hints.delete(id);
    Observer.ins().notify(GameEvent.SYSTEM_UP_CHANGED);
    if (id !== SystemUpgradeManager.FIRST_CHARGE) this.checkFirstCharge();
  }

  /** Whether one of those is listed that a hint wants beside it. */
  private checkCanShow(id: number): boolean {
    const row = ConfigData.ins().SystemUpgrade[id];
    if (!row) return false;
    return row.sameTime.length === 0 || row.sameTime.some((other) => this.hints.has(other));
  }

  private checkFirstCharge(): void {
    const id = SystemUpgradeManager.FIRST_CHARGE;
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT);
    this.updateCanUpList(id, !ActivityModel.ins().firstRechargeDone() && isOpen && this.checkCanShow(id));
  }

  private checkCompanions(): void {
    this.updateCanUpList(Hint.level, HeroModel.ins().hasLevelRed());
    this.updateCanUpList(Hint.star, HeroModel.ins().hasStarRed());
  }

  private checkBranded(): void {
    this.updateCanUpList(Hint.branded, YaoShuangEquipModel.ins().hasYaoShuangRed());
  }

  private checkRealm(): void {
    this.updateCanUpList(Hint.realmReward, MiJingTowerModel.ins().isRed());
    this.updateCanUpList(Hint.realmIncome, MiJingTowerModel.ins().hangHasRed());
  }

  private checkRaces(): void {
    this.updateCanUpList(Hint.race, ServerStartActModel.ins().checkLevelRedPoint());
  }

  private checkBag(): void {
    this.updateCanUpList(Hint.experience, BagModel.ins().getItemArrByType(OTHER, EXPERIENCE).length > 0);
  }

  /** Materials of companions and of the branded set may have come or gone. */
  private checkItems(): void {
    this.checkBag();
    this.checkCompanions();
    this.checkBranded();
  }
}
