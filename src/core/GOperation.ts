import { operationEvents } from './events/operationEvents';
import { linkHeads } from './linkHeads';

/** Shared event names, and where the links of texts lead. */
export const GOperation = {
  ...operationEvents,

  /** Prefix of the events that open special panels. */
  SPECIAL_PANEL: 'special_panel_',
  CHAT_EVENT_PRIVATECHAT: 1,
  CHAT_EVENT_EQUIP: 3,
  CHAT_EVENT_SYSMSG: 4,
  CHAT_EVENT_PLAYERMENU: 5,
  CHAT_EVENT_JOIN_TEAM: 6,
  M2402: 'M2402',
  M2409: 'M2409',
  M2411: 'M2411',

  /** Follows the target of a clicked link; `jump` leads there too, for whoever doesn't want to walk or can't. */
  opLinkText(link: string, paths: readonly unknown[] = [], jump = ''): void {
    linkHeads.follow(link, paths, jump);
  },
};
