import { Commands } from '../../../src/net/Commands';
import { writeChatLine } from '../base/chatLine';
import type { Feature } from '../world/Game';

const EVERY_MS = 9000;
const WORLD = 2;
const NEAR = 1;

/** What people say while they stroll; the channel stands before each. */
const WORDS: readonly (readonly [channel: number, words: string])[] = [
  [WORLD, '迷雾林的骷髅好凶，有人一起去吗 #/(a5)'],
  [NEAR, '喷泉边上真凉快'],
  [WORLD, '收回城卷轴，有多的朋友说一声'],
  [NEAR, '老村长今天心情不错 #/(a1)'],
  [WORLD, '焚天魔君又刷新了，谁去砍一刀'],
  [WORLD, '新人多打野猪，掉的金币够买药水'],
  [NEAR, '铁匠老赵的炉子又烧了一夜'],
  [WORLD, '刚捡到一把好剑，运气爆了 #/(a12)'],
  [WORLD, '我在城南，@ZELgps,12,88,109,雾岭城LEZ@'],
  [NEAR, '借过借过'],
  [WORLD, '练到二十级就能骑云了 #/(a8)'],
];

/** Lets the people of the town talk, so that the chat is never empty. */
export const chatter: Feature = {
  start(game) {
    let next = 0;
    game.every(EVERY_MS, () => {
      const people = [...game.world.things.values()].filter(({ mind }) => mind === 'stroll');
      const who = people[(next * 7) % Math.max(people.length, 1)];
      const [channel, words] = WORDS[next++ % WORDS.length];
      for (const { id, sceneid } of who ? game.players() : [])
        if (channel === WORLD || sceneid === who.scene)
          game
            .clientOf(id)
            ?.send(Commands.C1749 + channel, (bytes) =>
              writeChatLine(bytes, { ...who, job: who.job ?? 1, sex: who.sex ?? 1 }, words),
            );
    });
  },
};
