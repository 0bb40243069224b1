import { Realm } from './Realm';

/** Runs the practice server without the client: `node --import tsx realm/server/main.ts [port]`. */
const realm = new Realm({ file: 'realm/server/data/roles.json', gm: true });
realm.stopAtExit();
const port = await realm.start(Number(process.argv[2] ?? 8600));
console.log(`practice realm on ws://127.0.0.1:${port}`);
