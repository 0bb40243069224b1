import type { SItem } from '../item/SItem';

/** Pets and companions. */
export const companion = {
  hasPet: (_pet: number) => false,
  reqHeroInfo: (): void => {},
  /** Mount equipment is better than what is worn in its place. */
  toMountEquip: (_item: SItem) => false,
  /** What is worn on the mount is at least as good in every respect. */
  conMountEquip: (_item: SItem) => false,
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
  getHeroModeBySkillId: (_skill: number) => -1,
  /** A pet is out, which picks things up. */
  hasPetNow: () => false,
  /** Who stands in a place of the formation; 0 for nobody. */
  getZhengId: (_place: number) => 0,
  /** The first companion that the player has. */
  getFirstHero: (): { id: number; skill: number } | undefined => undefined,
  /** Puts a companion into a place of the formation. */
  onReqShangZheng: (_place: number, _hero: number): void => {},
  /** Where it stands; 0 for nowhere. */
  getZhenIdByHeroId: (_hero: number) => 0,
  /** The companion that stands in a place. */
  getZhengInfo: (_place: number): { id: number; skillId: number } | undefined => undefined,
  /** Whose skill it is; 0 for nobody's. */
  getHeroIdBySkill: (_skill: number) => 0,
};
