import { BaseClass } from '../../../core/BaseClass';

/** The player's entries to the experience dungeon. */
export class ExperienceModel extends BaseClass {
  /** How often the player can still enter today. */
  enterNum = 0;
  /** How many additional entries the player has bought today. */
  buyNum = 0;
}
