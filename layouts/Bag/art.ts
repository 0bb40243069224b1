import type { Art } from '../../drawing/art';
import * as bag from '../art/bag';

/** Numbers of the equipment pages: 0 to 15 are the reincarnation levels that open them, 99 shows all equipment. */
const PAGES = [...Array.from({ length: 16 }, (_, i) => i), 99];

export const pictures: Record<string, Art> = {
  hall: bag.hall(476, 396),
  hall_mount: bag.hall(584, 562),
  hall_pet: bag.hall(440, 562),
  hall_rank: bag.hall(430, 562),
  hall_fashion: bag.hall(356, 524),
  sockets: bag.sockets(9, 50, 44),
  soul: bag.soulFlame(42),
  frost: bag.jewelButton('frost', 50),
  ring: bag.jewelButton('ring', 50),
  wrong_job: bag.forbidden(72),
  altar: bag.altar(150, 246),
  pointer: bag.pointer(),
  lock: bag.padlock(30),
};

for (const page of PAGES) {
  pictures[`tab_bb${page}_1`] = bag.pageShield(page, true);
  pictures[`tab_bb${page}_2`] = bag.pageShield(page, false);
}
