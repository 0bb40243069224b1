/*
 * Checks the mount window and the score rules of `MountModel` against small tables made up here.
 * The tables are served once for both tests, while the stage and map are prepared before each. A
 * test then puts items into worn slots and reads the window's texts or the model's answers.
 */
import { beforeEach, expect, it } from 'vitest';
import { bindCells, makeItem, put, serveTables } from '../../../../tests/items';
import { openMap } from '../../../../tests/scene';
import { Stage } from '../../../engine';
import { MountModel } from '../../../model/companion/MountModel';
import { BagModel } from '../../../model/item/BagModel';
import { Root } from '../../../toolkit';
import { MountView } from './MountView';

const itemRow = (entry: number, subtype: number, inventorytype: number) => ({
  entry,
  name1: `${entry}`,
  type: 1,
  subtype,
  inventorytype,
  hp: 10,
  useParams: [],
});
/** Item 1 is a mount, items 2 and 3 are equipment for the same slot. */
serveTables({
  ItemCfg: { 1: itemRow(1, 5, 17), 2: itemRow(2, 6, 18), 3: itemRow(3, 6, 18) },
  Mount: { 1: { moveSpeedPeace: 3000, moveSpeedFight: 0, mod: 2101 } },
  MountEntry: { 2: { score: 100 }, 3: { score: 150 } },
  MountEquipEntry: { 1: { attributeType: 4, name: '生命' }, 2: { attributeType: 5, name: '暴击' } },
  PlayerBattleNum: {
    1: { type: 4, name2: 'hp', sign: 'hp', isPer2: 0 },
    2: { type: 5, name2: 'crit', isPer2: 1 },
  },
  Lang: { hp: { des: '生命' } },
});
bindCells('Bag', 'Mount');
const WORN = BagModel.ID_EQUIP;
const randomAttributes = (...attributes: [type: number, level: number, value: number, score: number][]) =>
  JSON.stringify(attributes);

beforeEach(() => {
  Stage.root.addChild(Root);
  openMap();
});

it('shows the mount and sums up the attributes of its equipment', () => {
  const view = new MountView();
  view.show();
  const { m_c1, m_powerTxt, m_score1, m_attribute } = view.view;
  const text = () => m_attribute.m_attributeTxt.text;
  // With nothing worn, the window is on page 1, and a score of 0 leaves out the score line.
  expect([m_c1.selectedIndex, m_powerTxt.text, text().includes('评分')]).toEqual([1, '0', false]);
  view.hide();
  put(WORN, 17, 100, 1);
  // The second attribute has no score, so its 500 health don't count.
  put(WORN, 18, 101, 2).mergeData = randomAttributes([4, 1, 7, 20], [4, 2, 500, 0], [4, 1, 3, 5]);
  // Showing the window again makes `onShown` read the worn items. The score is 100 from the table
  // plus 20, 0 and 5, so 125.
  view.show();
  expect([m_c1.selectedIndex, m_powerTxt.text, m_score1.text]).toEqual([0, '125', '评分：125分']);
  // The table's 3000 becomes 30%. The last 30 is the health: 10 from each item, plus 7 and 3 from
  // the scored random attributes.
  expect(text()).toMatch(/装备评分：125.*骑乘时移速：\+30%.*30/);
  expect(text()).not.toContain('下马时');
  view.hide();
});

it('writes random attributes in the colour of their level, and knows which piece is better', () => {
  const model = MountModel.ins();
  expect(model.getMountTip([[5, 2, 150, 9]])).toContain(
    "<font color='#379AFF'>Lv.2&nbsp;暴击：1.5%</font><br>",
  );
  put(WORN, 18, 101, 2).mergeData = randomAttributes([4, 1, 7, 50]);
  const isBetter = (configId: number, mergeData = '') =>
    model.toMountEquip(makeItem({ configId, mergeData }));
  // The worn piece scores 100 + 50 = 150. Item 3 alone also has 150, and a tie isn't better; one
  // more point is. Item 2 alone has 100.
  expect([isBetter(3), isBetter(3, randomAttributes([4, 1, 7, 1])), isBetter(2)]).toEqual([
    false,
    true,
    false,
  ]);
});
