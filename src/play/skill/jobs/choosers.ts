import type { BaseJobMgr } from './BaseJobMgr';

/** Who chooses the skills of each job, and at 0 for those without one. The classes enter themselves. */
export const choosers: Partial<Record<number, () => BaseJobMgr>> = {};
