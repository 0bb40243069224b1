import { eventName } from '../../core/Observer';

/** The server told about the player's companions. */
export const HeroEvent = {
  /** Whether they rose because the player asked for it. */
  ON_HERO_LEVEL_INFO: eventName<[hasRisen: boolean]>('on_hero_level_info'),
  ON_HERO_STAR_INFO: eventName('on_hero_star_info'),
  ON_HERO_ZHENG_INFO: eventName('on_hero_zheng_info'),
  /** A companion was put into that slot of those who fight; −1 for any other change. */
  ON_HERO_ZHENG_BACK: eventName<[slot: number]>('on_hero_zheng_back'),
  /** Companions add that much more to a blow than before. */
  HURT_GAINED: eventName<[gain: number]>('hero_hurt_gained'),
  ON_HERO_TUJIAN_INFO: eventName('on_hero_tujian_info'),
  ON_HERO_TUJIAN_UP_OK: eventName('on_hero_tujian_up_ok'),
  ON_HERO_BACK_OVER: eventName('on_hero_back_over'),
};
