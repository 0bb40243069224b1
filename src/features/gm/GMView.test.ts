/*
 * Fills fields of the game master window by name, clicks its buttons and compares the lines that
 * would go to the chat. Chat, tables and finished actions are replaced before the window is built.
 * One window serves all the tests, so typed texts stay from row to row, and only the list of sent
 * lines is emptied.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { addLayouts } from '../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { GConst } from '../../core/GConst';
import { Stage } from '../../engine';
import { ChatService } from '../../features/chat/ChatService';
import { ActExecuter } from '../../play/actions/ActExecuter';
import { Root } from '../../toolkit';
import { GMView } from './GMView';

addLayouts('Common1', 'GM');
const items = [
  { entry: 20001, name1: '铁剑' },
  { entry: 20002, name1: '青铜剑' },
  { entry: 30001, name1: '金疮药' },
];
vi.spyOn(console, 'info').mockImplementation(() => {});
vi.spyOn(console, 'warn').mockImplementation(() => {});
vi.spyOn(ConfigData, 'ins').mockReturnValue({
  ItemCfg: Object.fromEntries(items.map((row) => [row.entry, row])),
} as unknown as ConfigTables);
const sent: string[] = [];
vi.spyOn(ChatService.ins(), 'sendPublicChat').mockImplementation((channel, line) => {
  sent.push(`${channel} ${line}`);
});
vi.spyOn(ActExecuter.ins(), 'onActionDone').mockImplementation(() => {});
afterAll(() => vi.restoreAllMocks());

Stage.root.addChild(Root);
// `show` does nothing without this flag, so it has to be set first.
GConst.opengm = true;
const window = new GMView();
window.show();
const part = (name: string) => window.view.child(name);
/**
 * The view's own handler climbs from the target to a name it knows. It also calls `stop`, so the
 * event must have that method.
 */
const click = (name: string) => window.view.raise('click', { target: part(name), stop() {} });

beforeEach(() => {
  sent.length = 0;
});

// A text that already contains `gm_` is sent unchanged. The item id `00` passes, since only the
// text `0` means no item, and an empty picture becomes 0.
test.each<[string, Record<string, string>, string, string?]>([
  ['a command without its prefix', { gmTxt: 'levelup' }, 'zxbtn', 'gm_run_levelup'],
  ['a command with its prefix', { gmTxt: 'x gm_y' }, 'zxbtn', 'x gm_y'],
  ['no command', { gmTxt: '' }, 'zxbtn'],
  ['money', { coinNumTxt: '50' }, 'addCoinBtn', 'gm_run_add_gold_50'],
  ['items', { itemIdTxt: '00', numTxt: '2' }, 'addGoodsBtn', 'gm_run_add_items_00_2'],
  ['no item', { itemIdTxt: '0', numTxt: '2' }, 'addGoodsBtn'],
  ['a map', { mapIdTxt: '12', mxTxt: '3', myTxt: '4' }, 'gotoMapBtn', 'gm_run_entermap_12_3_4'],
  ['a map without a complete position', { mapIdTxt: '12', mxTxt: '3', myTxt: '' }, 'gotoMapBtn'],
  ['a task', { taskTypeTxt: '1', taskProTxt: '5' }, 'n58', 'gm_run_jumptask_1_5'],
  ['a monster', { monTxt: '2001', monImgTxt: '' }, 'addMonBtn', 'gm_run_addmonster_2001_0'],
  ['no monster', { monTxt: '', monImgTxt: '4' }, 'addMonBtn'],
])('the fields for %s give the right command, or none', (_name, fields, button, command) => {
  for (const [field, text] of Object.entries(fields)) part(field).text = text;
  click(button);
  expect(sent).toEqual(command ? [`2 ${command}`] : []);
});

test.each([
  ['剑', ['铁剑', '青铜剑'], '20001'],
  ['斧', [], '0'],
])('the search for %s finds %s', (name, found, id) => {
  part('snameTxt').text = name;
  click('n12');
  // The first hit is chosen at once, so its id appears; without a hit it is 0.
  expect([window.view.m_itemListBox.items, window.view.m_itemIdTxt.text]).toEqual([found, id]);
});
