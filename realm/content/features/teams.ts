import type { FeatureTables } from '../tables/FeatureTables';
import { TOWN } from '../tables/scenes';
import { tableWithDefaults } from '../tables/table';

/** The largest number of players in a team. */
export const TEAM_SIZE = 6;

/** The purposes for which players can form a team. Other features add theirs. */
export const teamTables: FeatureTables = {
  tables: {
    TeamCfg: tableWithDefaults(
      { id: 0, type: 1, name: '', maxLimit: TEAM_SIZE, needValue: 10_005, entry: 0, sceneType: 0 },
      [{ id: 1, name: '野外历练', entry: TOWN }],
    ),
  },
};
