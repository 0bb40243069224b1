import { eventName } from '../../core/Observer';

/** Events about the player's companions. */
export const HeroEvent = {
  /**
   * The companions' level or experience has arrived. `hasRisen`: they have leveled up because the player asked for it.
   */
  ON_HERO_LEVEL_INFO: eventName<[hasRisen: boolean]>('on_hero_level_info'),
  ON_HERO_STAR_INFO: eventName('on_hero_star_info'),
  ON_HERO_ZHENG_INFO: eventName('on_hero_zheng_info'),
  /** The formation has changed. `slot` is the slot into which a fighting companion was put; −1 for any other change. */
  ON_HERO_ZHENG_BACK: eventName<[slot: number]>('on_hero_zheng_back'),
  /** The damage that companions add to each attack has grown by `gain`. */
  HURT_GAINED: eventName<[gain: number]>('hero_hurt_gained'),
  ON_HERO_TUJIAN_INFO: eventName('on_hero_tujian_info'),
  ON_HERO_TUJIAN_UP_OK: eventName('on_hero_tujian_up_ok'),
  ON_HERO_BACK_OVER: eventName('on_hero_back_over'),
};
