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
import { RoleModel } from '../../../model/role/RoleModel';
import { ServerStartActModel } from '../../activity/openServer/ServerStartActModel';
import { MiJingTowerModel } from '../../dungeon/realm/MiJingTowerModel';

/** A row of the table of improvements: something that makes the player stronger, for example better equipment. */
interface SystemUpgradeRow {
  name: string;
  /** The link that opens the window for this improvement. */
  operateLink: string;
  /**
   * Ids of other improvements. This one is listed only if one of them is listed, too. If the list is empty, there is
   * no such condition.
   */
  sameTime?: readonly number[];
}

declare module '../../../core/ConfigData' {
  interface ConfigTables {
    SystemUpgrade: Table<SystemUpgradeRow>;
  }
}

/** Ids of the improvements in the table. */
const Upgrade = {
  /** Claim the reward in the secret realm, an activity of the companions. */
  realmReward: 1,
  /** Claim the items that the secret realm has produced over time. */
  realmIncome: 2,
  strength: 3,
  quench: 4,
  soul: 5,
  artifact: 6,
  skill: 7,
  companionLevel: 8,
  companionStar: 9,
  /** Use items that give experience points. */
  experience: 11,
  branded: 12,
  /** Claim a reward for the player's level, which exists only in the first days of a server. */
  levelReward: 13,
};

/** Pairs of a group of red dots and an improvement. If the red dots are visible, the improvement is possible. */
const RED_GROUPS: readonly [group: RedGroupEnum, upgrade: number][] = [
  [RedGroupEnum.Strength, Upgrade.strength],
  [RedGroupEnum.Quench, Upgrade.quench],
  [RedGroupEnum.Soul, Upgrade.soul],
  [RedGroupEnum.Artifact, Upgrade.artifact],
  [RedGroupEnum.SkillUpgrade, Upgrade.skill],
];

/** The values of `type` and `subtype` of items that give experience points. */
const EXPERIENCE_TYPE = 0;
const EXPERIENCE_SUBTYPE = 12;
/** Milliseconds between the upgrade of a piece of equipment and the search for the next possible upgrade. */
const COMPOSE_DELAY_MS = 500;

/** Finds the improvements that the player can make now, for example better equipment. */
export class SystemUpgradeManager extends BaseClass {
  /** Id of the entry that offers the gifts for a first payment (recharge). */
  static readonly FIRST_CHARGE = 14;
  /** Ids of the improvements that are possible now. */
  private readonly upgrades = new Set<number>();

  constructor() {
    super();
    const bus = Observer.ins();
    for (const [group, upgrade] of RED_GROUPS)
      RedPointManager.ins().registCaller(group, (isRed) => this.updateCanUpList(upgrade, isRed), this);
    this.listenForCompanions();
    this.listenForItems();
    for (const event of [HeroCopyEvent.UPDATE_FACE_INFO, HeroCopyEvent.UPDATE_HANG_AWARD])
      bus.register(event, this, this.checkRealm);
    bus.register(KaiFuEvent.LEVEL_REWARD_STATE_UPDATE, this, this.checkLevelReward);
    bus.register(GameEvent.FUNC_HAS_OPEN, this, () => this.checkFirstCharge());
    bus.register(ActivityEvent.GET_SHOW_CHONG, this, this.checkFirstCharge);
    bus.register(ForgeEvent.COMPOSE_UP_BACK, this, this.onComposed);
  }

  private listenForCompanions(): void {
    const { ON_HERO_ZHENG_INFO, ON_HERO_TUJIAN_INFO, ON_HERO_STAR_INFO } = HeroEvent;
    const bus = Observer.ins();
    for (const event of [ON_HERO_ZHENG_INFO, ON_HERO_TUJIAN_INFO, ON_HERO_STAR_INFO])
      bus.register(event, this, this.checkCompanions);
    bus.register(HeroEvent.ON_HERO_LEVEL_INFO, this, () => this.checkCompanions());
  }

  private listenForItems(): void {
    // Many items may arrive at the same time. Look for improvements only once for all of them, in the next frame.
    const checkSoon = () => TimerManager.frameOnce(1, this, this.checkItems);
    const events = [
      ItemEvent.GET_BAG_GOODS,
      ItemEvent.GET_ITEM_CHANGE,
      MyselfEvent.MONEY_CHANGE,
      MyDetailService.UPDATE_ROLE_EQUIP,
      GameEvent.PLAYER_TURN_LEVEL_UP,
      operationEvents.PLAYER_LEVEL_UP,
    ] as string[];
    for (const event of events) Observer.ins().register(event, this, checkSoon);
  }

  /** Whether the player can make any improvement. With `refresh`, looks for new ones first. */
  canShowSysUpBtn(refresh = false): boolean {
    if (refresh) {
      this.checkCompanions();
      this.checkExperience();
      this.checkBranded();
      this.checkRealm();
      this.checkLevelReward();
      this.checkFirstCharge();
    }
    return this.upgrades.size > 0;
  }

  /** Ids of the improvements that are possible now, in the order in which they are listed. */
  get getCanUpList(): number[] {
    return [...this.upgrades].sort((a, b) => a - b);
  }

  /** Whether the list contains the gifts for a first payment (recharge). */
  get hasFirstCharge(): boolean {
    return this.upgrades.has(SystemUpgradeManager.FIRST_CHARGE);
  }

  /** Stores whether an improvement is possible. Does nothing if the table has no such improvement. */
  updateCanUpList(id: number, isPossible: boolean): void {
    if (!ConfigData.ins().SystemUpgrade[id] || isPossible === this.upgrades.has(id)) return;
    if (isPossible) this.upgrades.add(id);
    else this.upgrades.delete(id);
    Observer.ins().notify(GameEvent.SYSTEM_UP_CHANGED);
    // The gifts for a first payment are listed only together with certain improvements, so check that again.
    if (id !== SystemUpgradeManager.FIRST_CHARGE) this.checkFirstCharge();
  }

  /** Whether an improvement may be listed. If its column `sameTime` names others, one of those must be listed, too. */
  private checkCanShow(id: number): boolean {
    const row = ConfigData.ins().SystemUpgrade[id];
    if (!row) return false;
    return !row.sameTime?.length || row.sameTime.some((other) => this.upgrades.has(other));
  }

  private checkFirstCharge(): void {
    const id = SystemUpgradeManager.FIRST_CHARGE;
    const isOpen = ViewOpenManager.ins().isOpenByWinId(GConst.WINDOW_MODULE_SUPPORTGIFT);
    this.updateCanUpList(id, !ActivityModel.ins().firstRechargeDone() && isOpen && this.checkCanShow(id));
  }

  private checkCompanions(): void {
    this.updateCanUpList(Upgrade.companionLevel, HeroModel.ins().hasLevelRed());
    this.updateCanUpList(Upgrade.companionStar, HeroModel.ins().hasStarRed());
  }

  private checkBranded(): void {
    this.updateCanUpList(Upgrade.branded, YaoShuangEquipModel.ins().hasYaoShuangRed());
  }

  private checkRealm(): void {
    this.updateCanUpList(Upgrade.realmReward, MiJingTowerModel.ins().isRed());
    this.updateCanUpList(Upgrade.realmIncome, MiJingTowerModel.ins().hangHasRed());
  }

  private checkLevelReward(): void {
    this.updateCanUpList(Upgrade.levelReward, ServerStartActModel.ins().checkLevelRedPoint());
  }

  /** At the highest level, experience doesn't help the player any more. */
  private checkExperience(): void {
    const { job, level } = RoleModel.ins().info;
    const hasNextLevel = ConfigData.ins().PlayerLevelUpInfo[10_000 * job + level + 1] !== undefined;
    const items = BagModel.ins().getItemArrByType(EXPERIENCE_TYPE, EXPERIENCE_SUBTYPE);
    this.updateCanUpList(Upgrade.experience, hasNextLevel && items.length > 0);
  }

  /** Updates the improvements for which the player needs items. */
  private checkItems(): void {
    this.checkExperience();
    this.checkCompanions();
    this.checkBranded();
  }

  private onComposed(result: number): void {
    if (result === 0) TimerManager.once(COMPOSE_DELAY_MS, this, this.checkBranded);
  }
}
