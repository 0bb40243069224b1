/** The tabs of the friends panel. */
export const FriendTab = { chats: 0, friends: 1, blacklist: 2, foes: 3 } as const;
