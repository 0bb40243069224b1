import { Hook } from '../../core/Hook';

/** One line of the attribute-gain pop-up: the picture `proTip_<key>` and the amount. */
export interface AttributeGain {
  key: string;
  value: number | string;
}

/**
 * What other features do when the own role's data changes. The role's models know no window
 * and no other feature: those join in from their `contribute.ts`.
 */
export const roleHooks = {
  /** Money came in: a text to float, or an item icon to fly to the bag. */
  gainText: new Hook<[text: string]>(),
  gainIcon: new Hook<[itemId: number]>(),
  cutDamageGained: new Hook<[amount: number]>(),
  attributesGained: new Hook<[gains: AttributeGain[]]>(),
  powerChanged: new Hook<[power: number, difference: number]>(),
  experienceGained: new Hook<[amount: number, flag: number]>(),
  leftGuild: new Hook(),
  /** Level, turn or job changed, so something in the bag may be better than what is worn. */
  findBetterEquipment: new Hook(),
  /** The own player's job is known after the login, or has changed. */
  jobChanged: new Hook(),
  skillCooldown: new Hook<[skillId: number, milliseconds: number]>(),
  /** The first record says where the role stands. */
  enterMap: new Hook<[scene: number, x: number, y: number]>(),
  /** A counter that medals are earned by went up. */
  medalProgress: new Hook<[kind: MedalProgress]>(),
  /** A soul page of the equipment is active. Told again with every list. */
  soulPage: new Hook<[page: number]>(),
  /** The window of another player has closed. */
  otherLeft: new Hook<[playerId: number]>(),
  otherContainer: new Hook<[ownerId: number, containerId: number, items: Map<number, unknown>]>(),
};

type MedalProgress = 'level' | 'loginDays' | 'bossKills';

/** Attribute keys that the gain pop-up has a picture for; the interface fills it. */
export const gainPictures = new Set<string>();
