import { ConfigData } from '../../core/ConfigData';
import { GameEvent } from '../../core/events/GameEvent';
import { LoginEvent } from '../../core/events/LoginEvent';
import { GConst } from '../../core/GConst';
import { LoaderRes } from '../../core/LoaderRes';
import { Logger } from '../../core/Logger';
import { registries } from '../../core/registries';
import { shell } from '../../core/shell';
import { TimerManager } from '../../core/TimerManager';
import { ZelLang } from '../../core/texts/ZelLang';
import { Loader } from '../../engine';
import { LoadingBinder, UI_LoadingView } from '../../gen/Loading';
import { SOCKET_CLOSE, SOCKET_ERROR } from '../../net/CSSocket';
import { PACKAGE_FOLDER, Packages } from '../../toolkit';
import { JsJavaInterface } from '../shell/JsJavaInterface';
import { EntranceView, OFFLINE } from './EntranceView';
import { ENTER_REFUSED, RoleEnterService } from './RoleEnterService';
import { readTables } from './readTables';

const CFG_DATA_PATH = 'res/config/GlobalConfig.cfg';
const LANG_DATA_PATH = 'res/config/lang.json';
/** The layout packages that the whole game needs. */
const GUI_DATA_PATH = ['Common', 'Main', 'Welcome', 'Common1'];

/**
 * The steps of loading. Each number is also a page of the window. The page for a failed step has the number `step +
 * Failures`.
 */
export enum Step {
  Tables = 0,
  Interface = 1,
  Entering = 2,
  Failures = 3,
}

/** Files from these folders must load. Other files, such as pictures, may be missing. */
const NEEDED = ['res/config/', PACKAGE_FOLDER];

/** Time between two steps of the bar. The bar only shows that the client is working; it doesn't measure the progress. */
export const BAR_MS = 50;
/** How far the bar moves in one step, in percent. */
const BAR_STEP = 7;

/** Loads the archive of the tables. It doesn't stay in memory. With `reload`, the browser replaces its cached copy. */
async function loadArchive(cache?: 'reload'): Promise<ArrayBuffer | undefined> {
  const archive = await LoaderRes.loadAsync<ArrayBuffer>([{ url: CFG_DATA_PATH, type: 'bytes', cache }]);
  LoaderRes.unLoadAll(CFG_DATA_PATH);
  return archive;
}

/** Loads the tables and stores them. Returns false if that fails. */
async function loadTables(): Promise<boolean> {
  const archive = await loadArchive();
  if (!archive) return false;
  if (storeTables(archive)) return true;
  // The browser may have cached half a file, because it loaded the archive during an upload.
  const newArchive = await loadArchive('reload');
  return newArchive !== undefined && storeTables(newArchive);
}

/** Reads the tables from their archive and stores them. Returns false if they can't be read. */
function storeTables(archive: ArrayBuffer): boolean {
  try {
    if (!ConfigData.isReady) ConfigData.setConfig(readTables(archive));
    return true;
  } catch (error) {
    Logger.error('the tables can’t be read', error);
    return false;
  }
}

/** Loads the tables, the texts and the shared layouts, and then asks the server to let the player into the game. */
export class LoadingView extends EntranceView<UI_LoadingView> {
  constructor() {
    super(UI_LoadingView);
    LoadingBinder.bindAll();
  }

  override InitUI(): void {
    const { m_tips, m_bar, m_refreshTxt } = this.view;
    m_tips.selectedIndex = Math.ceil(Math.random() * (m_tips.pageCount - 1));
    m_bar.value = 0;
    m_refreshTxt.listen('link', this, () => shell.restart());
  }

  override onShown(): void {
    for (const event of [SOCKET_CLOSE, SOCKET_ERROR]) this.scope.on(event, this.onSilence);
    for (const event of [LoginEvent.EVT_ERR_SERVER_MESS, ENTER_REFUSED]) this.scope.on(event, this.onSilence);
    this.scope.on(GameEvent.STILL_OFFLINE, this.showOffline);
    Loader.onError(this, (url) => this.onLoadError(url));
    this.scope.onRelease(() => Loader.offError(this));
    this.scope.loop(BAR_MS, this.moveBar);
    void this.load();
  }

  /** Shows an error when the server refuses the player or doesn't answer, or when the connection is lost. */
  protected override onSilence(): void {
    this.fail(Step.Entering);
  }

  /** Whether loading has ended: the window is closed, or a step has failed. */
  private get isOver(): boolean {
    return !this.isShowing || this.view.m_type.selectedIndex >= Step.Failures;
  }

  private showOffline(): void {
    this.view.m_stateTxt.text = OFFLINE;
  }

  private onLoadError(url: string): void {
    if (!NEEDED.some((folder) => url.includes(folder))) return;
    Logger.error(`the game can’t start without ${url}`);
    this.fail(this.view.m_type.selectedIndex);
  }

  private async load(): Promise<void> {
    const [hasTables, texts] = await Promise.all([
      loadTables(),
      LoaderRes.loadAsync<Record<string, string>>([{ url: LANG_DATA_PATH, type: 'json' }]),
    ]);
    if (this.isOver) return;
    if (texts) ZelLang.initConfig(texts);
    if (!hasTables || !texts) {
      this.fail(Step.Tables);
      return;
    }
    Logger.info('配置解析完成，准备加载通用UI');
    this.reach(Step.Interface);
    Packages.load(GUI_DATA_PATH, (ok) => {
      if (this.isOver) return;
      if (ok) this.enter();
      else this.fail(Step.Interface);
    });
  }

  /** Everything is loaded: asks the server to let the player in. */
  private enter(): void {
    this.reach(Step.Entering);
    registries.interfaceReady.run();
    GConst.configLoadingOk = true;
    this.awaitReply();
    RoleEnterService.ins().enter(GConst.MYID);
  }

  /** Shows the page of a step, with a full progress bar. */
  private reach(step: Step): void {
    this.view.m_type.selectedIndex = step;
    this.view.m_bar.value = 100;
  }

  /** Moves the progress bar. A full bar starts again at 0. */
  protected moveBar(): void {
    const { m_bar } = this.view;
    m_bar.value = (m_bar.value > m_bar.max ? 0 : m_bar.value) + BAR_STEP;
  }

  /** Shows which step has failed. The player can then only load the page again. */
  private fail(step: Step): void {
    if (this.isOver) return;
    this.view.m_type.selectedIndex = step + Step.Failures;
    if (step === Step.Entering) JsJavaInterface.unNetWork();
    TimerManager.pause();
  }
}
