/**
 * What the client and its server must agree on. An operator sets the values of the server that the client
 * plays on; those here are the practice realm's.
 */
export const settings = {
  /** 12 ASCII characters; the first 6 scramble the head of each frame. */
  orgKey: 'r7kq2mzp0xvb',
  /** 16 lower-case letters that sign the texts of command 2040. */
  signSalt: 'qvhzkwmbtrxlcypn',
  /** Password of every account, 32 digits. */
  lgPsw: '31415926535897932384626433832795',
  /** Offered when the server list can't be had: name and "host,port,server id"; without a host, the site's own. */
  serverList: [] as [name: string, address: string][],
  /** First of the eight commands with which the server speaks of the sky tower; 0 when it has none. */
  towerCommands: 3900,
  /** Hours that the server's calendar is ahead of UTC: days begin and activities open by it. */
  zone: 8,
  /** The operator's address that purchases are settled with, and the tag that marks them. */
  payments: { developerUrl: '/index/paykelvo/index', tag: 'practice' },
  /** Where shells report to, and what signs the reports; without an address nothing is reported. */
  reports: { address: '', salt: 'k3v9t2m8q5w7z1x4c6b0n' },
  /** The publishers' sites, of which an operator has one or two; what is empty opens nothing. */
  sites: {
    ruvoPay: '',
    ruvoUser: '',
    ruvoHall: '',
    ruvoSardo: '',
    ruvoMember: '',
    kelvoPay: '',
    kelvoUser: '',
    kelvoShortcut: '',
    pelvuPay: '',
    pelvuGame: '',
    pelvuClient: '',
    pelvuMember: '',
    pelvuRights: '',
  },
  /** Game code of the login text. */
  game: 'game',
};
