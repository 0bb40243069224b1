// Ids of the items that many tables give, sell or ask for. `items.ts` says what each item does; money is in `money.ts`.

/** Heals 300 health at once. */
export const TONIC = 10_037;
export const SMALL_POTION = 10_038;
export const LARGE_POTION = 10_039;
export const MANA_POTION = 10_040;
/** Brings the player back to the town. */
export const TOWN_SCROLL = 1_010_056;
/** Brings the player to a place nearby. */
export const RANDOM_SCROLL = 1_010_055;

/** Players learn and improve skills with them. */
export const SKILL_PAGE = 12_101;
export const EXPERIENCE_PILL = 10_301;
/** Gives twice as much experience as an experience pill. */
export const LARGE_EXPERIENCE_PILL = 10_033;

export const HERB = 11_001;
export const WOLF_SKIN = 11_002;

// Stones for official ranks, fashions, accessories and talismans.
export const FIRE_STONE = 12_001;
export const JADE = 12_002;
export const AMETHYST = 12_003;
export const AMBER = 12_004;

/** Material for equipment. */
export const IRON = 15_200;
/** Material for better equipment. */
export const COLD_IRON = 15_201;
/** Raises the chance to strengthen a piece. */
export const LUCKY_STONE = 14_008;
/** Does the same for pieces of higher levels. */
export const FORTUNE_STONE = 14_002;

/** Turns into another item after some time in a summon slot. */
export const TALISMAN = 13_001;
export const PET_FOOD = 13_002;
/** Calls the snow leopard, a pet. */
export const LEOPARD_SOUL = 13_003;

// Three items that give experience to companions: 100, 1000 and 10,000.
export const COMPANION_POWDER = 13_021;
export const COMPANION_PILL = 13_022;
export const COMPANION_ELIXIR = 13_023;
/** Raises the stars of companions. */
export const STAR_SOUL = 13_024;
/** Unlocks a companion's place beside the player. */
export const BANNER = 13_025;
/** Gives the companion 青鸾. */
export const QINGLUAN_CONTRACT = 13_026;
/** Gives the companion 夜罗. */
export const YELUO_CONTRACT = 13_027;
/** Pays for drawing companions. */
export const INVITATION = 13_031;

/** The player chooses one of its items. */
export const CHOICE_BOX = 10_201;
export const STARTER_BOX = 10_202;
export const LORD_BOX = 10_203;
export const RENAME_CARD = 10_086;

// Equipment that belongs to no set, from the weakest to the strongest weapon, then armour.
export const BONE_AXE = 20_004;
export const LAVA_BLADE = 20_005;
export const SWAN_SWORD = 20_006;
export const FLAME_BLADE = 20_007;
export const GILDED_ARMOUR = 20_104;
export const IRON_HELMET = 20_201;
export const RUBY_RING = 20_301;
export const LEATHER_BOOTS = 20_401;
