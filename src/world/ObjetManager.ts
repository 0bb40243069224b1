import { BaseClass } from '../core/BaseClass';
import { DragonSoulEvent } from '../core/events/DragonSoulEvent';
import { GameEvent } from '../core/events/GameEvent';
import { KillDemonEvent } from '../core/events/KillDemonEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import type { DropPreview } from '../core/events/operationEvents';
import { operationEvents } from '../core/events/operationEvents';
import { TaskEvent } from '../core/events/TaskEvent';
import { Hook } from '../core/Hook';
import { AnimaType, MovieUIType } from '../core/kinds';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { TimerManager } from '../core/TimerManager';
import { Monster } from '../figures/avatar/Monster';
import { SceneAvatar } from '../figures/avatar/SceneAvatar';
import { type SceneNpc, TASK_EFFECT } from '../figures/avatar/SceneNpc';
import type { ScenePet } from '../figures/avatar/ScenePet';
import { ScenePlayer } from '../figures/avatar/ScenePlayer';
import { disguise } from '../figures/disguise';
import type { SceneCollect } from '../figures/movies/SceneCollect';
import { PoolAnimation } from '../figures/PoolAnimation';
import { MyDetailService } from '../model/role/MyDetailService';
import { RoleModel } from '../model/role/RoleModel';
import { SettingDataEvent } from '../model/settings/SettingDataEvent';
import type { GameByteArray } from '../net/GameByteArray';
import { onUpdatePro, type PropertyUpdate, paintName, updateFlagFightPlayerAttr } from './appearance';
import { BaseSceneManager } from './BaseSceneManager';
import { readAddedBuff, readBuffList, readRemovedBuff } from './buffMessages';
import { Drops } from './Drops';
import { SceneObjEvent } from './events';
import { GroundEffects } from './GroundEffects';
import { SceneService } from './SceneService';
import '../figures/pooled';
import {
  type SceneBasePro,
  SceneCollectPro,
  SceneCreaturePro,
  type SceneDropItem,
  SceneMonsterPro,
  ScenePlayerPro,
  SSceneHeroVO,
  SScenePetVO,
} from '../figures/records';
import type { SceneUnit } from '../figures/SceneUnit';

/** The most objects whose properties are updated at once. */
const MAX_NUM = 15;
/** Frames between two passes that update properties. */
const UPDATE_FRAMES = 2;
/** Id of the effect out of which the player's first companion comes. */
const HERO_ARRIVAL = 1592;
/** Frames between the companion's arrival and the effect. */
const ARRIVAL_FRAMES = 2;

/** The kinds of objects that may appear in large numbers. Their figures are built over several frames. */
const CROWDS = [AnimaType.Player, AnimaType.Monster];

/** Adds the objects that the server announces to the map, updates them, and removes them. */
export class ObjetManager extends BaseClass {
  /** Runs when a drop leaves the map, with its item id; 0 when it was never shown. */
  static readonly taken = new Hook<[itemId: number]>();
  /** Changed properties that aren't shown yet, by the object's id, the oldest first. */
  private mapUpdate = new Map<number, PropertyUpdate>();
  private readonly effects = new GroundEffects((id) =>
    this.onDisappearObj(BaseSceneManager.assets.getObj(id, AnimaType.Effect)),
  );
  private readonly drops = new Drops();
  /** Id of the NPC with the mark of a task over its head; 0 for none. */
  private lasTaskNpcId = 0;
  /** Whether the own player's next companion is his first one. It then arrives with an effect. */
  firtHeroPos = false;

  constructor() {
    super();
    const bus = Observer.ins();
    bus.register(operationEvents.REMOVE_MONSTER, this, this.getObjDisAppear);
    bus.register(operationEvents.BOSS_DROP_ITEMS_PREVIEW, this, this.showDrops);
    bus.register(operationEvents.PLAYER_LEVEL_UP, this, this.onLevelUp);
    bus.register(MyDetailService.MYDETAIL_INFO_UPDATE, this, this.showOwnHealth);
    bus.register(operationEvents.PK_MODE_CHANGED, this, this.updatePkMode);
    bus.register(MyselfEvent.MY_SCENE_INFO_AND_CFG_OVER, this, this.updatePkMode);
    bus.register(SettingDataEvent.SaveOneSuccess, this, this.onSettingOne);
    bus.register(TaskEvent.TASK_NPC_ID_EFFECT, this, this.markNpc);
    bus.register(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT, this.drops, this.drops.hold);
    bus.register(GameEvent.DABAO_EFFECT_OVER, this.drops, this.drops.showHeld);
    SceneService.ins().receiver = this;
  }

  /** Adds the object that a record describes. An object that is already there only moves, and keeps its old record. */
  getObjAppear(record: SceneBasePro | null): void {
    if (!record) return;
    const { assets } = BaseSceneManager;
    const { id, type, x, y } = record;
    const present = assets.getObj(id, type);
    if (present) {
      const hasMoved = present.logicPos.x !== x || present.logicPos.y !== y;
      if (hasMoved && present instanceof SceneAvatar) assets.place(present, x, y);
      assets.addObj(present);
      return;
    }
    if (type === AnimaType.Effect) {
      this.effects.show(record);
      return;
    }
    if (record instanceof SceneCreaturePro && isAlive(record)) assets.setDynamicBlock2(type, x, y, true);
    const build = () => assets.addObj(this.createFigure(record), record instanceof SceneCollectPro);
    if (CROWDS.includes(type)) assets.arrivals.add(id, type, build);
    else build();
  }

  /**
   * Removes an object. The server may name another kind than the one with which the object appeared: then it is found
   * by its id alone. NPCs and portals are never removed in this way, because they belong to the map.
   */
  getObjDisAppear([kind, id]: readonly [kind: number, id: number]): void {
    const { assets } = BaseSceneManager;
    const sameId = assets.getAllAnimation(id);
    const belongsToMap = sameId?.type === AnimaType.NPC || sameId?.type === AnimaType.Port;
    this.onDisappearObj(assets.getObj(id, kind) ?? (belongsToMap ? null : sameId));
  }

  onDisappearObj(object: SceneUnit | null | undefined): void {
    if (!object) return;
    const { id, type, logicPos, info } = object;
    const isOwnBeast = type === AnimaType.Monster && info instanceof SceneMonsterPro && info.isMine;
    if (isOwnBeast) Observer.ins().notify(SceneObjEvent.OWN_BEAST, [id, 0]);
    BaseSceneManager.assets.setDynamicBlock2(type, logicPos.x, logicPos.y, false);
    this.mapUpdate.delete(id);
    this.effects.forget(object);
    BaseSceneManager.assets.removeObj(id, type);
  }

  removeFireWall(): void {
    this.effects.removeFireWall();
  }

  /** Whether an object stands in a fire wall. */
  targetUnderHasFill(object: SceneUnit): boolean {
    return this.effects.isBurning(object.logicPos);
  }

  /** Whether a monster is a beast that the own player has summoned. */
  isMyMonster(id: number): boolean {
    const monster = BaseSceneManager.assets.getMonster(id);
    return monster instanceof Monster && monster.info?.isMine === true;
  }

  getItemAppear(record: SceneDropItem): void {
    this.drops.appear(record);
  }

  /** A drop has gone: a player has picked it up, or it has lain on the ground for too long. */
  getItemDisAppear(id: number): void {
    const itemId = this.drops.disappear(id);
    ObjetManager.taken.run(itemId);
    BaseSceneManager.assets.removeObj(id, AnimaType.ITEM);
    Observer.ins().notify(SceneObjEvent.REMOVE_ITEM, [id]);
  }

  /** Handles the server's answer when the own player has asked for a drop. */
  getItemPicked(id: number, isGranted: boolean): void {
    this.drops.onPicked(id, isGranted);
  }

  /** Keeps changed properties until the next pass. Several changes of one object are merged. */
  getUpdatePlayerPro(update: PropertyUpdate): void {
    if (this.mapUpdate.size === 0) TimerManager.frameLoop(UPDATE_FRAMES, this, this.applyUpdates);
    const earlier = this.mapUpdate.get(update.id);
    if (earlier) Object.assign(earlier, update);
    else this.mapUpdate.set(update.id, { ...update });
  }

  /**
   * Shows changes of an object at once instead of in the next pass, because a newer value is about to be
   * shown.
   */
  catchUp(id: number): void {
    const update = this.mapUpdate.get(id);
    if (!update) return;
    this.mapUpdate.delete(id);
    onUpdatePro(update);
  }

  /** The attack mode has changed: paints the names of all players in the colours of the new one. */
  updatePkMode(): void {
    for (const player of BaseSceneManager.assets.getObjsByType(AnimaType.Player)) {
      if (player instanceof ScenePlayer) paintName(player);
    }
  }

  /** Stores which player gets the rewards for a boss. */
  setBelong(monsterId: number, name: string): void {
    const { assets } = BaseSceneManager;
    const monster = assets.getMonster(monsterId);
    if (!(monster instanceof Monster) || !monster.info || monster.isDead()) return;
    const owner = assets.getObjsByType(AnimaType.Player).find((player) => player.info?.name === name);
    if (owner) monster.info.belongId = owner.id;
  }

  /** Sets which states hold a player or monster, for example whether it is paralysed. */
  setSkillState(id: number, bits: number): void {
    BaseSceneManager.assets.getAvatarFight(id)?.setSkillState(bits);
  }

  /** Runs every few frames while changes wait. */
  private applyUpdates(): void {
    let applied = 0;
    for (const id of this.mapUpdate.keys()) {
      if (applied === MAX_NUM) return;
      applied++;
      this.catchUp(id);
    }
    TimerManager.clear(this, this.applyUpdates);
  }

  setBuffList(payload: GameByteArray): void {
    readBuffList(payload);
  }

  addBuff(payload: GameByteArray): void {
    readAddedBuff(payload);
  }

  removeBuff(payload: GameByteArray): void {
    readRemovedBuff(payload);
  }

  /** Forgets what was shown on the last map, because another map begins. */
  reset(): void {
    this.effects.reset();
    this.drops.reset();
    this.mapUpdate.clear();
    TimerManager.clear(this, this.applyUpdates);
  }

  /** Takes a figure for a record from the pool; null for kinds that have none. */
  private createFigure(record: SceneBasePro): SceneUnit | null {
    if (BaseSceneManager.isMatchScene) disguise(record);
    if (record instanceof ScenePlayerPro) return createPlayer(record);
    // A pet's record is also a monster's: it must be recognised first.
    if (record instanceof SScenePetVO) return createPet(record);
    if (record instanceof SceneMonsterPro) return createMonster(record);
    if (record instanceof SSceneHeroVO) return this.createCompanion(record);
    return record instanceof SceneCollectPro ? createCollectable(record) : null;
  }

  private createCompanion(record: SSceneHeroVO): SceneAvatar {
    const hero = PoolAnimation.createHero();
    hero.setInfo(record);
    if (!record.isMine) return hero;
    hero.playCreateEff();
    if (this.firtHeroPos) {
      this.firtHeroPos = false;
      hero.visible = false;
      TimerManager.frameOnce(ARRIVAL_FRAMES, hero, showFirstCompanion, [hero]);
    }
    return hero;
  }

  /** Shows over a boss which items it may drop. */
  private showDrops(id: number, items: DropPreview[]): void {
    const monster = BaseSceneManager.assets.getMonster(id);
    if (monster instanceof Monster) monster.showBossDropList(items);
  }

  /** Shows the effect of a new level. `before` is the old level; 0 when the level is known for the first time. */
  private onLevelUp(before: number): void {
    if (before !== 0 && RoleModel.ins().info.level > before) BaseSceneManager.myPlayer.playLevel();
  }

  /** Shows the own player's new maximum health over his head. */
  private showOwnHealth(): void {
    const { myPlayer } = BaseSceneManager;
    const { maxhp } = RoleModel.ins().info;
    if (myPlayer.info && maxhp > 0 && myPlayer.info.maxhp !== maxhp)
      myPlayer.updateHp(myPlayer.info.hp, maxhp);
  }

  private onSettingOne(key: string, value: unknown): void {
    if (key === 'showFireWall') this.effects.showFireWalls(value === true);
  }

  /** Shows the mark of a task over an NPC, and removes it from the last one. 0 shows none. */
  private markNpc(id: number): void {
    findNpc(this.lasTaskNpcId)?.updateTaskEffect(0);
    this.lasTaskNpcId = id;
    findNpc(id)?.updateTaskEffect(TASK_EFFECT);
  }
}

/** Whether a figure lives. In the states 1 to 3 it is dying or dead. */
const isAlive = ({ state }: SceneBasePro) => state === 0 || state > 3;

const findNpc = (id: number) => BaseSceneManager.assets.getObj(id, AnimaType.NPC) as SceneNpc | undefined;

function createPlayer(record: ScenePlayerPro): ScenePlayer {
  const player = PoolAnimation.createPlayer();
  player.setInfo(record);
  paintName(player);
  updateFlagFightPlayerAttr(player);
  return player;
}

function createPet(record: SScenePetVO): ScenePet {
  const pet = PoolAnimation.createPet();
  pet.setInfo(record);
  paintName(pet, record.team);
  return pet;
}

function createMonster(record: SceneMonsterPro): Monster {
  const monster = PoolAnimation.createMonster();
  monster.setInfo(record);
  Observer.ins().notify(KillDemonEvent.SHOW_EFFMOV, [monster]);
  if (record.isMine) Observer.ins().notify(SceneObjEvent.OWN_BEAST, [record.id, record.entry]);
  return monster;
}

function createCollectable(record: SceneCollectPro): SceneCollect {
  record.dir = 0;
  const collectable = PoolAnimation.createSceneCollect();
  collectable.setInfo(record);
  collectable.updatePos();
  return collectable;
}

/** Plays the effect out of which the first companion comes, and shows the companion at its end. */
function showFirstCompanion(hero: SceneAvatar): void {
  const url = ResUrl.getEffByDir(HERO_ARRIVAL, MovieUIType.ShowCS);
  BaseSceneManager.assets.playEffect(url, hero.x, hero.y, false, () => {
    hero.visible = true;
  });
}
