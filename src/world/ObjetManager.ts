import { BaseClass } from '../core/BaseClass';
import { ConfigData, type Table } from '../core/ConfigData';
import { DragonSoulEvent } from '../core/events/DragonSoulEvent';
import { GameEvent } from '../core/events/GameEvent';
import { KillDemonEvent } from '../core/events/KillDemonEvent';
import { MyselfEvent } from '../core/events/MyselfEvent';
import type { DropPreview } from '../core/events/operationEvents';
import { operationEvents } from '../core/events/operationEvents';
import { TaskEvent } from '../core/events/TaskEvent';
import { GConst } from '../core/GConst';
import { Hook } from '../core/Hook';
import { AnimaType, MovieUIType } from '../core/kinds';
import { notices } from '../core/notices';
import { Observer } from '../core/Observer';
import { ResUrl } from '../core/ResUrl';
import { serverNow } from '../core/serverDate';
import { TimerManager } from '../core/TimerManager';
import { Tween } from '../engine';
import { Monster } from '../figures/avatar/Monster';
import { SceneAvatar } from '../figures/avatar/SceneAvatar';
import { type SceneNpc, TASK_EFFECT } from '../figures/avatar/SceneNpc';
import { ScenePlayer } from '../figures/avatar/ScenePlayer';
import { disguise } from '../figures/disguise';
import { ConItemNameMgr } from '../figures/drops/ConItemNameMgr';
import type { DropItem } from '../figures/drops/DropItem';
import { PoolAnimation } from '../figures/PoolAnimation';
import { ZelMapUtil } from '../grid/ZelMapUtil';
import { MyDetailService } from '../model/role/MyDetailService';
import { RoleModel } from '../model/role/RoleModel';
import { SettingDataEvent } from '../model/settings/SettingDataEvent';
import { SkillEvent } from '../model/skill/SkillEvent';
import { SkillModel } from '../model/skill/SkillModel';
import type { GameByteArray } from '../net/GameByteArray';
import { Root } from '../toolkit';
import { onUpdatePro, type PropertyUpdate, paintName, updateFlagFightPlayerAttr } from './appearance';
import { BaseSceneManager } from './BaseSceneManager';
import { SceneObjEvent } from './events';
import { GroundEffects } from './GroundEffects';
import { isNewcomer, maxPos } from './newcomers';
import { SceneService } from './SceneService';
import '../figures/pooled';
import {
  type BuffEntry,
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

declare module '../core/ConfigData' {
  interface ConfigTables {
    CiYou: Table<{ skill: number }>;
  }
}

/** Updates that are applied at once, and the frames until the next ones. */
const MAX_NUM = 15;
const UPDATE_FRAMES = 2;
/** A drop flies up over its cell and bounces down. */
const FLY_HEIGHT = 180;
const FLY_MS = 200;
const FALL_MS = 550;
const FLY_SCALE = 0.5;
/** Milliseconds after which drops appear even if the effect of the burst never ends. */
const LONGEST_BURST_MS = 5000;
/** What flies from there to the bag is smaller than in it. */
const TAKEN_SCALE = 0.4;
/** Things that a guide waits for. */
const HERO_ARRIVAL = 1592;
const ARRIVAL_FRAMES = 2;

/** Those who come in numbers. */
const CROWDS = [AnimaType.Player, AnimaType.Monster];

/** What flies into the bag, and from where on the stage. */
type Flight = [itemId: number, x: number, y: number];

/** Brings what the server announces onto the map, keeps it up to date and takes it away. */
export class ObjetManager extends BaseClass {
  /** A drop has gone from the ground: somebody has taken it. */
  static readonly taken = new Hook<[itemId: number]>();
  /** Updates that wait, by object, in the order of their arrival. */
  private mapUpdate = new Map<number, PropertyUpdate>();
  private readonly effects = new GroundEffects((id) =>
    this.onDisappearObj(BaseSceneManager.assets.getObj(id, AnimaType.Effect)),
  );
  /** Drops that the server has given the player; they are still to be taken off the map. */
  private readonly granted = new Set<number>();
  /** What has gone out of a newcomer's view, and may still be granted to him. */
  private readonly outOfView = new Map<number, Flight>();
  /** Drops that fell during a burst of the dragon soul, by id; null when no burst is playing. */
  private heldDrops: Map<number, SceneDropItem> | null = null;
  private lasTaskNpcId = 0;
  /** The next companion of the player's is the first that ever stands beside him. */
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
    bus.register(DragonSoulEvent.PLAYING_DRAGON_BAO_EFFECT, this, this.holdDrops);
    bus.register(GameEvent.DABAO_EFFECT_OVER, this, this.showHeldDrops);
    SceneService.ins().receiver = this;
  }

  /** Makes, places and enters what a record describes. One who is there already keeps its record. */
  getObjAppear(record: SceneBasePro | null): void {
    if (!record) return;
    const { assets } = BaseSceneManager;
    const { id, type, x, y, state } = record;
    const there = assets.getObj(id, type);
    if (there) {
      const { logicPos } = there;
      if (there instanceof SceneAvatar && (logicPos.x !== x || logicPos.y !== y)) assets.place(there, x, y);
      assets.addObj(there);
      return;
    }
    if (type === AnimaType.Effect) {
      this.effects.show(record);
      return;
    }
    const isAlive = state === 0 || state > 3;
    if (record instanceof SceneCreaturePro && isAlive) assets.setDynamicBlock2(type, x, y, true);
    const enter = () => assets.addObj(this.make(record), record instanceof SceneCollectPro);
    if (CROWDS.includes(type)) assets.arrivals.add(id, type, enter);
    else enter();
  }

  /** The kind may be another than it came with; townspeople and portals belong to the map and never go. */
  getObjDisAppear([kind, id]: readonly [kind: number, id: number]): void {
    const { assets } = BaseSceneManager;
    const other = assets.getAllAnimation(id);
    const isOfMap = other?.type === AnimaType.NPC || other?.type === AnimaType.Port;
    this.onDisappearObj(assets.getObj(id, kind) ?? (isOfMap ? null : other));
  }

  onDisappearObj(object: SceneUnit | null | undefined): void {
    if (!object) return;
    const { id, type, logicPos, info } = object;
    if (info instanceof SceneMonsterPro && type === AnimaType.Monster && info.isMine)
      Observer.ins().notify(SceneObjEvent.OWN_BEAST, [id, 0]);
    BaseSceneManager.assets.setDynamicBlock2(type, logicPos.x, logicPos.y, false);
    this.mapUpdate.delete(id);
    this.effects.forget(object);
    BaseSceneManager.assets.removeObj(id, type);
  }

  removeFireWall(): void {
    this.effects.removeFireWall();
  }

  /** Whether a fire wall burns under somebody. */
  targetUnderHasFill(object: SceneUnit): boolean {
    return this.effects.isBurning(object.logicPos);
  }

  isMyMonster(id: number): boolean {
    const monster = BaseSceneManager.assets.getMonster(id);
    return monster instanceof Monster && monster.info?.isMine === true;
  }

  // Drops

  getItemAppear(record: SceneDropItem): void {
    if (this.heldDrops) {
      this.heldDrops.set(record.id, record);
      return;
    }
    const { assets } = BaseSceneManager;
    const item = PoolAnimation.createDropItem();
    item.setInfo(record);
    assets.addDropItem(item, record.x, record.y);
    const { x, y } = { ...ZelMapUtil.toLocalByXY(record.x, record.y) };
    if (record.tx === 0) {
      item.position.set(x, y);
      this.onDropLies(item, record);
      return;
    }
    const from = ZelMapUtil.toLocalByXY(record.tx, record.ty);
    item.position.set(from.x, from.y);
    item.scale.set(FLY_SCALE);
    // Taking the drop away stops these, and with them what follows.
    Tween.to<DropItem>(item, { x, y: y - FLY_HEIGHT, scaleX: 1, scaleY: 1 }, FLY_MS, {
      onEnd: () =>
        Tween.to<DropItem>(item, { y }, FALL_MS, {
          ease: 'bounceOut',
          onEnd: () => {
            record.tx = record.ty = 0;
            this.onDropLies(item, record);
          },
        }),
    });
  }

  getItemDisAppear(id: number): void {
    this.heldDrops?.delete(id);
    const { assets } = BaseSceneManager;
    ConItemNameMgr.ins().removeItemName(id);
    const item = assets.getItem(id);
    const itemId = item?.info?.itemId ?? 0;
    if (item && !this.granted.delete(id) && comesByItself(item)) {
      this.outOfView.set(id, flightOf(item));
      SceneService.ins().reqPickItem(id, item.logicPos.x, item.logicPos.y);
    }
    ObjetManager.taken.run(itemId);
    assets.removeObj(id, AnimaType.ITEM);
    Observer.ins().notify(SceneObjEvent.REMOVE_ITEM, [id]);
  }

  /** Only what the server has granted flies into the bag. */
  getItemPicked(id: number, isGranted: boolean): void {
    const item = BaseSceneManager.assets.getItem(id);
    const flight = item && comesByItself(item) ? flightOf(item) : this.outOfView.get(id);
    this.outOfView.delete(id);
    if (!isGranted) return;
    if (item) this.granted.add(id);
    if (flight && !Root.hasModalWindow) notices.flyItem(...flight, TAKEN_SCALE);
  }

  private holdDrops(): void {
    this.heldDrops ??= new Map();
    TimerManager.once(LONGEST_BURST_MS, this, this.showHeldDrops);
  }

  private showHeldDrops(): void {
    const drops = this.heldDrops;
    this.heldDrops = null;
    TimerManager.clear(this, this.showHeldDrops);
    for (const record of drops?.values() ?? []) this.getItemAppear(record);
  }

  private onDropLies(item: DropItem, record: SceneDropItem): void {
    const { itemId = 0, bindTag, x, y } = record;
    if (GConst.materialsArr.includes(itemId) && bindTag === 0) {
      const glow = PoolAnimation.createDropItemEff();
      glow.setInfo(record);
      glow.updatePos();
      BaseSceneManager.assets.addDropItemEff(glow, x, y);
    }
    ConItemNameMgr.ins().showItemName(item);
    Observer.ins().notify(SceneObjEvent.ADD_ITEM, [record]);
  }

  // Changes of those who are there

  /** Updates of one object that come before the next pass are merged; the newer value wins. */
  getUpdatePlayerPro(update: PropertyUpdate): void {
    if (this.mapUpdate.size === 0) TimerManager.frameLoop(UPDATE_FRAMES, this, this.applyUpdates);
    const waiting = this.mapUpdate.get(update.id);
    if (waiting) Object.assign(waiting, update);
    else this.mapUpdate.set(update.id, { ...update });
  }

  /** Shows what still waits of somebody: something newer is about to be shown. */
  catchUp(id: number): void {
    const update = this.mapUpdate.get(id);
    if (!update) return;
    this.mapUpdate.delete(id);
    onUpdatePro(update);
  }

  /** How others' names look depends on whom the own player may fight. */
  updatePkMode(): void {
    for (const player of BaseSceneManager.assets.getObjsByType(AnimaType.Player))
      if (player instanceof ScenePlayer) paintName(player);
  }

  setBelong(monsterId: number, name: string): void {
    const { assets } = BaseSceneManager;
    const monster = assets.getMonster(monsterId);
    if (!(monster instanceof Monster) || !monster.info || monster.isDead()) return;
    const owner = assets.getObjsByType(AnimaType.Player).find((player) => player.info?.name === name);
    if (owner) monster.info.belongId = owner.id;
  }

  setSkillState(id: number, bits: number): void {
    BaseSceneManager.assets.getAvatarFight(id)?.setSkillState(bits);
  }

  private applyUpdates(): void {
    let left = MAX_NUM;
    for (const id of this.mapUpdate.keys()) {
      if (left-- === 0) return;
      this.catchUp(id);
    }
    TimerManager.clear(this, this.applyUpdates);
  }

  // Buffs

  setBuffList(payload: GameByteArray): void {
    const count = payload.readUint16();
    if (count === 0) return;
    const id = payload.readUint32();
    const list: BuffEntry[] = [];
    for (let i = 0; i < count; i++) {
      list.push(buffEntry(payload.readUint32(), payload.readInt32()));
      payload.readInt32();
    }
    const avatar = BaseSceneManager.assets.getAvatarFight(id);
    if (avatar?.info) {
      avatar.info.buffList = list;
      avatar.updateBuffList();
    }
    if (id !== GConst.MYID) return;
    for (const [buff, left] of list) SkillModel.ins().upBuffList(buff, left, true);
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  }

  addBuff(payload: GameByteArray): void {
    const [id, buff, left] = [payload.readUint32(), payload.readUint32(), payload.readInt32()];
    const [a, b] = [payload.readInt32(), payload.readInt32()];
    const avatar = BaseSceneManager.assets.getAvatarFight(id);
    if (avatar?.info) {
      const entry = buffEntry(buff, left);
      const list = [...(avatar.info.buffList ?? [])];
      const at = list.findIndex(([one]) => one === buff);
      list.splice(at < 0 ? list.length : at, at < 0 ? 0 : 1, entry);
      avatar.info.buffList = list;
      avatar.handBuff(buff, left, true);
      Observer.ins().notify(SkillEvent.BUFF_ALL_UPDATE);
    }
    if (id !== GConst.MYID) return;
    SkillModel.ins().upBuffList(buff, left, true, a, b);
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
    if (ConfigData.ins().CiYou[buff]) Observer.ins().notify(SkillEvent.ADD_MOSHEN_UPDATE, [true]);
  }

  removeBuff(payload: GameByteArray): void {
    const [id, buff] = [payload.readUint32(), payload.readUint32()];
    const avatar = BaseSceneManager.assets.getAvatarFight(id);
    if (avatar?.info?.buffList) {
      avatar.info.buffList = avatar.info.buffList.filter(([one]) => one !== buff);
      avatar.handBuff(buff, 0, false);
      Observer.ins().notify(SkillEvent.BUFF_ALL_UPDATE);
    }
    if (id !== GConst.MYID) return;
    SkillModel.ins().upBuffList(buff, 0, false, 0);
    Observer.ins().notify(SkillEvent.BUFF_UPDATE);
  }

  /** Another map begins. */
  reset(): void {
    this.effects.reset();
    this.granted.clear();
    this.outOfView.clear();
    this.heldDrops = null;
    TimerManager.clear(this, this.showHeldDrops);
    this.mapUpdate.clear();
    TimerManager.clear(this, this.applyUpdates);
  }

  private make(record: SceneBasePro): SceneUnit | null {
    if (BaseSceneManager.isMatchScene) disguise(record);
    if (record instanceof ScenePlayerPro) return this.makePlayer(record);
    if (record instanceof SScenePetVO) {
      const pet = PoolAnimation.createPet();
      pet.setInfo(record);
      paintName(pet, record.team);
      return pet;
    }
    if (record instanceof SceneMonsterPro) return this.makeMonster(record);
    if (record instanceof SSceneHeroVO) return this.makeHero(record);
    if (!(record instanceof SceneCollectPro)) return null;
    record.dir = 0;
    const thing = PoolAnimation.createSceneCollect();
    thing.setInfo(record);
    thing.updatePos();
    return thing;
  }

  private makePlayer(record: ScenePlayerPro): ScenePlayer {
    const player = PoolAnimation.createPlayer();
    player.setInfo(record);
    paintName(player);
    updateFlagFightPlayerAttr(player);
    return player;
  }

  private makeMonster(record: SceneMonsterPro): Monster {
    const monster = PoolAnimation.createMonster();
    monster.setInfo(record);
    Observer.ins().notify(KillDemonEvent.SHOW_EFFMOV, [monster]);
    if (record.isMine) Observer.ins().notify(SceneObjEvent.OWN_BEAST, [record.id, record.entry]);
    return monster;
  }

  private makeHero(record: SSceneHeroVO): SceneAvatar {
    const hero = PoolAnimation.createHero();
    hero.setInfo(record);
    if (!record.isMine) return hero;
    hero.playCreateEff();
    if (this.firtHeroPos) {
      this.firtHeroPos = false;
      hero.visible = false;
      TimerManager.frameOnce(ARRIVAL_FRAMES, hero, showArrival, [hero]);
    }
    return hero;
  }

  private showDrops(id: number, items: DropPreview[]): void {
    const monster = BaseSceneManager.assets.getMonster(id);
    if (monster instanceof Monster) monster.showBossDropList(items);
  }

  private onLevelUp(before: number): void {
    if (before !== 0 && RoleModel.ins().info.level > before) BaseSceneManager.myPlayer.playLevel();
  }

  /** Companions, ranks and whatever else makes the player healthier show on its head, too. */
  private showOwnHealth(): void {
    const { myPlayer } = BaseSceneManager;
    const { maxhp } = RoleModel.ins().info;
    if (myPlayer.info && maxhp > 0 && myPlayer.info.maxhp !== maxhp)
      myPlayer.updateHp(myPlayer.info.hp, maxhp);
  }

  private onSettingOne(key: string, value: unknown): void {
    if (key === 'showFireWall') this.effects.showFireWalls(value === true);
  }

  private markNpc(id: number): void {
    const npc = (one: number) => BaseSceneManager.assets.getObj(one, AnimaType.NPC) as SceneNpc | undefined;
    npc(this.lasTaskNpcId)?.updateTaskEffect(0);
    this.lasTaskNpcId = id;
    npc(id)?.updateTaskEffect(TASK_EFFECT);
  }
}

/** A newcomer needn't walk to what lies out of his reach. */
function comesByItself({ x, y }: DropItem): boolean {
  const { myPlayer } = BaseSceneManager;
  return isNewcomer() && ZelMapUtil.getDistanceByPos(myPlayer.x, myPlayer.y, x, y) > maxPos;
}

function flightOf(item: DropItem): Flight {
  const { x, y } = item.toStage(0, 0);
  return [item.info?.itemId ?? 0, x, y];
}

/** The first companion comes out of a light. */
function showArrival(hero: SceneAvatar): void {
  const url = ResUrl.getEffByDir(HERO_ARRIVAL, MovieUIType.ShowCS);
  BaseSceneManager.assets.playEffect(url, hero.x, hero.y, false, () => {
    hero.visible = true;
  });
}

const buffEntry = (id: number, left: number): BuffEntry => [id, left, left / 1000 + serverNow()];
