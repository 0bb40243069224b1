import { SkillGroupEnum } from '../../core/enums';

/** Settings that are stored with an underscore before their names. */
const UNDERSCORED: ReadonlySet<string> = new Set([
  'soundBgOpen',
  'soundBgVolume',
  'soundEffOpen',
  'soundEffVolume',
  'showflagFightOtherTeam',
  'showSkillEff',
  'showFireWall',
  'showCallMonster',
  'showOhterHarm',
  'showTitle',
  'showOtherDragon',
  'showOtherPet',
  'showMonsterName',
  'showAllPlayer',
  'showMyFaction',
  'showLastBlood',
  'onlyPetPick',
  'shiftNo',
  'continueAttack',
  'barbarousLock',
  'easyBtn',
  'emptyBtn',
  'normalBtn',
  'customBtn',
]);

const isObject = (value: unknown) => typeof value === 'object' && value !== null;

/**
 * The player's settings: sound, automatic fights, and what is shown on the map. They are stored as JSON, in the order
 * of these fields.
 */
export class SettingVO {
  /** Whether music is played. */
  soundBgOpen = true;
  /** Volume of the music in percent. */
  soundBgVolume = 60;
  /** Whether sounds are played. */
  soundEffOpen = true;
  /** Volume of the sounds in percent. */
  soundEffVolume = 50;

  /** Whether automatic fights stay near the place where they began. */
  areaOnHook = false;
  /** Whether automatic fights use the whole map. */
  mapOnhook = true;
  /** Whether automatic fights start by themselves on maps that allow it. */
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
  /** Whether the player leaves drops to his pet, and doesn't walk to them himself. */
  onlyPetPick = true;
  shiftNo = true;
  /** Whether the player keeps attacking the target that he has locked. */
  continueAttack = true;
  barbarousLock = false;

  /** Which preset for effects is chosen: few effects, none, the normal ones, or the player's own choice. */
  easyBtn = false;
  emptyBtn = false;
  normalBtn = true;
  customBtn = false;

  /** Whether the player is healed automatically when his health is low. */
  hpAuto = true;
  hpValue = 50;
  cmbHPValue = 0;
  /** Milliseconds from the moment when the player's health is low until he is healed. */
  hpTime = 2000;
  mpAuto = true;
  mpValue = 40;
  mpCmbValue = 0;
  mpTime = 2000;
  /** Whether a scroll takes the player home when his health falls below `hpAutoBackValue` percent. */
  hpAutoBack = true;
  hpAutoBackValue = 10;
  /** Whether a scroll takes the player to a random place when his health falls below `hpAutoTransValue` percent. */
  hpAutoTrans = true;
  hpAutoBuy = true;
  hpCmbAutoBuyValue = 0;
  hpAutoTransValue = 50;
  /** Whether scrolls are bought automatically when there are none left. */
  autoBuyGoHome = true;
  /** How many scrolls are bought at a time. */
  autoBuyGoHomeValue = 50;
  /** Whether a companion heals the player when his health falls below `autoHealSkillValue` percent. */
  autoHealSkill = true;
  autoHealSkillValue = 50;
  autoHealSkillIndex = 0;
  /** Group of the skill with which the companion heals. */
  autoHealSkillId: number = SkillGroupEnum.HeroMyBuddyMercy;

  autoUseMoneyProp = true;
  /**
   * For each group of skills: 1 if automatic fights use it, 0 if not. They also use groups that aren't in the record.
   */
  autoSKills: Record<number, 0 | 1> = {};
  FireFlameHint = true;
  ChaseSunHint = true;
  /** Names of the skills with which companions can heal. */
  healSkill = ['我佛慈悲', '一笑倾城'];

  /** Stored values that this version of the client doesn't know. They are saved again with the rest. */
  readonly #foreign = new Map<string, unknown>();

  getValue(name: string): unknown {
    return this.isOwn(name) ? this[name] : this.#foreign.get(name);
  }

  setValue(name: string, value: unknown): void {
    if (!this.isOwn(name)) this.#foreign.set(name, value);
    // If the stored value is a number or text, a list or record keeps its default. Otherwise code that reads it would
    // fail.
    else if (!isObject(this[name]) || isObject(value)) Object.assign(this, { [name]: value });
  }

  /** Reads stored settings. */
  parse(stored: object): void {
    for (const [key, value] of Object.entries(stored)) {
      const name = key.slice(1);
      this.setValue(key.startsWith('_') && UNDERSCORED.has(name) ? name : key, value);
    }
  }

  /** The settings as they are stored. */
  toJSON(): object {
    const entries = Object.entries(this).map(([name, value]) => {
      const storedName = UNDERSCORED.has(name) ? `_${name}` : name;
      return [storedName, value];
    });
    return Object.fromEntries([...entries, ...this.#foreign]);
  }

  /** Whether this version of the client knows a setting. */
  private isOwn(name: string): name is keyof this & string {
    return Object.hasOwn(this, name);
  }
}
