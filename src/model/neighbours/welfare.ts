/** Privileges and what the player recharges. */
export const welfare = {
  /** Cards of privilege: 1 for a month, 2 for good. */
  hasPrivilegeCard: (_card: number) => false,
  /** A privilege has things recycled by themselves. */
  checkAutoRecover: () => false,
  /** Where the publisher sells ingots. */
  openRecharge: (): void => {},
  /** The privilege of having things picked up by themselves. */
  checkAutoPick: () => false,
  /** Looks of the worn soul cards' numbers; 13 is the plain one. */
  getZhanHunIdx: () => 13,
  /** A worn card makes the numbers of the own beasts show. */
  isShengShouCard: () => false,
};
