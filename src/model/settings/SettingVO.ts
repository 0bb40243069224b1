import { SkillGroupEnum } from '../../core/enums';

/** These are stored with an underscore before their names. */
const UNDERSCORED: ReadonlySet<string> = new Set([
  ...['soundBgOpen', 'soundBgVolume', 'soundEffOpen', 'soundEffVolume'],
  ...['showflagFightOtherTeam', 'showSkillEff', 'showFireWall', 'showCallMonster', 'showOhterHarm'],
  ...['showTitle', 'showOtherDragon', 'showOtherPet', 'showMonsterName', 'showAllPlayer', 'showMyFaction'],
  ...['showLastBlood', 'onlyPetPick', 'shiftNo', 'continueAttack', 'barbarousLock'],
  ...['easyBtn', 'emptyBtn', 'normalBtn', 'customBtn'],
]);

const isObject = (value: unknown) => typeof value === 'object' && value !== null;

/** How the player wants to be helped, and what it wants to see. The order of the fields is that of the text. */
export class SettingVO {
  soundBgOpen = true;
  /** Volumes are percentages. */
  soundBgVolume = 60;
  soundEffOpen = true;
  soundEffVolume = 50;

  /** Where it fights by itself: around the place where it began, or on the whole map. */
  areaOnHook = false;
  mapOnhook = true;
  /** Begins by itself where the map says so. */
  timeAutoAwakOnHook = true;

  showflagFightOtherTeam = false;
  showSkillEff = true;
  showFireWall = true;
  showCallMonster = true;
  showOhterHarm = true;
  showTitle = true;
  showOtherDragon = true;
  showOtherPet = true;
  showMonsterName = true;
  showAllPlayer = true;
  showMyFaction = true;
  showLastBlood = true;
  /** While a pet is out, the player doesn't walk to drops. */
  onlyPetPick = true;
  shiftNo = true;
  /** Goes on attacking what it has locked. */
  continueAttack = true;
  barbarousLock = false;

  /** Which choice of effects is on. */
  easyBtn = false;
  emptyBtn = false;
  normalBtn = true;
  customBtn = false;

  /** Healing: from which percentage on, with which potion, and after how many milliseconds. */
  hpAuto = true;
  hpValue = 50;
  cmbHPValue = 0;
  hpTime = 2000;
  mpAuto = true;
  mpValue = 40;
  mpCmbValue = 0;
  mpTime = 2000;
  /** Scrolls that save the player: home, or to a random place. */
  hpAutoBack = true;
  hpAutoBackValue = 10;
  hpAutoTrans = true;
  hpAutoBuy = true;
  hpCmbAutoBuyValue = 0;
  hpAutoTransValue = 50;
  /** Buys scrolls when they run out, and how many. */
  autoBuyGoHome = true;
  autoBuyGoHomeValue = 50;
  /** A companion heals: from which percentage on, and with which skill group. */
  autoHealSkill = true;
  autoHealSkillValue = 50;
  autoHealSkillIndex = 0;
  autoHealSkillId: number = SkillGroupEnum.HeroMyBuddyMercy;

  autoUseMoneyProp = true;
  /** By skill group, whether automatic fights use it; those that aren't here are used. */
  autoSKills: Record<number, 0 | 1> = {};
  FireFlameHint = true;
  ChaseSunHint = true;
  /** Names of the healing skills on offer. */
  healSkill = ['我佛慈悲', '一笑倾城'];

  /** What other versions of the client store; it goes back with the rest. */
  readonly #foreign = new Map<string, unknown>();

  getValue(name: string): unknown {
    return this.isOwn(name) ? this[name] : this.#foreign.get(name);
  }

  setValue(name: string, value: unknown): void {
    if (!this.isOwn(name)) this.#foreign.set(name, value);
    // A plain value in place of a list or record would break its readers.
    else if (!isObject(this[name]) || isObject(value)) Object.assign(this, { [name]: value });
  }

  /** Takes over a stored record. */
  parse(stored: object): void {
    for (const [key, value] of Object.entries(stored)) {
      const name = key.slice(1);
      this.setValue(key.startsWith('_') && UNDERSCORED.has(name) ? name : key, value);
    }
  }

  toJSON(): object {
    const own = Object.entries(this).map(([name, value]) => [
      UNDERSCORED.has(name) ? `_${name}` : name,
      value,
    ]);
    return Object.fromEntries([...own, ...this.#foreign]);
  }

  private isOwn(name: string): name is keyof this & string {
    return Object.hasOwn(this, name);
  }
}
