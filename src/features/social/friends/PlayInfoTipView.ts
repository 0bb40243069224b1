import { ZelLang } from '../../../core/texts/ZelLang';
import { Popup } from '../../../core/windows/Popup';
import { UI_PlayInfoTip } from '../../../gen/Email';
import { RoleModel } from '../../../model/role/RoleModel';
import { TeamModel } from '../../../model/team/TeamModel';
import { TeamService } from '../../../model/team/TeamService';
import { type ItemClick, Packages } from '../../../toolkit';
import { showHead } from '../../../ui/exhibits/playerHead';
import { lookAt, talkTo } from '../menus/deeds';
import { FriendModel } from './FriendModel';
import { FriendService } from './FriendService';
import { FriendTab } from './FriendTab';
import type { FriendVo } from './FriendVo';
import { guildText } from './faces';

/** Who opens the tip beside the pages of the friends panel, which go by their numbers. */
export enum TipsBtnItem {
  /** A member of the own team. */
  TYPE5 = 5,
}

interface Deed {
  label: string;
  run: (player: FriendVo) => void;
}

const ROW_HEIGHT = 64;
const BELOW = 6;

/** How a player is taken off each list. */
const REMOVALS: Record<number, (id: number) => void> = {
  [FriendTab.chats]: (id) => FriendModel.ins().removeChat(id),
  [FriendTab.friends]: (id) => FriendService.ins().reqFriendDelete(id),
  [FriendTab.blacklist]: (id) => FriendService.ins().reqFriendDeleteBlackName(id),
};

const chat: Deed = { label: '私  聊', run: talkTo };
const check = (): Deed => ({ label: ZelLang.getLang('player_menu_3'), run: lookAt });
const befriend = (): Deed => ({
  label: ZelLang.getLang('player_menu_4'),
  run: ({ name, id }) => FriendService.ins().reqFriendAdd(name, id),
});
const block = (): Deed => ({
  label: ZelLang.getLang('player_menu_5'),
  run: ({ name, id }) => FriendService.ins().reqFriendAddBlackName(name, id),
});
const askToLead: Deed = { label: '申请带队', run: () => TeamService.ins().askForLead() };
const askToLeave: Deed = { label: '请离队伍', run: ({ id }) => TeamService.ins().sendTeamKickedOut(id) };

/** What can be done with a player, where he was found. */
export function deedsFor(player: FriendVo, kind: number): Deed[] {
  const model = FriendModel.ins();
  const mayBefriend = !model.hasFriend(player.id);
  if (kind === TipsBtnItem.TYPE5) {
    const deeds = [check(), chat, ...(mayBefriend ? [befriend()] : [])];
    const { teamId, leader } = TeamModel.ins();
    if (teamId > 0 && leader === player.id) return [...deeds, askToLead];
    return teamId > 0 && leader === RoleModel.ins().info.id ? [...deeds, askToLeave] : deeds;
  }
  const remove: Deed = { label: '移出列表', run: ({ id }) => REMOVALS[kind](id) };
  const first: Record<number, Deed[]> = {
    [FriendTab.friends]: [check(), chat, remove],
    [FriendTab.blacklist]: [check(), remove],
    [FriendTab.foes]: [check(), chat],
    [FriendTab.chats]: [check(), remove],
  };
  return [
    ...first[kind],
    ...(kind !== FriendTab.blacklist && mayBefriend ? [befriend()] : []),
    ...(model.hasBlack(player.id) ? [] : [block()]),
  ];
}

/** Tells who a listed player is, and what can be done with him. */
export class PlayInfoTipView extends Popup<UI_PlayInfoTip, readonly [player: FriendVo, kind: number]> {
  private deeds: Deed[] = [];

  constructor() {
    super(UI_PlayInfoTip);
    Packages.bind(UI_PlayInfoTip.URL, UI_PlayInfoTip);
  }

  override InitUI(): void {
    const { m_btnlist } = this.view;
    m_btnlist.itemRenderer = (i, button) => {
      button.text = this.deeds[i].label;
    };
    m_btnlist.listen<ItemClick>('clickItem', this, ({ index }) => {
      const [player] = this.data;
      const deed = this.deeds[index];
      this.hideImmediately();
      deed.run(player);
    });
  }

  protected override fill(): void {
    const { view } = this;
    const [player, kind] = this.data;
    view.m_name.text = player.name;
    view.m_lv.text = `${player.level}`;
    view.m_guildName.text = guildText(player.faction);
    showHead(view.m_head, player);
    this.deeds = deedsFor(player, kind);
    view.m_btnlist.height = ROW_HEIGHT * Math.ceil(this.deeds.length / 2);
    view.m_btnlist.numItems = this.deeds.length;
    this.height = view.m_btnlist.y + view.m_btnlist.height + BELOW;
  }
}
