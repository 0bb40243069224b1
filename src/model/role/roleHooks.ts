import { Hook } from '../../core/Hook';

/** A line of the pop-up that shows gained attributes. It has the picture `proTip_<key>`. */
export interface AttributeGain {
  key: string;
  value: number | string;
}

/**
 * Events of the own player's data that windows and other features react to. The models here know nothing of them: each
 * feature adds its functions in its `contribute.ts`.
 */
export const roleHooks = {
  /** The player has got money. A text about it is shown. */
  gainText: new Hook<[text: string]>(),
  /** The player has got money. The icon of this item flies to the bag. */
  gainIcon: new Hook<[itemId: number]>(),
  /** The player's cutting damage (`maxcutattack`) has risen. */
  cutDamageGained: new Hook<[amount: number]>(),
  attributesGained: new Hook<[gains: AttributeGain[]]>(),
  /** The battle power has risen or, with a `difference` below 0, fallen. */
  powerChanged: new Hook<[power: number, difference: number]>(),
  /** The player has gained experience. `flag` is 1 if it flies to the experience bar before the bar grows. */
  experienceGained: new Hook<[amount: number, flag: number]>(),
  leftGuild: new Hook(),
  /**
   * The player has reached a new level or reincarnation level. He may be able to wear better equipment from his bag.
   */
  findBetterEquipment: new Hook(),
  /** The own player's data has arrived after the login, or his job has changed. */
  jobChanged: new Hook(),
  /** A skill can't be used for some time. */
  skillCooldown: new Hook<[skillId: number, milliseconds: number]>(),
  /** The player's data has arrived for the first time: the client loads the map on which he is. */
  enterMap: new Hook<[scene: number, x: number, y: number]>(),
  /** The player has made progress in a category of achievements. */
  medalProgress: new Hook<[kind: MedalProgress]>(),
  /** A page of equipment was fused into a soul. Runs for every such page each time the server sends the list. */
  soulPage: new Hook<[page: number]>(),
  /** The window that shows another player has closed. */
  otherLeft: new Hook<[playerId: number]>(),
  /** The server has sent the jewels of another player. */
  otherContainer: new Hook<[ownerId: number, containerId: number, items: Map<number, unknown>]>(),
};

type MedalProgress = 'level' | 'loginDays' | 'bossKills';

/** Keys of the attributes for which the pop-up of gained attributes has a picture. The interface fills this set. */
export const gainPictures = new Set<string>();
