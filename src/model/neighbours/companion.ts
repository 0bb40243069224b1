import { ConfigData } from '../../core/ConfigData';
import type { SItem } from '../item/SItem';

/** An offer of the companions' shop, and whether it has been bought. */
export type DrawShopOffer = readonly [id: number, bought: number];

/** Pets and companions. */
export const companion = {
  /** Drawing companions: when that is free, when the shop changes, how often it was made to, its offers. */
  draw: { callFreeTime: 0, shopFreeTime: 0, shopRefreshNum: 0, shopList: [] as readonly DrawShopOffer[] },
  hasPet: (_pet: number) => false,
  /** The next pet that comes is shown to the player. */
  isActivationPet: false,
  reqHeroInfo: (): void => {},
  /** Mount equipment is better than what is worn in its place. */
  toMountEquip: (_item: SItem) => false,
  /** Lines about the random attributes of a mount or its equipment. */
  getMountTip: (_entries: readonly unknown[]) => '',
  getMountBasePinFen: (_itemId: number) => 0,
  /** How fast a mount is, in hundredths of a percent. */
  getMountCfg: (_itemId: number): { moveSpeedPeace: number; moveSpeedFight: number } | undefined => undefined,
  /** Tells about the companion that a talisman calls. */
  alertHuanTips: (_companion: number): void => {},
  getPetName: (_look: number) => '宝宝',
  getHeroSkillList: (): number[] => [],
  /** Slots of the bar for the skills of companions that stand beside the player. */
  openSkillSlots: (): number[] => [],
  /** Look of the companion that a skill belongs to; −1 for none. */
  getHeroModeBySkillId: (id: number) =>
    Object.values(ConfigData.ins.HeroStar).find(({ skill }) => skill === id)?.heroModel ?? -1,
  /** What the companions add to a blow. */
  hurtValue: () => 0,
  /** A pet is out, which picks things up. */
  hasPetNow: () => false,
  /** Who stands in a place of the formation; 0 for nobody. */
  getZhengId: (_place: number) => 0,
  /** The first companion that the player has. */
  getFirstHero: (): { id: number; skill: number } | undefined => undefined,
  /** Skills that the companions bring, the best first. */
  ownedSkills: (): readonly number[] => [],
  isPlaceOpen: (_place: number) => false,
  /** Lets two places of the formation change their companions. */
  onChanageHeroZhen: (_one: number, _other: number): void => {},
  /** Puts a companion into a place of the formation. */
  onReqShangZheng: (_place: number, _hero: number): void => {},
  /** Where it stands; 0 for nowhere. */
  getZhenIdByHeroId: (_hero: number) => 0,
  /** The companion that stands in a place. */
  getZhengInfo: (_place: number): { id: number; skillId: number } | undefined => undefined,
  /** Whose skill it is; 0 for nobody's. */
  getHeroIdBySkill: (_skill: number) => 0,
  /** Quick keys of the skills of those that stand in the three places. */
  heroSkillPos: [13, 14, 15],
  /** The first time that a companion stands beside the player. */
  firtHeroPos: false,
  /** Whose entrance is still to be shown. */
  zhenEffHeroId: 0,
  /** Something can be done about their level or formation, and about their stars. */
  hasLevelRed: () => false,
  hasStarRed: () => false,
};
