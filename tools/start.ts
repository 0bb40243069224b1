import { spawn } from 'node:child_process';
import { relative } from 'node:path';
import { Realm } from '../realm/server/Realm';
import { build } from './build';
import { serveSources } from './serve';

/** Builds what is missing, then serves the client and the practice realm; changed layouts show at once. */
const port = Number(process.env.PORT ?? 5173);
if (!(await build())) process.exit(1);

let building = false;
let again = false;

/** In a process of its own, which reads the drawing code afresh. */
function rebuild(reload: () => void): void {
  again = building;
  if (building) return;
  building = true;
  const options = ['--import', 'tsx', 'tools/build.ts', '--layouts'];
  spawn(process.execPath, options, { stdio: 'inherit' }).on('exit', (code) => {
    building = false;
    if (again) rebuild(reload);
    else if (code === 0) reload();
  });
}

const realm = new Realm({ gm: true, file: 'realm/server/data/roles.json' });
realm.stopAtExit();
const { address } = await serveSources({
  port,
  realm,
  onChange: (path, reload) => {
    if (/^(layouts|drawing)\b/.test(relative('', path))) rebuild(reload);
  },
});
console.log(`\n  Play:       ${address}/\n  Components: ${address}/gallery.html\n`);
