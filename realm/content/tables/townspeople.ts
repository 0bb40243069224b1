/*
 * Lists the NPCs as short records and turns them into the rows of `CreatureNpc`. The records
 * written here come first and those of the features follow, so both go through the same
 * conversion, which fills in whatever a record leaves out. The ids must agree with other tables:
 * the tasks name the elder, the smith, the guard and the herbalist by number, so a changed id
 * would break their talks and links.
 */
import { rowsOf } from './features';
import type { Townsperson } from './rows';
import { FOREST, TOWN } from './scenes';
import { tableOfRecords } from './table';

/** All NPCs, those of the features included. */
export const townspeople: readonly Townsperson[] = [
  {
    id: 12001,
    scene: TOWN,
    x: 85,
    y: 105,
    name: '老村长',
    look: 1779,
    title: 'elder',
    talk: '雾岭城背山面水，老辈人说，山里住着一条睡着的龙。<br>我活了七十年，没见过龙，倒见过不少想叫醒它的傻子。',
  },
  {
    id: 12012,
    scene: TOWN,
    x: 92,
    y: 105,
    name: '铁匠老赵',
    look: 1780,
    title: 'smith',
    talk: '铁要趁热打，架要趁早打。<br>身上那些破铜烂铁别扔，拿来，我给你化成好价钱。',
    button: '回收装备',
    choice: 2,
  },
  {
    id: 12004,
    scene: TOWN,
    x: 92,
    y: 114,
    name: '仓库管理员',
    look: 1781,
    height: 112,
    title: 'store',
    talk: '东西放我这儿，一根针都丢不了。<br>上回有人忘了取他的剑，我给他擦了整整二十年。',
    button: '打开仓库',
    choice: 2,
  },
  {
    id: 12005,
    scene: TOWN,
    x: 78,
    y: 101,
    name: '城门守卫',
    look: 1782,
    talk: '出城往西北走，过了石桥就是迷雾林。<br>十级以下的，我劝你结伴。真要去，我让人送你一程。',
    button: '前往迷雾林',
    transfer: 2,
  },
  {
    id: 12052,
    scene: TOWN,
    x: 80,
    y: 115,
    name: '医师白芷',
    look: 1781,
    height: 112,
    talk: '先坐下，把手伸出来。<br>脉象倒是稳，就是伤口太多。林子里的东西有毒，别拿命去省药钱。',
    button: '治疗伤势',
  },
  {
    // The NPC who leads to the bosses of a map has the map's number as his id.
    id: FOREST,
    scene: TOWN,
    x: 87,
    y: 118,
    name: '猎魔使',
    look: 1782,
    talk: '林子里的王，一头比一头凶。<br>想会会它们？进哪片林子，你自己挑。',
    window: 321,
  },
  {
    id: 12006,
    scene: FOREST,
    x: 64,
    y: 81,
    name: '采药人',
    look: 1781,
    height: 112,
    talk: '看见会发光的虫子就跟着走，看见会发光的眼睛就往回跑。<br>天黑前要回城吗？我知道一条近路。',
    button: '返回雾岭城',
    transfer: 1,
  },
  {
    // His talk has links to windows that have no icon.
    id: 12_024,
    scene: TOWN,
    x: 98,
    y: 112,
    name: '传信人',
    look: 1779,
    talk: `谁家的信都从我手里过，六十级以上的，我这儿还有几样东西。<br>${[
      [4, '好友名册'],
      [393, '兑换礼包码'],
      [110, '健康游戏'],
    ]
      .map(([window, name]) => `<a href='event:operate,${window},0'><font color='#5fd35f'>${name}</font></a>`)
      .join('　')}`,
  },
  ...rowsOf('townspeople'),
];

export const townspeopleTables = {
  CreatureNpc: tableOfRecords(
    townspeople.map(({ id, scene, x, y, name, look, height = 118, title = '', ...one }) => {
      // The defaults stand for an NPC who offers nothing more than his name and place, so a record
      // needs only what differs.
      const { talk = '', button, choice = 0, rewards = [], transfer = 0, window } = one;
      // Rewards get the same five values as those of tasks, so `[item, 3]` becomes `[0, item, 3,
      // 1, 0]`. Window 321 becomes `321_0`, the form that `opens` has in tasks. Without a button
      // `talkBtn` is empty, and `choice` then has no effect.
      return {
        id,
        map: scene,
        x,
        y,
        name,
        displayId: look,
        npcDis: 2,
        topY: height,
        factionId: 0,
        title,
        talk,
        talkBtn: button ? [button, 0, choice] : [],
        showAward: rewards.map(([item, count]) => [0, item, count, 1, 0]),
        transid: transfer,
        openWin: window ? `${window}_0` : '',
      };
    }),
  ),
};
