import type { RecycleSettings } from '../combat/settings/RecycleSettings';
import { ConfigData } from '../core/ConfigData';
import type { CopyType } from '../core/enums';
import { GameGlobal } from '../core/GameGlobal';
import { GConst } from '../core/GConst';
import { notices } from '../core/notices';
import type { DisplayNode } from '../engine';
import type { UI_ItemBigSkin } from '../gen/Common1';
import type { SItem } from '../item/SItem';
import type { FriendVo } from '../role/records/FriendVo';

/** Scenes of this kind are flag fights. */
const FLAG_FIGHT = 17;

/** Settings of features that are not there yet: saving must not lose them. */
const kept: { other: object; recycling: RecycleSettings } = {
  other: {},
  recycling: { isAuto: false, isPremium: false, isSet: false },
};

/** A page of equipment: the slots that one turn of the player fills. */
export interface EquipPageRow {
  /** The turn that the page asks for; 99 shows all equipment. */
  index: number;
  /** The soul that its pieces melt into. */
  subType: number;
  tabName: string;
  /** From which turn the page is listed. */
  showTurn: number;
  inventorytypeS: number;
  inventorytypeE: number;
  /** How many pieces may be worn; 0 for any number. */
  wearMax: number;
  advanceE: number;
}

/**
 * What the map and the fights on it ask of features that are not there yet, by the names those features give
 * it. The answers here are those of a client without them; a feature puts its own in their place.
 */
export const neighbours = {
  /** Tasks, guides and talks with townspeople. */
  task: {
    /** To whom the boss of the main task belongs. */
    OwnerName: '',
    /** Whose dialogue is open; −1 for nobody. */
    theNpcId: -1,
    /** Cells from which one can talk to somebody whose table doesn't say. */
    theNpcDis: 2,
    /** Who the current task leads to. */
    currTagNpdId: 0,
    /** Leads to a place that can't be walked to. */
    feiLinkTxt: '',
    bossName: '',
    isWorldBossMap: () => false,
    clickNpc: (_id: number, _param?: unknown[]): void => {},
    /** Whom the player clicked last; 0 for nobody. */
    clickNPCId: 0,
    /** State of the current main task. */
    taskState: 0,
    /** Arms or cancels the task's own run. */
    autoDoMainTask: (_on: boolean): void => {},
    doCurrTransTask: () => false,
    awakeAutoTask: (): void => {},
    /** The notice of new items is up; the guide's steps wait for it. */
    isNewsAlert: false,
    /** Goes on with the guide's step that waited. */
    resumeGuide: (): void => {},
    /** A function that opened has been announced. */
    updateAlertVO: (_function: number): void => {},
    /** Leads to the target of a task: scene, cell, kind, and whom or what to meet there. */
    send2411: (_fields: readonly string[]): void => {},
    isPickCardItem: (_itemId: number) => false,
    /** Whether the guide that offers a look at a later item is due. */
    isPreviewGuide: () => false,
    /** Shows that guide; false when it isn't due. */
    showPreviewGuide: () => false,
    isGetPreView: false,
    /** Offers a look at a later item. */
    showPreview: (): void => {},
    showGuideId: (_guide: 'baghuanshen' | 'huanshen'): void => {},
    /** Goes on with a step of the guide that waits for this window. */
    openWinNextGuild: (_window: number): void => {},
    /** An item was picked up from the ground. */
    checkPickItem: (_itemId: number): void => {},
    /** Tells the server that the player looked into a panel. */
    sendOpenPanel: (_panel: number, _value: number): void => {},
    /** Points an arrow at something; the function that comes back takes it away. */
    showArrow:
      (_target: DisplayNode, _direction: number): (() => void) =>
      () => {},
    /** Walks to somebody in the main city, from wherever the player is. */
    gotoNpc: (_npc: number): void => {},
    /** The guide through the summon slots is at its first half. */
    isSummonGuide: () => false,
    /** The recycling window opened, which a task may wait for. */
    tellRecycling: (): void => {},
  },
  guide: {
    /** Hangs a guide's bubble on something, unless the player has seen it; takes it away again. */
    showAt: (_target: DisplayNode, _kind: number): void => {},
    hideGuide: (_kind: number): void => {},
    /** A step holds the player until it is done. */
    isForceGuide: () => false,
    clearAll: (): void => {},
    showGuide: (_step: number): void => {},
    changeConPos: (_kind: number): void => {},
  },
  /** Dungeons and bosses. */
  dungeon: {
    isInCopy: () => false,
    isInSpecifyCopy: (_type: CopyType) => false,
    OnWorldBossMap: false,
    isWorldBossMap: (_scene: number) => false,
    /** Whether the stage's exit shows. */
    isshowPort: true,
    /** The countdown before a stage holds the player. */
    isLock: () => false,
    canTransMap: (_scene: number, _tip: boolean) => true,
    /** A boss that the player is on its way to. */
    hasTargetBoss: () => false,
    /** A map of boss fights to which the player hasn't come for one boss. */
    isCanHook: () => false,
    /** The list of bosses was opened from a townsman. */
    clickTab: false,
    /** The map of boss fights that it leads to, those that belong to a townsperson, and his pop-up. */
    targetMap: 0,
    getMapList: (_npc: number): readonly number[] => [],
    showBossNpc: (_npc: number): void => {},
    /** The world boss that a main task is about. */
    getWorldBossData: (_task: number): { mapId: number } | undefined => undefined,
    /** Summons a boss of the demon hunts. */
    reqCMD3686: (): void => {},
    /** Reward for a first killing: −1 not earned, 0 to be taken, 1 taken; and who of its bosses has fallen. */
    getAwardBossRewardState: (_reward: number) => -1,
    isBossKilled: (_reward: number, _entry: number) => false,
    hasFirstDrop: () => true,
    /** The reward of a first drop is on the screen. */
    isFirstExplodeAlertShowing: () => false,
    reqFirstDrop: (): void => {},
    /** The own team has come past the first floor of its tower. */
    hasTowerTeamWon: () => false,
    isWuShuang: false,
    isExit: false,
    towerFloor: 0,
    isTreasureTimed: () => false,
    setTowerMap: (_isOnMap: boolean): void => {},
    /** Asks where the branded bosses are, and when the dead ones of an entry return. */
    reqCMD2128: (): void => {},
    reqCMD2131: (_entry: number): void => {},
    getBrandedBosses: (_scene: number): readonly BrandedBoss[] => [],
    getBossKills: (_entry: number): readonly BossKill[] => [],
    getBossDataByBossID: (entry: number) =>
      Object.values(ConfigData.ins.Boss).find(({ breatureRelation }) => breatureRelation.includes(entry)),
    /** The world boss that has this map. */
    getWorldBossInfo: (_map: number): { index: number } | undefined => undefined,
    /** Asks which members of the guild want help; goes to help one with a boss. */
    reqCMD2707: (): void => {},
    reqCMD2704: (_player: number, _boss: number): void => {},
    /** Asks the guild for help at a cell; who came to help can't ask himself. */
    isCanHelp: () => true,
    reqCMD2705: (_x: number, _y: number): void => {},
    /** The boss whose kill was last said to belong to somebody, and to whom. */
    worldBossBelongID: 0,
    worldBossBelongName: '',
    /** Revivals left on the tower that is played in teams. */
    reliveTime: 0,
    /** The player has asked to leave that tower. */
    isClose: false,
    /** How the fight with the own boss ended: 0 when it was won. */
    perBossResult: undefined as number | undefined,
    reqCMD2282: (): void => {},
  },
  /** Activities and cross-server events. */
  activity: {
    /** The server's age in days. */
    serviceDay: () => 1,
    /** The own server plays together with others. */
    hasKuaFu: () => false,
    /** What escorts and the timed realm cost. */
    isYaBiaoCostItem: (_itemId: number) => false,
    isMultiTreasureItem: (_itemId: number) => false,
    isFlagFightMode: () => ConfigData.ins.WorldMapInfo[GConst.curSceneId]?.subType === FLAG_FIGHT,
    isPKLootMap: () =>
      GConst.curSceneId === GConst.SCENE_LOOT_MAP || GConst.curSceneId === GConst.SCENE_TIANDI_MAP,
    /** The loot map: its boxes, how many of each kind there are, and the nearest of a kind. */
    getBoxes: (): readonly LootBox[] => [],
    lootMapAry: [] as readonly { type: number; name: string; num: number }[],
    getNearbyByType: (_kind: number, _cell: { x: number; y: number }): LootBox | undefined => undefined,
    repLootData: (): void => {},
    /** Counts the unfinished tasks of the loot map anew. */
    upActTaskListData: (): void => {},
    /** The treasury: the layer where the player is, coming in, going out and further down. */
    treasuryLayer: 0,
    sendC2750: (): void => {},
    sendC2751: (): void => {},
    sendC2752: (): void => {},
    /** Dug boxes that will come back. */
    getRefreshBoxes: (): { id: number; time: number; x: number; y: number }[] => [],
    /** On a treasury map whose layer isn't passed nobody else is there. */
    isTreasuryClosed: () => false,
    isYaBiaoChanging: () => false,
    isYaBiaoing: () => false,
    yaBiaoNpcId: 0,
    /** The player walks beside its cart. */
    followsCart: () => false,
    showBiaoCheReward: (): void => {},
    isGuildWarPreShowTime: () => false,
    isGuildWarForbiddenPort: (_port: number) => false,
    getHasTimes: (_kind: number) => 0,
    reqCollectTime: (_id: number): void => {},
    reqYaoShenData: (): void => {},
    setAchieveTime: (_seconds: number): void => {},
    getSerInfoByCamp: (_camp: number): { serverId: number } | null => null,
    /** Servers of the own cross-server group by their id. */
    getSerInfo: (_server: number): { colorindex: number } | null => null,
    crossServerId: 0,
    isInMultiTreasureMap: () => false,
    /** Asks whether the player really wants to leave that map. */
    showExitConfirmAlert: (_owner: object, _onSure: () => void): void => {},
  },
  /** Teams, guilds and friends. */
  social: {
    /** A player whose words the own player doesn't want to hear. */
    hasBlack: (_player: number) => false,
    /** The private chat with a player, and keeping one. */
    chatInfo: (_player: number): FriendVo | undefined => undefined,
    addChat: (_chat: FriendVo): void => {},
    /** Offers to join a team that somebody praised. */
    askToJoin: (_offer: { leader: number; name: string; type: number; team: number }): void => {},
    reqFriendAdd: (_name: string, _id: number): void => {},
    reqEnemyAdd: (_name: string): void => {},
    reqFriendAddBlackName: (_name: string, _id: number): void => {},
    reqFriendDelete: (_id: number): void => {},
    reqEnemyDelete: (_id: number): void => {},
    reqFriendDeleteBlackName: (_id: number): void => {},
    /** Reports a player. */
    sendLaren: (_id: number): void => {},
    sendTeamJoinReq: (_team: number): void => {},
    sendTeamInviteReq: (_id: number): void => {},
    sendTeamChangeCaptain: (_id: number): void => {},
    sendTeamKickedOut: (_id: number): void => {},
    sendTeamCaptainCall: (_value: number): void => {},
    sendTeamLeave: (): void => {},
    /** Asks for the lead of the team. */
    sendC1859: (): void => {},
    /** Asks where the members of the team are. */
    reqCMD2127: (): void => {},
    /** Letters or private lines wait to be read. */
    hasNews: () => false,
    /** Tells of somebody who has added the own player as a friend. */
    openAddPlayTip: (): void => {},
    /** Asks how many letters there are. */
    reqMailCount: (): void => {},
    /** The own team as the team list has it; 0 for none. */
    myTeamId: () => 0,
    /** The own team, with what it was made for. */
    myTeam: () => ({ teamId: 0, type: 0 }),
    /** Enters the demon hunt with the whole team. */
    sendTeamEnterCopy: (): void => {},
    /** The guild: gives a member a post, turns members out, answers applications (0 accepts), takes a new name. */
    send2216: (_member: number, _post: number): void => {},
    send2207: (_members: number[]): void => {},
    send1874: (_id: number, _answer: number): void => {},
    send1910: (_name: string): void => {},
    /** Whether the player may rename the guild; says so when not. */
    isCanUseGuildCard: () => {
      notices.tip(GameGlobal.ins.getLang('guild_chanage_err1'));
      return false;
    },
    sendTeamList: (): void => {},
    isGatherScene: (_scene: number) => false,
    getTeamCfg: (): unknown => null,
    isTeamMember: (_player: number) => false,
    isTeamLeader: (_player: number) => false,
  },
  /** Pets and companions. */
  companion: {
    hasPet: (_pet: number) => false,
    /** The next pet that comes is shown to the player. */
    isActivationPet: false,
    reqHeroInfo: (): void => {},
    /** Mount equipment is better than what is worn in its place. */
    toMountEquip: (_item: SItem) => false,
    /** Lines about the random attributes of a mount or its equipment. */
    getMountTip: (_entries: readonly unknown[]) => '',
    getMountBasePinFen: (_itemId: number) => 0,
    /** How fast a mount is, in hundredths of a percent. */
    getMountCfg: (_itemId: number): { moveSpeedPeace: number; moveSpeedFight: number } | undefined =>
      undefined,
    /** Tells about the companion that a talisman calls. */
    alertHuanTips: (_companion: number): void => {},
    getPetName: (cloth: number) =>
      Object.values(ConfigData.ins.PetCreate).find(({ mod }) => mod === cloth)?.name ?? '宝宝',
    getHeroSkillList: (): number[] => [],
    /** Slots of the bar for the skills of companions that stand beside the player. */
    openSkillSlots: (): number[] => [],
    /** Look of the companion that a skill belongs to; −1 for none. */
    getHeroModeBySkillId: (id: number) =>
      Object.values(ConfigData.ins.HeroStar).find(({ skill }) => skill === id)?.heroModel ?? -1,
    /** What the companions add to a blow. */
    hurtValue: () => 0,
    /** A pet is out, which picks things up. */
    hasPetNow: () => false,
    /** Who stands in a place of the formation; 0 for nobody. */
    getZhengId: (_place: number) => 0,
    /** The first companion that the player has. */
    getFirstHero: (): { id: number; skill: number } | undefined => undefined,
    /** Skills that the companions bring, the best first. */
    ownedSkills: (): readonly number[] => [],
    isPlaceOpen: (_place: number) => false,
    /** Lets two places of the formation change their companions. */
    onChanageHeroZhen: (_one: number, _other: number): void => {},
    /** Puts a companion into a place of the formation. */
    onReqShangZheng: (_place: number, _hero: number): void => {},
    /** Where it stands; 0 for nowhere. */
    getZhenIdByHeroId: (_hero: number) => 0,
    /** The companion that stands in a place. */
    getZhengInfo: (_place: number): { id: number; skillId: number } | undefined => undefined,
    /** Whose skill it is; 0 for nobody's. */
    getHeroIdBySkill: (_skill: number) => 0,
    /** Quick keys of the skills of those that stand in the three places. */
    heroSkillPos: [13, 14, 15],
    /** The first time that a companion stands beside the player. */
    firtHeroPos: false,
    /** Whose entrance is still to be shown. */
    zhenEffHeroId: 0,
    /** Something can be done about their level or formation, and about their stars. */
    hasLevelRed: () => false,
    hasStarRed: () => false,
  },
  /** Clothes, weapon looks and titles that the role owns. */
  fashion: {
    hasFashion: (_id: number) => false,
    upFashion: (_id: number, _type: number, _isWorn: boolean, _time: number): void => {},
    removeFashion: (_id: number, _type: number): void => {},
    /** A slot of the pack changed: something may now be worn. */
    checkRed: (_itemId: number, _before: number): void => {},
  },
  /** Things that are worn, forged and merged. */
  forge: {
    /** An artifact that the player has, all of them, and the levels of the four symbols. */
    getArtifact: (_id: number): { stage: number; level: number } | undefined => undefined,
    getArtifacts: (): readonly { stage: number; level: number }[] => [],
    getSymbolLevel: (_symbol: number) => 0,
    /** Pages of equipment that can melt into a soul: those still worn, the souls, and how many are lit. */
    equipTabAry: (): EquipPageRow[] => [],
    rongList: (): { subtype: number }[] => [],
    isActAllRong: () => false,
    isRongByIdx: (_subtype: number) => false,
    rongEuipNum: () => 0,
    /** The soul that can be lit now; 0 for none. */
    hasRongRed: () => 0,
    isCanWearEquip: (_itemId: number) => true,
    /** Something of the branded set can be made. */
    hasYaoShuangRed: () => false,
    /** The next branded piece to be made, and the request for it. */
    composeYaoShuang: (_itemId: number): void => {},
    /** What was melted into a piece. */
    getMeargeData: (_text: string): FusedData | null => null,
    /** Takes it out again. */
    reqCMD3674: (_id: number): void => {},
    /** The figures of a worn soul card. */
    getSoulLook: (card: number) =>
      Object.values(ConfigData.ins.SoulLevel).find(({ soul, soulLevel }) => soul === card && soulLevel === 1),
    /** Crystals that souls are made of, and the window for them. */
    isHecheng: (_itemId: number) => false,
    openSoulWin: (_itemId: number): void => {},
    reqCMD3666: (): void => {},
    /** Effects of a branded shield: restored, standing, broken. */
    getTaoByLv: (shield: number): { eff: number[] } | undefined => ConfigData.ins.Rimeglowsuit[shield],
    updateCd: (): void => {},
    /** The lowest stage of the own branded set, and the shields that it breaks. */
    getMinTaoLv: () => 0,
    getMonsterMinLV: (_stage: number) => 0,
    /** A stand-in of the job-merge task. */
    isMergeDummy: (_entry: number) => false,
    /** The task of merged jobs has begun; its last question. */
    startMergeDummy: (): void => {},
    showMergeTask: (): void => {},
    /** The branded set: a piece beats the worn one, the player's level in it, its list of worn equipment came. */
    toYaoShuangEquip: (_item: SItem) => false,
    getYaoshuangSuitMax: (): void => {},
    hasYaoShuangData: false,
    /** What tips tell of it: the title, each piece, the effects of six and of four. */
    getRimeTile: (_advance: number) => '',
    getYaoShuangTitlStr: (_item: SItem): string[] => [],
    getTaoZAttStr: (_item: SItem) => '',
    getYaoShuang4AttStr: (_item: SItem) => '',
    /** The special set: milliseconds before a piece can be worn, the longest such time, and its holy stages. */
    getCdById: (_slot: number) => 0,
    getMaxCdTime: () => 0,
    isPlayingCd: false,
    isHoloy: (_advance: number) => false,
    getHoloyAdv: (advance: number) => advance,
    /** The stage of an own piece of god equipment. */
    godStage: (_itemId: number): number | undefined => undefined,
    getConfigByEquipId: (itemId: number): GodEquipLevelRow[] =>
      Object.values(ConfigData.ins.GodEquipLevel).filter(({ equipment }) => equipment === itemId),
    /** Strengthening: whether a slot has that level, and what it adds. */
    getEnchatDataByIdAndLv: (_slot: number, _level: number): object | undefined => undefined,
    getStrenTipStr: (_slot: number, _level: number, _container: number, _job: number) => '',
    /** What quenching added to a slot of the player. */
    getQuechCfg: (_slot: number, _level: number): object | undefined => undefined,
    /** Rows of the extra attributes of a piece. */
    getAllAttrString: (_entries: readonly unknown[], _key: string, _value: string): string[][] => [],
    getMingyunTipsById: (_itemId: number) => '',
    getMergeTip: (_entries: readonly unknown[]) => '',
    /** Kinds of the jewels in a worn piece, of the own player or another. */
    getJewels: (_slot: number, _player: number): number[] => [],
    /** The piece whose powers are being handed on. */
    longEquipId: 0,
    addNewAddJewel: (_jewel: SItem): void => {},
    onAutoDecompose: (_items: readonly SItem[]): void => {},
    /** God equipment as [piece, star, stage, flag], and jewels by their hole. */
    setGodEquipData: (_pieces: ReadonlyMap<number, readonly number[]>): void => {},
    setJewelSlotInfo: (_holes: ReadonlyMap<number, { slot: number; jewel: number }>): void => {},
    /** Something can be enchanted, melted into a piece, or cast anew; and anything at all in the furnace. */
    isHasFMRedTip: () => false,
    hasMergeRed: () => false,
    getRecastRed: () => false,
    hasFurnaceRed: () => false,
  },
  bag: {
    /** Shows an item in a big cell. */
    fillCell: (_cell: UI_ItemBigSkin, _itemId: number): void => {},
    /** What the player can show in the chat, and how it travels there. */
    shownItems: (): { configId: number; name: string }[] => [],
    itemMarker: (_configId: number) => '',
    /** Uses one item of that kind; false when there is none or it is refused. */
    useItem: (_itemId: number) => false,
    hasItem: (_itemId: number) => false,
    checkAutoBuyItem: (_itemId: number): void => {},
    hasFreeCell: () => true,
    getItemCount: (_itemId: number) => 0,
    /** The stacks of one kind of item. */
    getItemListByCfgId: (_itemId: number): { id: number; num: number }[] => [],
    reqItemEquipProp: (_item: { id: number; configId: number }): void => {},
    /** Uses so many of a stack. */
    reqUseItem: (_id: number, _count: number): void => {},
    /** Ranks from which the recycler and the storekeeper serve anywhere. */
    tq1Vip: 0,
    quickStorageVip: 0,
    /** Milliseconds before another item of the kind can be used. */
    getItemCd: (_itemId: number): number => GConst.CD_ITEM_CONST,
    /** What other features keep among the stored settings: as it came, until they own it. */
    getOtherLocal: (): object => kept.other,
    initLocalStorage: (other: object): void => {
      kept.other = other;
    },
    getLogcal: (): RecycleSettings => ({ ...kept.recycling, isSet: true }),
    initLocal: (recycling: RecycleSettings): void => {
      kept.recycling = recycling;
    },
  },
  trade: {
    /** Players may sell it to each other. */
    onGoodCanSell: (itemId: number) => itemId in ConfigData.ins.Market,
    getShopByItemID: (itemId: number): ShopItemRow | undefined =>
      Object.values(ConfigData.ins.ShopItem).find(({ entry }) => entry === itemId),
    onsendBuyItem: (_row: number, _count: number): void => {},
  },
  welfare: {
    /** Cards of privilege: 1 for a month, 2 for good. */
    hasPrivilegeCard: (_card: number) => false,
    /** A privilege has things recycled by themselves. */
    checkAutoRecover: () => false,
    /** A gift for supporters waits until the player has recharged enough. */
    isNoSupportGiftRecharge: () => false,
    firstRechargeDone: () => false,
    /** Where the publisher sells ingots. */
    openRecharge: (): void => {},
    /** The privilege of having things picked up by themselves. */
    checkAutoPick: () => false,
    /** Looks of the worn soul cards' numbers; 13 is the plain one. */
    getZhanHunIdx: () => 13,
    /** A worn card makes the numbers of the own beasts show. */
    isShengShouCard: () => false,
  },
  /** What explains things to the player. */
  tips: {
    /** Presents a pet that the player has just gained or raised. */
    presentPet: (_look: number): void => {},
    /** Celebrates that companions add more to a blow. */
    showHuanshenHarmTips: (_gain: number): void => {},
    /** Explains an item and where it can be had. */
    showObtainAlert: (_itemId: number): void => {},
    /** Shows that a skill has awakened. */
    alertSkillAlert: (_skill: number, _awakened: number): void => {},
    /** A level of −1 is the own player's; `forCompanions` offers to put the skill into their slots. */
    showSkillTip: (_skill: number, _level = -1, _place = 'center', _forCompanions = false): void => {},
    /** Another map begins: whatever explains a thing closes. */
    hideAllTip: (): void => {},
    /** Hides the tips of skills and companions. */
    hideOthers: (): void => {},
    /** A piece beats what is worn in its place. */
    isBetterForEquip: (_item: SItem) => false,
    showPopItemTip: (_itemId: number, _strength = 0): void => {},
    /** An item that a line of the chat links to: the kind of link, and what it tells. */
    showLinkedItem: (_type: string, _fields: readonly string[]): void => {},
    /** What can be done with somebody whose name was clicked in the chat. */
    showPlayerMenu: (_player: number, _name: string): void => {},
  },
  /** The main window. */
  hud: {
    /** Experience flies from a point of the stage into its bar. */
    showExpEffect1: (_from: { x: number; y: number }): void => {},
    /** The experience bar flares up. */
    upLiZhiEffHander: (): void => {},
    /** Shows the worn pieces around a slot that was just filled. */
    showEquipAlert: (_slot: number): void => {},
  },
  /** The native shell around the page. */
  platform: {
    /** Asks for the strength of the network, from 0 to 100. */
    getWifiSSI: (heard: (strength: number) => void): void => heard(0),
  },
  report: {
    entered: (): void => {},
  },
};

/** What was melted into a piece: its kind, and by their columns the attributes that it adds. */
export interface FusedData {
  entry: number;
  /** The player wants its power to be seen. */
  show?: boolean;
  [column: string]: number | boolean | undefined;
}

/** A level of a piece of god equipment, with the attributes that it adds. */
export interface GodEquipLevelRow {
  equipment: number;
  order: number;
  star: number;
}

/** A boss that wears a brand, where it lives. */
export interface BrandedBoss {
  /** Its own number, and that of its kind. */
  id: number;
  entryId: number;
  px: number;
  py: number;
  /** Server seconds; 0 while it lives. */
  revivalTime: number;
  owner: string;
}

/** A boss's last death on a map, and when it lives again. */
export interface BossKill {
  map: number;
  time: number;
  birth: number;
  killer: string;
}

export interface LootBox {
  uid: number;
  entry: number;
  x: number;
  y: number;
}

export interface BossRow {
  type: number;
  name: string;
  listName: string;
  /** Where the window of boss fights shows it. */
  tab: number;
  subTab: number;
  /** Look of its figure. */
  mod: number;
  /** Kinds of monsters that are this boss. */
  breatureRelation: readonly number[];
}

export interface ShopItemRow {
  id: number;
  entry: number;
  shopType: number;
  /** 1 gold, 2 ingots. */
  costType: number;
  cost: number;
}

declare module '../core/ConfigData' {
  interface ConfigTables {
    GodEquipLevel: import('../core/ConfigData').Table<GodEquipLevelRow>;
    ShopItem: import('../core/ConfigData').Table<ShopItemRow>;
    Boss: import('../core/ConfigData').Table<BossRow>;
    /** What teams are made for. */
    TeamCfg: import('../core/ConfigData').Table<{ type: number; name: string }>;
    EquipPage: import('../core/ConfigData').Table<EquipPageRow>;
    Market: import('../core/ConfigData').Table<unknown>;
    PetCreate: import('../core/ConfigData').Table<import('../companion/pets/PetModel').PetRow>;
    Rimeglowsuit: import('../core/ConfigData').Table<{ eff: number[] }>;
  }
}
