/*
 * Maps the generated components of five panels and four kinds of cells to the classes that give
 * them their behaviour. `TradingBankWin` calls `bindAll` in its constructor, after the generated
 * binder. Its `InitUI` then passes the panels to the tabs, which call their `show` and `hide`, so
 * a panel class bound here has to offer both.
 */
import {
  UI_AuctionBankCell,
  UI_AuctionBankPnl,
  UI_MarketCell,
  UI_MarketPnl,
  UI_MyAuctionCell,
  UI_MyAuctionPnl,
  UI_MyRecordPnl,
  UI_MySellCell,
  UI_MySellPnl,
} from '../../../gen/TradingBank';
import { Packages } from '../../../toolkit';
import { AuctionBankCell } from './AuctionBankCell';
import { AuctionBankPanel } from './AuctionBankPanel';
import { MyAuctionCell } from './MyAuctionCell';
import { MyAuctionPanel } from './MyAuctionPanel';
import { MyRecordPanel } from './MyRecordPanel';
import { MySellCell } from './MySellCell';
import { MySellPanel } from './MySellPanel';
import { TradeMarketCell } from './TradeMarketCell';
import { TradeMarketPanel } from './TradeMarketPanel';

/** Connects the components of the trading bank with their classes. */
export const TradingBankBinderEx = {
  bindAll(): void {
    // The URL and the class of a pair have to belong together: the class works with the children
    // of that component.
    Packages.bind(UI_AuctionBankPnl.URL, AuctionBankPanel);
    Packages.bind(UI_AuctionBankCell.URL, AuctionBankCell);
    Packages.bind(UI_MarketPnl.URL, TradeMarketPanel);
    Packages.bind(UI_MarketCell.URL, TradeMarketCell);
    Packages.bind(UI_MyAuctionPnl.URL, MyAuctionPanel);
    Packages.bind(UI_MyAuctionCell.URL, MyAuctionCell);
    Packages.bind(UI_MySellPnl.URL, MySellPanel);
    Packages.bind(UI_MySellCell.URL, MySellCell);
    Packages.bind(UI_MyRecordPnl.URL, MyRecordPanel);
  },
};
