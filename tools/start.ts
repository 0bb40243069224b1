import { spawn } from 'node:child_process';
import { relative } from 'node:path';
import { Realm } from '../realm/server/Realm';
import { build } from './build';
import { serveSources } from './serve';

/** Builds the interface again while the server runs, one build at a time. */
class LayoutBuilder {
  private isBuilding = false;
  /** A file changed during the present build, so another one must follow. */
  private isOutdated = false;

  /** Starts a build. Calls `reload` when it has succeeded. */
  rebuild(reload: () => void): void {
    if (this.isBuilding) {
      this.isOutdated = true;
      return;
    }
    this.isBuilding = true;
    this.isOutdated = false;
    // This process would keep using the old drawing code, so the build runs in a new one.
    const options = ['--import', 'tsx', 'tools/build.ts', '--layouts'];
    const child = spawn(process.execPath, options, { stdio: 'inherit' });
    child.on('exit', (code) => {
      this.isBuilding = false;
      if (this.isOutdated) this.rebuild(reload);
      else if (code === 0) reload();
    });
  }
}

/** Builds what has changed, then serves the client and the practice server. Pages reload when layouts change. */
async function start(port: number): Promise<void> {
  if (!(await build())) process.exit(1);
  const realm = new Realm({ gm: true, file: 'realm/server/data/roles.json' });
  realm.stopAtExit();
  const layoutBuilder = new LayoutBuilder();
  const { address } = await serveSources({
    port,
    realm,
    onChange(path, reload) {
      const isLayoutSource = /^(layouts|drawing)\b/.test(relative('', path));
      if (isLayoutSource) layoutBuilder.rebuild(reload);
    },
  });
  console.log(`\n  Play:       ${address}/\n  Components: ${address}/gallery.html\n`);
}

await start(Number(process.env.PORT ?? 5173));
