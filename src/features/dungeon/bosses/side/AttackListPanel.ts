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
import type { ItemClick } from '../../../../toolkit';
import { BaseSceneManager } from '../../../../world/BaseSceneManager';
import { SceneEvent } from '../../../../world/events';
import { MainTaskManager } from '../../../task/MainTaskManager';
import { type PlayerTargetItem, Side } from './PlayerTargetItem';

const MOST = 5;
const [REFRESH_MS, NEAR_MS] = [100, 1000];
const PLAYERS = 3;

/** Bosses come first, then elites, then all others. */
const rankOf = ({ info }: Monster): number => {
  const kind = info?.bosstype ?? 0;
  return kind >= 2 && kind <= 16 ? 0 : kind >= 17 ? 1 : 2;
};

/** Who can be fought there: the living, but for the player's own. */
const living = <Avatar extends SceneFightAvatar>(kind: AnimaType): Avatar[] =>
  (BaseSceneManager.assets.findNearObjs(kind) as Avatar[]).filter(
    (one) => one.info && one.info.hp > 0 && !one.isDead() && !one.info.isMine,
  );

/** On which side somebody stands in the fight for a world boss. */
function sideOf(person: WorldBossPeopleData | undefined): Side {
  if (person?.state === PeopleState.owner) return Side.owner;
  const own = WorldBossModel.ins().self;
  return person && isSupporter(person) && person.flag === own?.flag ? Side.ally : Side.rival;
}

/** Whom the player can attack here, the most important and nearest first; a click does it. */
export class AttackListPanel extends Panel(UI_AttackList) {
  private kind = 0;
  private target = 0;
  /** A refresh is on its way. */
  private isDue = false;
  private listDatas: readonly SceneFightAvatar[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.m_list.itemRenderer = (i, cell) => this.showRow(this.listDatas[i], cell as PlayerTargetItem);
    this.m_list.listen<ItemClick>('clickItem', this, ({ index }) => this.attack(this.listDatas[index]));
    // Also while another list shows: this one marks whoever is attacked as soon as it opens.
    Observer.ins().register(SceneEvent.UPDATE_ATTACK, this, (target) => {
      this.target = target;
      if (this.isShown) this.refreshSoon();
    });
  }

  initPanel(isActive = true): void {
    if (isActive) this.show();
    else this.hide();
  }

  override onShown(): void {
    const { scope } = this;
    for (const event of [
      ...[operationEvents.REMOVE_MONSTER, operationEvents.GET_REVIVE, operationEvents.PK_MODE_CHANGED],
      ...[SceneEvent.GET_OBJ_DEADED, SceneEvent.GET_OBJ_APPEAR, SceneEvent.OTHER_PLAYER_UPDATE],
      ...[BossBloodEvent.UPDATE_MONSTER_HP, BattleBossEvent.UPDATE_ON_WBMAP_PEOPLE],
    ])
      scope.on<unknown[]>(event, this.refreshSoon);
    // Who is near changes without a word.
    scope.loop(NEAR_MS, this.refresh);
  }

  override onHide(): void {
    this.isDue = false;
    this.listDatas = [];
    this.m_list.numItems = 0;
  }

  /** Monsters (2) or players (3). */
  upAttType(kind: number): void {
    this.kind = kind;
    this.refresh();
  }

  /** Blows come thick and fast: the list is drawn once for many. */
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
    // Without anybody the map has only just opened, or the fight is over.
    if (this.listDatas.length > 0) this.guideToBoss();
  }

  private findTargets(): SceneFightAvatar[] {
    const isBossMap = BaseSceneManager.OnWorldBossMap;
    if (!isBossMap && this.kind === PLAYERS)
      return GConst.pkMode === GConst.PK_MODE0
        ? []
        : living<ScenePlayer>(AnimaType.Player).filter((one) => canAttakPlayerByPKModel(one));
    const monsters = living<Monster>(AnimaType.Monster).sort((a, b) => rankOf(a) - rankOf(b));
    if (!isBossMap || monsters.length === 0) return monsters;
    const states = new Map(WorldBossModel.ins().OnWorldBossPeople.map(({ id, state }) => [id, state]));
    const stateOf = ({ id }: SceneFightAvatar) => states.get(id) ?? Number.MAX_SAFE_INTEGER;
    const players = [BaseSceneManager.myPlayer, ...living<ScenePlayer>(AnimaType.Player)];
    return [...monsters, ...players.sort((a, b) => stateOf(a) - stateOf(b))];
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

  /** On the map of a task's boss it becomes the player's once his rival is gone. */
  private guideToBoss(): void {
    const task = MainTaskManager.ins();
    if (!task.isWorldBossMap() || this.listDatas.length >= 3) return;
    const { name } = RoleModel.ins().info;
    if (task.OwnerName === name || this.listDatas.some(({ info }) => info?.name === task.playName)) return;
    task.OwnerName = name;
    Observer.ins().notify(BossBloodEvent.UPDATE_GUIDE_BOSS_OWNER);
  }
}
