import { BattleBossEvent } from '../../../../core/events/BattleBossEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { GConst } from '../../../../core/GConst';
import { AnimaType } from '../../../../core/kinds';
import { Observer } from '../../../../core/Observer';
import { Panel } from '../../../../core/windows/Panel';
import type { Monster } from '../../../../figures/avatar/Monster';
import type { SceneFightAvatar } from '../../../../figures/avatar/SceneFightAvatar';
import type { ScenePlayer } from '../../../../figures/avatar/ScenePlayer';
import { UI_AttackList } from '../../../../gen/Main';
import {
  isSupporter,
  PeopleState,
  WorldBossModel,
  type WorldBossPeopleData,
} from '../../../../model/boss/WorldBossModel';
import { RoleModel } from '../../../../model/role/RoleModel';
import { canAttakPlayerByPKModel } from '../../../../play/battle/attackRules';
import { BossBloodEvent } from '../../../../play/battle/BossBloodEvent';
import { TargetSelectManager } from '../../../../play/target/TargetSelectManager';
import { BaseSceneManager } from '../../../../world/BaseSceneManager';
import { SceneEvent } from '../../../../world/events';
import { MainTaskManager } from '../../../task/MainTaskManager';
import { type PlayerTargetItem, Side } from './PlayerTargetItem';

/** The list shows at most this many targets. */
const MOST = 5;
/** Milliseconds between a change and the update of the list, so that many hits cause only one update. */
const REFRESH_MS = 100;
/** Milliseconds between two updates without an event. They are necessary because other players and monsters move. */
const UPDATE_MS = 1000;
/** Value of `kind` when the list shows players. */
const PLAYERS = 3;

/** Rank of a monster in the list: bosses come first, then elite monsters, then all others. */
function rankOf({ info }: Monster): number {
  const bossType = info?.bosstype ?? 0;
  if (bossType >= 17) return 1;
  return bossType >= 2 ? 0 : 2;
}

/** The living players or monsters near the own player. His own followers are left out. */
const findLiving = <Avatar extends SceneFightAvatar>(type: AnimaType): Avatar[] =>
  (BaseSceneManager.assets.findNearObjs(type) as Avatar[]).filter(
    (avatar) => avatar.info && avatar.info.hp > 0 && !avatar.isDead() && !avatar.info.isMine,
  );

/** The side of a player in the fight for a world boss. */
function sideOf(person: WorldBossPeopleData | undefined): Side {
  if (person?.state === PeopleState.owner) return Side.owner;
  const own = WorldBossModel.ins().self;
  return person && isSupporter(person) && person.flag === own?.flag ? Side.ally : Side.rival;
}

/** Lists the monsters or players that the player can attack. A click on one attacks it. */
export class AttackListPanel extends Panel(UI_AttackList) {
  /** 2 for monsters, 3 for players. */
  private kind = 0;
  /** Id of the attacked monster or player. */
  private target = 0;
  /** Whether an update is going to run after `REFRESH_MS`. */
  private isDue = false;
  private listDatas: readonly SceneFightAvatar[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => this.showRow(this.listDatas[i], cell);
    this.m_list.listen('clickItem', this, ({ index }) => this.attack(this.listDatas[index]));
    // This listener also works while the panel is hidden, so that the right target is marked when it opens.
    Observer.ins().register(SceneEvent.UPDATE_ATTACK, this, this.onTarget);
  }

  initPanel(isActive = true): void {
    if (isActive) this.show();
    else this.hide();
  }

  override onShown(): void {
    const { scope } = this;
    for (const event of [
      operationEvents.REMOVE_MONSTER,
      operationEvents.GET_REVIVE,
      operationEvents.PK_MODE_CHANGED,
      SceneEvent.GET_OBJ_DEADED,
      SceneEvent.GET_OBJ_APPEAR,
      SceneEvent.OTHER_PLAYER_UPDATE,
      BossBloodEvent.UPDATE_MONSTER_HP,
      BattleBossEvent.UPDATE_ON_WBMAP_PEOPLE,
    ])
      scope.on<unknown[]>(event, this.refreshSoon);
    scope.loop(UPDATE_MS, this.refresh);
  }

  override onHide(): void {
    this.isDue = false;
    this.listDatas = [];
    this.m_list.numItems = 0;
  }

  /** Chooses what the list shows: 2 for monsters, 3 for players. */
  upAttType(kind: number): void {
    this.kind = kind;
    this.refresh();
  }

  /** The player attacks another target. */
  private onTarget(target: number): void {
    this.target = target;
    if (this.isShown) this.refreshSoon();
  }

  private refreshSoon(): void {
    if (this.isDue) return;
    this.isDue = true;
    this.scope.once(REFRESH_MS, this.refreshNow);
  }

  private refreshNow(): void {
    this.isDue = false;
    this.refresh();
  }

  private refresh(): void {
    this.listDatas = this.findTargets().slice(0, MOST);
    this.m_none.visible = this.listDatas.length === 0;
    this.m_list.numItems = this.listDatas.length;
    // An empty list says nothing about the rival: the map has only just opened, or the fight is over.
    if (this.listDatas.length > 0) this.checkRival();
  }

  /** The targets in the order of the list. On the map of a world boss, it shows monsters and players together. */
  private findTargets(): SceneFightAvatar[] {
    const isBossMap = BaseSceneManager.OnWorldBossMap;
    if (!isBossMap && this.kind === PLAYERS) return findPlayers();
    const monsters = findLiving<Monster>(AnimaType.Monster).sort((a, b) => rankOf(a) - rankOf(b));
    if (!isBossMap || monsters.length === 0) return monsters;
    return [...monsters, ...findBossFighters()];
  }

  private showRow(avatar: SceneFightAvatar, row: PlayerTargetItem): void {
    const person = WorldBossModel.ins().OnWorldBossPeople.find(({ id }) => id === avatar.id);
    const side = avatar.type === AnimaType.Monster ? Side.monster : sideOf(person);
    const isAttacked = avatar.id === this.target && TargetSelectManager.ins().getLockObj() !== null;
    if (avatar.info) row.upData(avatar.info, side, isAttacked);
  }

  private attack(avatar: SceneFightAvatar | undefined): void {
    if (!avatar || avatar.isDead() || avatar === BaseSceneManager.myPlayer) return;
    this.target = avatar.id;
    TargetSelectManager.ins().changeLockTarget(avatar, true, true);
    this.refresh();
  }

  /**
   * The boss of the main task belongs to a scripted rival until the server names an owner. When the rival is gone, the
   * player becomes its owner. Announces when the player owns the boss.
   */
  private checkRival(): void {
    const task = MainTaskManager.ins();
    const { name } = RoleModel.ins().info;
    if (!task.isWorldBossMap() || task.OwnerName === name) return;
    const owner = WorldBossModel.ins().worldBossBelongName;
    const isRivalHere = this.listDatas.some(({ info }) => info?.name === task.playName);
    const isRivalGone = !owner && !isRivalHere && this.listDatas.length < 3;
    if (owner !== name && !isRivalGone) return;
    task.OwnerName = name;
    Observer.ins().notify(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER);
  }
}

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_AttackList.URL]: AttackListPanel;
  }
}

/** The players whom the own player may attack. In the peaceful attack mode there are none. */
function findPlayers(): ScenePlayer[] {
  if (GConst.pkMode === GConst.PK_MODE0) return [];
  return findLiving<ScenePlayer>(AnimaType.Player).filter((player) => canAttakPlayerByPKModel(player));
}

/** All players near a world boss, the own player included. The owner comes first, and helpers come last. */
function findBossFighters(): SceneFightAvatar[] {
  const states = new Map(WorldBossModel.ins().OnWorldBossPeople.map(({ id, state }) => [id, state]));
  const stateOf = ({ id }: SceneFightAvatar) => states.get(id) ?? Number.MAX_SAFE_INTEGER;
  const players = [BaseSceneManager.myPlayer, ...findLiving<ScenePlayer>(AnimaType.Player)];
  return players.sort((a, b) => stateOf(a) - stateOf(b));
}
