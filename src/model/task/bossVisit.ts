/** A visit to a townsperson of boss fights: whether the list of bosses led there, and the map that it is about. */
export const bossVisit = { clickTab: false, targetMap: 0 };
