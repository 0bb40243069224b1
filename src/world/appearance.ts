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
    FlagCommon: Table<{ parameter: [cloth: number, weapon: number] }>;
  }
}

/** What has changed of somebody, by the names of its record's fields in any letter case. */
export interface PropertyUpdate {
  id: number;
  [property: string]: unknown;
}

/** Teams of the flag fight: what they wear, their colour and their name. */
const RED = { row: 2, colour: '#ff0000', name: 'red_team' };
const BLUE = { row: 1, colour: '#0000ff', name: 'blue_team' };
const teamOf = (flagteam = 0) =>
  flagteam < 1 ? null : flagteam === GConst.FLAG_FIGHT_RED_TEAM_ID ? RED : BLUE;

/** What the members of a flag-fight team wear; nothing for those without one. */
export function teamLook(flagteam?: number): [cloth: number, weapon: number] | undefined {
  const team = teamOf(flagteam);
  return team ? ConfigData.ins().FlagCommon[team.row]?.parameter : undefined;
}

/** Gives a name the colour that it has for the own player. */
export function paintName(avatar: SceneAvatar, team?: number): void {
  if (!avatar.info) return;
  const flagteam = avatar instanceof ScenePlayer ? avatar.info?.flagteam : undefined;
  const side = isFlagFightMode() ? teamOf(flagteam) : null;
  avatar.setNameColor(side?.colour ?? ModeColorManager.getPKColor(avatar.info, team ?? flagteam));
}

/** In a flag fight players are named after their team. */
export function updateFlagFightPlayerAttr(player: ScenePlayer): void {
  const team = teamOf(player.info?.flagteam);
  player.upBarMode(team ? 1 : 0);
  if (!team) return;
  player.updateName(Lang.get(team.name));
  player.setNameColor(team.colour);
  player.upFaction();
}

type Reaction = (avatar: SceneFightAvatar, value: never, before: unknown) => void;

/** What only players show. */
const player =
  (react: (avatar: ScenePlayer, value: never, before: unknown) => void): Reaction =>
  (avatar, value, before) => {
    if (avatar instanceof ScenePlayer) react(avatar, value, before);
  };

const isDisguised = (avatar: SceneFightAvatar) => BaseSceneManager.isMatchScene && !avatar.isMe();
const isNameless = () => GConst.curSceneId === GConst.SCENE_ACTIVITY4_TREASURE;
const paintOutside = (avatar: SceneFightAvatar) => {
  if (!isFlagFightMode()) paintName(avatar);
};

/** What follows a change, by field in lower case. The record holds the new value already. */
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
  color: paintOutside,
  state: (avatar, value: number) => avatar.updateState(value),
  faction: player((avatar, value: string) => {
    if (!isNameless() && !isFlagFightMode()) avatar.upFaction(value);
  }),
  guildid: (avatar) => {
    if (!isNameless()) paintName(avatar);
  },
  clothtid: (avatar, value: number) => {
    const look = avatar instanceof ScenePlayer ? teamLook(avatar.info?.flagteam) : undefined;
    if (isDisguised(avatar)) avatar.changeCloth(specialClothId);
    else if (look) wear(avatar, look);
    else if (!isFlagFightMode()) avatar.changeCloth(value);
  },
  swordid: (avatar, value: number) => {
    const look = avatar instanceof ScenePlayer ? teamLook(avatar.info?.flagteam) : undefined;
    avatar.changeWeapon(isDisguised(avatar) ? specialWeaponId : (look?.[1] ?? value));
  },
  shieldid: (avatar, value: number) => {
    if (!isDisguised(avatar) && !isFlagFightMode()) avatar.changeShield(value);
  },
  hatid: player((avatar, value: number) => {
    if (!isDisguised(avatar) && !isFlagFightMode()) avatar.changeHat(value);
  }),
  groupid: (avatar) => {
    if (isFlagFightMode()) return;
    paintName(avatar);
    if (avatar.isMe()) Observer.ins().notify(operationEvents.PK_MODE_CHANGED);
  },
  dragonid: player((avatar, value: number) => {
    if (!isDisguised(avatar) && !isFlagFightMode()) avatar.showWardrobeEff(value > 0);
  }),
  titleid: player((avatar, value: number) => avatar.upTitle(value)),
  cardid: player((avatar, value, before) => {
    if (value !== before && !isFlagFightMode() && !isDisguised(avatar)) avatar.setGhost();
  }),
  viplevel: player((avatar, value, before) => {
    if (value !== before && !isDisguised(avatar)) avatar.showVip();
  }),
  mount: player((avatar, value, before) => {
    if (value !== before) avatar.setMount();
  }),
  flagteam: player((avatar, value: number) => {
    const look = teamLook(value);
    if (look) wear(avatar, look);
    if (!teamOf(value)) paintName(avatar);
    if (teamOf(value) === RED && avatar.info) avatar.info.color = value;
    updateFlagFightPlayerAttr(avatar);
  }),
  movestate: (avatar, value: number) => avatar.setSkillState(value),
  meritorious: player((avatar, value: number) => avatar.updateMeritorious(value)),
  job_blend: player((avatar, value: number) => avatar.updateMergeJob(avatar.info?.job ?? 0, value)),
};

function wear(avatar: SceneFightAvatar, [cloth, weapon]: [number, number]): void {
  avatar.changeCloth(cloth);
  avatar.changeWeapon(weapon);
}

/** Stores what has changed, and shows it. */
export function onUpdatePro(update: PropertyUpdate): void {
  const object = BaseSceneManager.assets.getAllAnimation(update.id);
  if (!object?.info) return;
  const record = object.info as SceneBasePro;
  const changes = Object.entries(update).filter(([key]) => key !== 'id');
  for (const [name, value] of changes) {
    const key = name.toLowerCase();
    const before = store(record, key, value);
    if (object instanceof SceneFightAvatar) REACTIONS[key]?.(object, value as never, before);
    else if (object instanceof ScenePet && key === 'petmod') changePet(object, Number(value));
    else if (object instanceof SceneCollect && key === 'dig_time') dig(object, Number(value));
  }
  if (object instanceof SceneFightAvatar && object.isMe()) Observer.ins().notify(operationEvents.CHANGE_PROP);
}

const fieldNames = new Map<unknown, Map<string, string>>();

/** The server writes names as it likes; the record has one field for all of them. */
function store(record: SceneBasePro, key: string, value: unknown): unknown {
  let names = fieldNames.get(record.constructor);
  if (!names) {
    names = new Map();
    for (
      let level: object | null = record;
      level && level !== Object.prototype;
      level = Object.getPrototypeOf(level)
    )
      for (const [name, { set, value: held }] of Object.entries(Object.getOwnPropertyDescriptors(level)))
        if (set || (level === record && typeof held !== 'function')) names.set(name.toLowerCase(), name);
    fieldNames.set(record.constructor, names);
  }
  const field = names.get(key);
  if (!field) return undefined;
  const before = Reflect.get(record, field);
  Reflect.set(record, field, value);
  return before;
}

function changePet(pet: ScenePet, look: number): void {
  if (!pet.info) return;
  pet.info.clothtid = look;
  pet.info.name = PetModel.ins().getPetName(look);
  pet.setInfo(pet.info);
  paintName(pet);
  pet.changeCloth(look);
}

function dig(thing: SceneCollect, time: number): void {
  if (thing.info) thing.info.digtime = time;
  thing.showTimeBar(time);
}
