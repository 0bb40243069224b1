import { BaseClass } from '../../../core/BaseClass';

/** How often the player may enter the copy of experience today. */
export class ExperienceModel extends BaseClass {
  enterNum = 0;
  buyNum = 0;
}
