import {
  UI_MyTeamPanel,
  UI_NearTeamSubPanel,
  UI_PlayHeadItem,
  UI_PlayItem,
  UI_TeamSubItem,
} from '../../../gen/Team';
import { Packages } from '../../../toolkit';
import { MyTeamPanel } from './MyTeamPanel';
import { NearTeamSubPanel } from './NearTeamSubPanel';
import { PlayHeadItem } from './PlayHeadItem';
import { PlayItem } from './PlayItem';
import { TeamSubItem } from './TeamSubItem';

/** Tells the interface library which classes to create for the parts of the team window. */
export const TeamBinderEx = {
  bindAll(): void {
    Packages.bind(UI_NearTeamSubPanel.URL, NearTeamSubPanel);
    Packages.bind(UI_MyTeamPanel.URL, MyTeamPanel);
    Packages.bind(UI_PlayHeadItem.URL, PlayHeadItem);
    Packages.bind(UI_TeamSubItem.URL, TeamSubItem);
    Packages.bind(UI_PlayItem.URL, PlayItem);
  },
};
