/*
 * Registers a chooser for masters that differs from BaseJobMgr only in its list of skills for one
 * target.
 */
import { JobEnum } from '../../../core/enums';
import { SINGLE_SKILLS } from '../../../model/skill/singleSkills';
import { BaseJobMgr } from './BaseJobMgr';
import { choosers } from './choosers';

class MasterJobMgr extends BaseJobMgr {
  protected override readonly singleSkills = SINGLE_SKILLS[JobEnum.Master];
}

choosers[JobEnum.Master] = () => MasterJobMgr.ins();
