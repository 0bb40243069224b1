/*
 * Runs the settings code from message to model and back, with the socket's sending replaced.
 * `receive` hands over messages as if the server had sent them; requests and notifications go into
 * one `log`, in the order in which they occur. The manager, the service and the model are shared
 * by the tests, and only the log is emptied in between. The tests therefore depend on their order:
 * the first one needs a model that has received no stored settings yet.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { make } from '../../../tests/markup';
import { ConfigData, type ConfigTables } from '../../core/ConfigData';
import { MyselfEvent } from '../../core/events/MyselfEvent';
import { VipEvent } from '../../core/events/VipEvent';
import { GConst } from '../../core/GConst';
import { Observer } from '../../core/Observer';
import { Clock } from '../../engine';
import { Commands } from '../../net/Commands';
import { CSSocket } from '../../net/CSSocket';
import { GameByteArray } from '../../net/GameByteArray';
import type { Component } from '../../toolkit';
import { RecycleModel } from '../item/RecycleModel';
import { RoleModel } from '../role/RoleModel';
import { AssistSettingManager } from './AssistSettingManager';
import { OtherSettingKey } from './OtherSettingKey';
import { SettingDataEvent } from './SettingDataEvent';
import { SettingModel } from './SettingModel';
import { SettingService } from './SettingService';
import { SettingVO } from './SettingVO';

/**
 * Each row is an item's id, its kind and the level that it requires. 101 and 104 share kind and
 * level, 103 comes later but requires less, and 105 has no kind, so grouping, sorting and defaults
 * give distinct results.
 */
const items = [
  [101, 1, 20],
  [102, 14, 10],
  [103, 1, 10],
  [104, 1, 20],
  [105, undefined, 1],
];
const ItemCfg = Object.fromEntries(
  items.map(([entry, setType, requiredlevel]) => [entry, { entry, setType, requiredlevel }]),
);
vi.spyOn(ConfigData, 'ins').mockReturnValue({
  ItemCfg,
  CommonParams: {},
  equipRecover: {},
} as unknown as ConfigTables);

const log: unknown[] = [];
// The bytes are copied at the moment of sending, so later writes to the same buffer can't change
// what is logged. Reading from a logged message moves its position, so a test can read each one
// only once.
vi.spyOn(CSSocket.ins(), 'sendData').mockImplementation((command, payload) => {
  log.push([command, payload ? new GameByteArray(payload.buffer.slice()) : null]);
  return true;
});
/**
 * Requests are logged as arrays and notifications as text, which is how they are told apart. The
 * payload is null for a request without content, although the cast hides this.
 */
const sent = () => log.filter(Array.isArray) as [Commands, GameByteArray][];

/**
 * Writing leaves the position at the end. Without the reset, `bytesAvailable` would be 0 and the
 * handlers would take the message for an empty reply. Without `write` it really is one.
 */
function receive(command: Commands, write: (bytes: GameByteArray) => void = () => {}): void {
  const payload = new GameByteArray();
  write(payload);
  payload.pos = 0;
  CSSocket.doNotifyMsg(command, payload);
}

/** Writes a list of settings for items into a message: its length, and then the numbers that `packPick` returns. */
const words =
  (...list: number[]) =>
  (bytes: GameByteArray) => {
    bytes.writeUint16(list.length);
    for (const word of list) bytes.writeUint32(word);
  };

const manager = AssistSettingManager.ins();
const service = SettingService.ins();
const model = SettingModel.ins();
const { info } = RoleModel.ins();

const bus = Observer.ins();
bus.register(SettingDataEvent.ALL_DATA_BACK, log, () => log.push('all'));
bus.register(SettingDataEvent.OTHER_SETTING_DATA, log, () => log.push('other'));
bus.register(SettingDataEvent.SaveOneSuccess, log, (name, value) => log.push(`${name}: ${value}`));
bus.register(MyselfEvent.SETTING_PICK_CHANGE_ITEM, log, (item) => log.push(`item ${item}`));
bus.register(MyselfEvent.SETTING_PICK_CHANGE_TYPE, log, () => log.push('type'));

beforeEach(() => {
  // The array is emptied, not replaced, because the spy and the listeners hold this very array.
  log.length = 0;
});

test('nothing is saved before the stored settings have arrived', () => {
  GConst.MYJOB = 1;
  Object.assign(info, { job: 1, viplevel: 0 });
  bus.notify(MyselfEvent.MY_INFO_BACK);
  expect(model.data.autoSKills).toEqual({ 101: 1 });

  // The player reaches the VIP level before the stored settings arrive.
  info.viplevel = 4;
  bus.notify(VipEvent.GET_VIP_INFO);
  const commands = () => sent().map(([command]) => command);
  manager.onSava();
  manager.onSaveRecData();
  expect([log, model.hasHangupData, commands()]).toEqual([[], false, []]);

  const stored = {
    assist: { mapOnhook: false, areaOnHook: true, _showTitle: false },
    other: { chatEdit: ['hi'] },
  };
  receive(Commands.C1212, (bytes) => bytes.writeUTFString(JSON.stringify(stored)));
  // The last two values are the opposite of the stored ones: VIP level 4 equals `VIPLEVEL`, so the
  // arrival of the settings switches to the whole map. `showTitle` comes from the stored text
  // unchanged.
  expect([model.data.showTitle, model.data.areaOnHook, model.data.mapOnhook]).toEqual([false, false, true]);
  expect(log).toContain('mapOnhook: true');
  expect(commands()).toContain(Commands.C1216);
  const saved = JSON.parse(
    sent()
      .findLast(([command]) => command === Commands.C1213)![1]
      .readUTFString(),
  );
  expect(saved).toMatchObject({
    assist: { mapOnhook: true, _showTitle: false },
    other: { chatEdit: ['hi'] },
  });

  log.length = 0;
  // The switch to the whole map happens once; further VIP news neither notifies nor saves.
  bus.notify(VipEvent.GET_VIP_INFO);
  expect(log).toEqual([]);
});

test('an empty or broken text doesn’t change the settings', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const before = JSON.stringify(model.data);
  receive(Commands.C1212, (bytes) => bytes.writeUTFString(''));
  receive(Commands.C1212, (bytes) => bytes.writeUTFString('{"assist'));
  // Both replies count as arrived, but only the broken text is an error. It fails in `JSON.parse`,
  // before any value is applied.
  expect([log, error.mock.calls.length]).toEqual([['all', 'all'], 1]);
  expect(JSON.stringify(model.data)).toBe(before);

  // Settings that can't be read aren't overwritten, because they may still be repaired.
  const count = sent().length;
  manager.onSava();
  expect(sent().length).toBe(count);
  // Any reply that can be read, even an empty one, allows saving again.
  receive(Commands.C1212, (bytes) => bytes.writeUTFString(''));
  manager.onSava();
  expect(sent().length).toBe(count + 1);
});

test('stored settings keep their order, their underscores, and values that the client doesn’t know', () => {
  const settings = new SettingVO();
  const text =
    '{"showTitle":false,"_easyBtn":true,"parse":1,"__proto__":{"x":1},"later":[2],"autoSKills":null}';
  // `JSON.parse` makes `__proto__` an ordinary own key. It and `parse` aren't fields, so they are
  // kept aside and replace neither the prototype nor the method. The null for `autoSKills` is
  // dropped, since the default is a record.
  settings.parse(JSON.parse(text));
  expect([settings.showTitle, settings.easyBtn, settings.autoSKills]).toEqual([false, true, {}]);
  expect([typeof settings.parse, settings.getValue('later'), 'x' in settings]).toEqual([
    'function',
    [2],
    false,
  ]);
  const keys = Object.keys(JSON.parse(JSON.stringify(settings)));
  expect(keys.slice(0, 6)).toEqual([
    '_soundBgOpen',
    '_soundBgVolume',
    '_soundEffOpen',
    '_soundEffVolume',
    'areaOnHook',
    'mapOnhook',
  ]);
  // 52 fields and 3 unknown values make 55, so a new field in `SettingVO` changes this number.
  expect([keys.length, ...keys.slice(-4)]).toEqual([55, 'healSkill', 'parse', '__proto__', 'later']);
});

test('changes in quick succession are saved once', () => {
  // Neither a value that equals the present one nor an unknown name counts as a change.
  manager.setSettingValue('hpValue', 50);
  manager.setSettingValue('noSuchSetting', 1);
  expect(log).toEqual([]);
  manager.setSettingValue('hpValue', 60);
  Clock.step(30);
  manager.setSettingValue('hpAuto', false);
  Clock.step(30);
  expect(log).toEqual(['hpValue: 60', 'hpAuto: false']);
  // Nothing has been sent 30 after the second change; 15 later a single request follows for both.
  Clock.step(15);
  expect(sent().map(([command]) => command)).toEqual([Commands.C1213]);
});

test('a control changes the setting that its data names', () => {
  const view = make<Component>(`<component size="100 100">
    <text name="number" data="hpTime" text="750 ms"/>
    <text name="none" data="mpTime" text=""/>
    <text name="nameless" text="3"/>
  </component>`);
  for (const name of ['number', 'none', 'nameless']) manager.saveValyeByComponet(view.child(name));
  expect([log, model.data.hpTime, model.data.mpTime]).toEqual([['hpTime: 750'], 750, 2000]);
});

test('settings for picking up items change when the server has answered', () => {
  const word = (id: number, show: number, pick: number) => id * 4 + show * 2 + pick;
  const big = 2 ** 29 - 1;
  manager.savePick([], true, true);
  expect(log).toEqual([]);
  manager.savePickByItem(big, false, false);
  manager.savePickByType(1, false, true);
  const lists = sent().map(([, bytes]) =>
    Array.from({ length: bytes.readUint16() }, () => bytes.readUint32()),
  );
  // The second argument is the new value; the third chooses the name (true) or the picking up
  // (false). Untouched items start from `[1, 1]`.
  expect(lists).toEqual([[word(big, 1, 0)], [word(101, 0, 1), word(103, 0, 1), word(104, 0, 1)]]);
  // Before the answer arrives, the next change builds on the values that were sent.
  manager.savePickByItem(101, false, false);
  const last = sent()[2][1];
  // Built on the sent pair `[0, 1]`, the word is 404. Built on the default, it would be 406.
  expect([last.readUint16(), last.readUint32()]).toEqual([1, word(101, 0, 0)]);
  expect(model.pickSetsItem.size).toBe(0);

  log.length = 0;
  // An empty answer is ignored and notifies nobody.
  receive(Commands.C1215);
  receive(Commands.C1214, words(word(102, 0, 1)));
  receive(Commands.C1215, words(word(big, 1, 0)));
  receive(Commands.C1215, words(word(101, 1, 0), word(103, 1, 1)));
  expect(log).toEqual([`item ${big}`, 'type']);
  // 104 isn't stored and gets the default, 105 is known but has no kind, and 999 isn't in the
  // table.
  expect([101, 102, 103, 104, 105, 999].map((id) => model.canAutoPick(id))).toEqual([
    false,
    true,
    true,
    true,
    true,
    false,
  ]);
  expect([101, 102, 999].map((id) => model.showItemName(id))).toEqual([true, false, true]);
  expect([model.pickSetsItem.get(104), model.pickSetsItem.has(105)]).toEqual([[1, 1], false]);
});

test('the items of a kind are listed by the level that they require', () => {
  const ids = (rows: readonly { entry: number }[]) => rows.map(({ entry }) => entry);
  expect(ids(model.getItemSortCfgByTypeAndLv(1))).toEqual([103, 101]);
  expect(ids(model.getItemSortCfgByTypeAndSameLv(1, 20))).toEqual([101, 104]);
});

test('loads and saves the settings for recycling, and single numbers', () => {
  const initLocal = vi.spyOn(RecycleModel.ins(), 'initLocal');
  receive(Commands.C1216);
  expect(initLocal).not.toHaveBeenCalled();
  receive(Commands.C1216, (bytes) =>
    bytes.writeInt32(0).writeInt32(1).writeInt32(7).writeUint8(1).writeUint8(1).writeUint8(0),
  );
  // The message ends before the third flag, which therefore counts as false.
  expect(initLocal).toHaveBeenCalledWith({ items: [[7, 1]], isAuto: true, isPremium: false, isSet: false });
  manager.onSaveRecData();
  // Numbers are sent with the lowest byte first. The last byte is 1 because saving marks the
  // settings as changed by the player.
  expect([...sent()[0][1].buffer]).toEqual([0, 0, 0, 0, 1, 0, 0, 0, 7, 0, 0, 0, 1, 1, 0, 1]);

  const key = OtherSettingKey.KEY_10001;
  // The value exceeds the signed 32-bit range, so it survives only if it is read as unsigned.
  receive(Commands.C1217, (bytes) => bytes.writeInt32(1).writeUint32(key).writeUint32(4_000_000_000));
  expect([model.otherSettingData, log.at(-1)]).toEqual([{ [key]: 4_000_000_000 }, 'other']);
  service.saveNumber(key, 5);
  expect(sent().at(-1)![1].length).toBe(8);
});
