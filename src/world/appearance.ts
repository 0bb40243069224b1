import { ConfigData, type Table } from '../core/ConfigData';
import { operationEvents } from '../core/events/operationEvents';
import { GConst } from '../core/GConst';
import { Observer } from '../core/Observer';
import { Lang } from '../core/texts/Lang';
import type { SceneAvatar } from '../figures/avatar/SceneAvatar';
import { SceneFightAvatar } from '../figures/avatar/SceneFightAvatar';
import { ScenePet } from '../figures/avatar/ScenePet';
import { ScenePlayer } from '../figures/avatar/ScenePlayer';
import { specialClothId, specialWeaponId } from '../figures/disguise';
import { ModeColorManager } from '../figures/ModeColorManager';
import { SceneCollect } from '../figures/movies/SceneCollect';
import type { SceneBasePro } from '../figures/records';
import { PetModel } from '../model/companion/PetModel';
import { isFlagFightMode } from '../model/map/mapKinds';
import { BaseSceneManager } from './BaseSceneManager';

declare module '../core/ConfigData' {
  interface ConfigTables {
    /** What the members of a team wear in the flag fight: ids of looks. */
    FlagCommon: Table<{ parameter: [cloth: number, weapon: number] }>;
  }
}

/**
 * Changed properties of an object. Their names are those of its record's fields, but the letter case may
 * differ.
 */
export interface PropertyUpdate {
  id: number;
  [property: string]: unknown;
}

/**
 * The teams of the flag fight: their row in the table `FlagCommon`, the colour of their names, and the key of
 * their name.
 */
const RED = { row: 2, colour: '#ff0000', name: 'red_team' };
const BLUE = { row: 1, colour: '#0000ff', name: 'blue_team' };

function teamOf(flagteam = 0): typeof RED | null {
  if (flagteam < 1) return null;
  return flagteam === GConst.FLAG_FIGHT_RED_TEAM_ID ? RED : BLUE;
}

/** The looks that the members of a flag-fight team wear; nothing for a player without a team. */
export function teamLook(flagteam?: number): [cloth: number, weapon: number] | undefined {
  const team = teamOf(flagteam);
  return team ? ConfigData.ins().FlagCommon[team.row]?.parameter : undefined;
}

/** Paints the name over a figure. Its colour tells the own player whether he may attack this figure. */
export function paintName(avatar: SceneAvatar, team?: number): void {
  if (!avatar.info) return;
  const flagteam = avatar instanceof ScenePlayer ? avatar.info?.flagteam : undefined;
  const side = isFlagFightMode() ? teamOf(flagteam) : null;
  avatar.setNameColor(side?.colour ?? ModeColorManager.getPKColor(avatar.info, team ?? flagteam));
}

/** In a flag fight, shows the name of the team in place of the player's own. */
export function updateFlagFightPlayerAttr(player: ScenePlayer): void {
  const team = teamOf(player.info?.flagteam);
  player.upBarMode(team ? 1 : 0);
  if (!team) return;
  player.updateName(Lang.get(team.name));
  player.setNameColor(team.colour);
  player.upFaction();
}

/** Shows the new value of a property. `before` is the old one. */
type Reaction = (avatar: SceneFightAvatar, value: never, before: unknown) => void;

/** A reaction that is skipped for monsters. */
const ofPlayer =
  (react: (avatar: ScenePlayer, value: never, before: unknown) => void): Reaction =>
  (avatar, value, before) => {
    if (avatar instanceof ScenePlayer) react(avatar, value, before);
  };

/** Whether a figure hides who it is. */
const isDisguised = (avatar: SceneFightAvatar) => BaseSceneManager.isMatchScene && !avatar.isMe();
/** Whether this map hides the names of players and guilds. */
const isNameless = () => GConst.curSceneId === GConst.SCENE_ACTIVITY4_TREASURE;

/** Whether a figure wears its own equipment: it is neither disguised nor in a flag fight. */
const showsOwnLook = (avatar: SceneFightAvatar) => !isDisguised(avatar) && !isFlagFightMode();
/** The looks that a figure wears for its team in a flag fight. */
const teamLookOf = (avatar: SceneFightAvatar) =>
  avatar instanceof ScenePlayer ? teamLook(avatar.info?.flagteam) : undefined;

/** How a changed property is shown, by its name in lower case. The record already holds the new value. */
const REACTIONS: Record<string, Reaction> = {
  hp: (avatar, value: number, before) => {
    if (value !== before) avatar.updateHp(value);
  },
  maxhp: (avatar) => avatar.updateHp(avatar.info?.hp, avatar.info?.maxhp),
  mp: (avatar, value: number, before) => {
    if (value !== before) avatar.updateMp(value);
  },
  name: (avatar, value: string, before) => {
    if (value === before || isNameless() || isDisguised(avatar)) return;
    avatar.updateName(value);
    paintName(avatar);
    if (avatar instanceof ScenePlayer) updateFlagFightPlayerAttr(avatar);
  },
  color(avatar) {
    if (!isFlagFightMode()) paintName(avatar);
  },
  state: (avatar, value: number) => avatar.updateState(value),
  faction: ofPlayer((avatar, value: string) => {
    if (!isNameless() && !isFlagFightMode()) avatar.upFaction(value);
  }),
  guildid: (avatar) => {
    if (!isNameless()) paintName(avatar);
  },
  clothtid: (avatar, value: number) => {
    const look = teamLookOf(avatar);
    if (isDisguised(avatar)) avatar.changeCloth(specialClothId);
    else if (look) wear(avatar, look);
    else if (!isFlagFightMode()) avatar.changeCloth(value);
  },
  swordid: (avatar, value: number) => {
    const [, teamWeapon = value] = teamLookOf(avatar) ?? [];
    avatar.changeWeapon(isDisguised(avatar) ? specialWeaponId : teamWeapon);
  },
  shieldid: (avatar, value: number) => {
    if (showsOwnLook(avatar)) avatar.changeShield(value);
  },
  hatid: ofPlayer((avatar, value: number) => {
    if (showsOwnLook(avatar)) avatar.changeHat(value);
  }),
  groupid: (avatar) => {
    if (isFlagFightMode()) return;
    paintName(avatar);
    if (avatar.isMe()) Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
  },
  dragonid: ofPlayer((avatar, value: number) => {
    if (showsOwnLook(avatar)) avatar.showWardrobeEff(value > 0);
  }),
  titleid: ofPlayer((avatar, value: number) => avatar.upTitle(value)),
  cardid: ofPlayer((avatar, value, before) => {
    if (value !== before && showsOwnLook(avatar)) avatar.setGhost();
  }),
  viplevel: ofPlayer((avatar, value, before) => {
    if (value !== before && !isDisguised(avatar)) avatar.showVip();
  }),
  mount: ofPlayer((avatar, value, before) => {
    if (value !== before) avatar.setMount();
  }),
  flagteam: ofPlayer((avatar, value: number) => {
    const look = teamLook(value);
    if (look) wear(avatar, look);
    if (!teamOf(value)) paintName(avatar);
    if (teamOf(value) === RED && avatar.info) avatar.info.color = value;
    updateFlagFightPlayerAttr(avatar);
  }),
  movestate: (avatar, value: number) => avatar.setSkillState(value),
  meritorious: ofPlayer((avatar, value: number) => avatar.updateMeritorious(value)),
  job_blend: ofPlayer((avatar, value: number) => avatar.updateMergeJob(avatar.info?.job ?? 0, value)),
};

function wear(avatar: SceneFightAvatar, [cloth, weapon]: [number, number]): void {
  avatar.changeCloth(cloth);
  avatar.changeWeapon(weapon);
}

/** Writes changed properties into the record of an object, and shows them. */
export function onUpdatePro(update: PropertyUpdate): void {
  const object = BaseSceneManager.assets.getAllAnimation(update.id);
  if (!object?.info) return;
  const record = object.info as SceneBasePro;
  for (const [name, value] of Object.entries(update)) {
    if (name === 'id') continue;
    const key = name.toLowerCase();
    const before = storeProperty(record, key, value);
    if (object instanceof SceneFightAvatar) REACTIONS[key]?.(object, value as never, before);
    else if (object instanceof ScenePet && key === 'petmod') changePet(object, Number(value));
    else if (object instanceof SceneCollect && key === 'dig_time') changeDigTime(object, Number(value));
  }
  if (object instanceof SceneFightAvatar && object.isMe()) Observer.ins().notify(operationEvents.CHANGE_PROP);
}

/** Writes a property into the record's field with this name, whatever its letter case. Returns the old value. */
function storeProperty(record: SceneBasePro, key: string, value: unknown): unknown {
  const field = fieldsOf(record).get(key);
  if (!field) return undefined;
  const before = Reflect.get(record, field);
  Reflect.set(record, field, value);
  return before;
}

/** Names of the fields of each class of records, by the same name in lower case. */
const fieldsByClass = new Map<unknown, Map<string, string>>();

function fieldsOf(record: SceneBasePro): Map<string, string> {
  const known = fieldsByClass.get(record.constructor);
  if (known) return known;
  const fields = new Map<string, string>();
  fieldsByClass.set(record.constructor, fields);
  for (const [name, { value }] of Object.entries(Object.getOwnPropertyDescriptors(record))) {
    if (typeof value !== 'function') fields.set(name.toLowerCase(), name);
  }
  // Fields with a setter belong to the class or one of its base classes.
  let prototype: object | null = Object.getPrototypeOf(record);
  while (prototype && prototype !== Object.prototype) {
    for (const [name, { set }] of Object.entries(Object.getOwnPropertyDescriptors(prototype))) {
      if (set) fields.set(name.toLowerCase(), name);
    }
    prototype = Object.getPrototypeOf(prototype);
  }
  return fields;
}

function changePet(pet: ScenePet, look: number): void {
  if (!pet.info) return;
  pet.info.clothtid = look;
  pet.info.name = PetModel.ins().getPetName(look);
  pet.setInfo(pet.info);
  paintName(pet);
  pet.changeCloth(look);
}

function changeDigTime(collectable: SceneCollect, time: number): void {
  if (collectable.info) collectable.info.digtime = time;
  collectable.showTimeBar(time);
}
