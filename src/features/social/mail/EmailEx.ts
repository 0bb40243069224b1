/*
 * Pairs the URL of each generated layout for mail and friends with the class that adds its
 * behaviour, in a single call that keeps no state here.
 */
import {
  UI_ChatList,
  UI_Component1,
  UI_EmailView,
  UI_FoeList,
  UI_FriendAddItem,
  UI_FriendItem,
  UI_FriendView,
} from '../../../gen/Email';
import { Packages } from '../../../toolkit';
import { ChatList } from '../friends/ChatList';
import { FoeListView } from '../friends/FoeListView';
import { FriendAddItem } from '../friends/FriendAddItem';
import { FriendItem } from '../friends/FriendItem';
import { FriendView } from '../friends/FriendView';
import { EmailItem } from './EmailItem';
import { EmailView } from './EmailView';

/** Tells the interface library which classes to create for the parts of the window for friends and mail. */
export const EmailEx = {
  bindAll(): void {
    // `UI_Component1` is the row in the list of letters. `EmailView.showRow` calls `setData` on
    // each row, which `EmailItem` adds to the layout, so this pairing must exist before the list
    // creates its rows.
    Packages.bind(UI_Component1.URL, EmailItem);
    Packages.bind(UI_EmailView.URL, EmailView);
    Packages.bind(UI_FriendView.URL, FriendView);
    Packages.bind(UI_FriendItem.URL, FriendItem);
    Packages.bind(UI_ChatList.URL, ChatList);
    Packages.bind(UI_FriendAddItem.URL, FriendAddItem);
    Packages.bind(UI_FoeList.URL, FoeListView);
  },
};
