import { Commands } from '../../../src/net/Commands';
import { writeChatLine } from '../base/chatLine';
import type { Feature, Game } from '../world/Game';

const PAUSE_MS = 9000;
/** The channel that everybody receives. */
const WORLD = Commands.C1751;
/** The channel that only players on the same map receive. */
const NEARBY = Commands.C1750;

/** What computer players say, one line after the other. */
const LINES: readonly (readonly [channel: Commands, text: string])[] = [
  [WORLD, '迷雾林的骷髅好凶，有人一起去吗 #/(a5)'],
  [NEARBY, '喷泉边上真凉快'],
  [WORLD, '收回城卷轴，有多的朋友说一声'],
  [NEARBY, '老村长今天心情不错 #/(a1)'],
  [WORLD, '焚天魔君又刷新了，谁去砍一刀'],
  [WORLD, '新人多打野猪，掉的金币够买药水'],
  [NEARBY, '铁匠老赵的炉子又烧了一夜'],
  [WORLD, '刚捡到一把好剑，运气爆了 #/(a12)'],
  [WORLD, '我在城南，@ZELgps,12,88,109,雾岭城LEZ@'],
  [NEARBY, '借过借过'],
  [WORLD, '练到二十级就能骑云了 #/(a8)'],
];

/** Lets the next computer player who walks about the town say the next line. `count` is the number of lines so far. */
function sayNextLine(game: Game, count: number): void {
  const walkers = [...game.world.things.values()].filter(({ mind }) => mind === 'stroll');
  // Steps of 7 keep neighbours in the list from speaking one after the other.
  const speaker = walkers[(count * 7) % Math.max(walkers.length, 1)];
  if (!speaker) return;
  const { job = 1, sex = 1 } = speaker;
  const [channel, text] = LINES[count % LINES.length];
  for (const { id, sceneid } of game.players()) {
    if (channel === NEARBY && sceneid !== speaker.scene) continue;
    game.clientOf(id)?.send(channel, (bytes) => writeChatLine(bytes, { ...speaker, job, sex }, text));
  }
}

/** Lets computer players talk in the chat, so that it is never empty. */
export const chatter: Feature = {
  start(game) {
    let count = 0;
    game.every(PAUSE_MS, () => {
      sayNextLine(game, count);
      count++;
    });
  },
};
