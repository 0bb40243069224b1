/*
 * Binds the URLs of the window's generated components to the classes that add behaviour to them.
 * `ServerStartView` and `RankInfoDetailView` both call `bindAll` in their constructors, before
 * they use their views, so it can run more than once and binds the same pairs each time.
 */
import {
  ServerStartBinder,
  UI_DayRechargePanel,
  UI_DayTaiNode,
  UI_FaBaoJiJinPanel,
  UI_FaBaoJJNode,
  UI_FaBaoLiBaoNode,
  UI_FaBaoLiBaoPanel,
  UI_LevelCell,
  UI_LevelPnl,
  UI_LoopRechargePanel,
  UI_MoneyTree,
  UI_rankInfo,
  UI_rankItem,
} from '../../../gen/ServerStart';
import { Packages } from '../../../toolkit';
import { DayRechargePanel } from './DayRechargePanel';
import { DayTaiNode } from './DayTaiNode';
import { FaBaoJiJinPanel } from './FaBaoJiJinPanel';
import { FaBaoJJNode } from './FaBaoJJNode';
import { FaBaoLiBaoNode } from './FaBaoLiBaoNode';
import { FaBaoLiBaoPanel } from './FaBaoLiBaoPanel';
import { LevelCell } from './LevelCell';
import { LevelPnl } from './LevelPnl';
import { LoopRechargePanel } from './LoopRechargePanel';
import { MoneyTreePanel } from './MoneyTreePanel';
import { RankInfoPanel } from './RankInfoPanel';
import { RankItem } from './RankItem';

/** Connects the components of the window with our classes for them. */
export const ServerStartBinderEx = {
  bindAll(): void {
    // The generated bindings come first, so that the classes below are the last to be bound to
    // their URLs.
    ServerStartBinder.bindAll();
    Packages.bind(UI_FaBaoLiBaoPanel.URL, FaBaoLiBaoPanel);
    Packages.bind(UI_FaBaoJiJinPanel.URL, FaBaoJiJinPanel);
    Packages.bind(UI_DayRechargePanel.URL, DayRechargePanel);
    Packages.bind(UI_FaBaoJJNode.URL, FaBaoJJNode);
    Packages.bind(UI_FaBaoLiBaoNode.URL, FaBaoLiBaoNode);
    Packages.bind(UI_DayTaiNode.URL, DayTaiNode);
    Packages.bind(UI_LevelPnl.URL, LevelPnl);
    Packages.bind(UI_LevelCell.URL, LevelCell);
    Packages.bind(UI_rankInfo.URL, RankInfoPanel);
    // The lists of `RankInfoPanel` and `RankInfoDetailView` call `setPlace` on their cells, which
    // only this class adds.
    Packages.bind(UI_rankItem.URL, RankItem);
    Packages.bind(UI_MoneyTree.URL, MoneyTreePanel);
    Packages.bind(UI_LoopRechargePanel.URL, LoopRechargePanel);
  },
};
