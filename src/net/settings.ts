/**
 * Values that must be the same on the client and on the server. These are the values of the practice server; an
 * operator replaces them by those of his own server.
 */
export const settings = {
  /** 12 ASCII characters. The first 6 are the key that scrambles the head of each frame. */
  orgKey: 'r7kq2mzp0xvb',
  /** 16 lower-case letters. They are part of the signature of command 2040, but are never sent. */
  signSalt: 'qvhzkwmbtrxlcypn',
  /** 32 digits: the password that all accounts share. */
  lgPsw: '31415926535897932384626433832795',
  /**
   * The servers that players can choose if the server list can't be loaded. The address has the form "host,port,server
   * id". An empty host stands for the host of the page.
   */
  serverList: [] as [name: string, address: string][],
  /** The first of the eight commands of the sky tower; 0 if the server doesn't have the tower. */
  towerCommands: 3900,
  /** The server's time zone: hours ahead of UTC. */
  zone: 8,
  /** The address to which purchases are sent, and a tag that marks them. */
  payments: { developerUrl: '/index/paykelvo/index', tag: 'practice' },
  /** Where the native app sends its reports, and the secret part of their signature. '' sends no reports. */
  reports: { address: '', salt: 'k3v9t2m8q5w7z1x4c6b0n' },
  /** Addresses of the publishers' web pages. A button whose address is '' does nothing. */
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
  /** The code of the game in the login data. */
  game: 'game',
};
