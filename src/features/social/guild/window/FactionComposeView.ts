import { ColorConst } from '../../../../core/ColorConst';
import { ConfigData } from '../../../../core/ConfigData';
import { ItemConst } from '../../../../core/constants/ItemConst';
import { FactionEvent } from '../../../../core/events/FactionEvent';
import { operationEvents } from '../../../../core/events/operationEvents';
import { notices } from '../../../../core/notices';
import { Panel } from '../../../../core/windows/Panel';
import type { UI_TabButton009 } from '../../../../gen/Common1';
import { type UI_ComposeTab, UI_FactionComposeView } from '../../../../gen/Guild';
import { BagModel } from '../../../../model/item/BagModel';
import { isEnough, needText } from '../../../../model/item/cost';
import { itemOf } from '../../../../model/item/SItem';
import type { ItemClick, UiObject } from '../../../../toolkit';
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import { ResultEffect } from '../../../../ui/ResultEffect';
import { showRewards } from '../../../../ui/rewards';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { RecipeRow } from '../records';
import { FactionComposeSelectView } from './FactionComposeSelectView';

/** Rows of the list that are seen without scrolling. */
const SEEN = 8;
/** From one cost to the next. */
const PITCH = 110;

interface RecipeGroup {
  type: number;
  name: string;
  recipes: RecipeRow[];
}

/** The recipes in their groups, as the table first names them. */
function groupRecipes(): RecipeGroup[] {
  const groups = new Map<number, RecipeGroup>();
  for (const recipe of Object.values(ConfigData.ins().EquipManufacture).sort((a, b) => a.id - b.id)) {
    const { type, typeName: name } = recipe;
    const group = groups.get(type) ?? { type, name, recipes: [] };
    groups.set(type, group);
    group.recipes.push(recipe);
  }
  return [...groups.values()];
}

/** The last group that has something for which the player has everything, and the first such recipe in it. */
function suggest(groups: readonly RecipeGroup[]): [group: number, recipe: number] {
  const isReady = ({ id }: RecipeRow) => GuildModel.ins().getComposeRedById(id);
  const group = groups.findLastIndex(({ recipes }) => recipes.some(isReady));
  return group < 0 ? [0, 0] : [group, groups[group].recipes.findIndex(isReady)];
}

/** Makes equipment out of materials, money and sometimes a worse piece. */
export class FactionComposeView extends Panel(UI_FactionComposeView) {
  private groups: RecipeGroup[] = [];
  private group = 0;
  private recipe: RecipeRow | undefined;
  /** Id in the bag of the piece that goes into it. */
  private piece = 0;
  private light!: UiEffect;
  private result!: ResultEffect;
  private picker: FactionComposeSelectView | undefined;
  /** Costs from left to right, and where each would stand as the first. */
  private costs: { part: UiObject; x: number }[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    const { m_firstList: groups, m_secondList: recipes } = this;
    this.light = new UiEffect(this.m_mode);
    this.result = new ResultEffect(this, this.m_mode.x, this.m_mode.y);
    this.costs = [this.m_moneyGp, this.m_costItem1, this.m_costItem2Gp, this.m_equipGp].map((part, i) => ({
      part,
      x: part.x - i * PITCH,
    }));
    for (const list of [groups, recipes]) list.renderOwner = this;
    groups.itemRenderer = this.showGroup;
    recipes.itemRenderer = this.showTab;
    groups.listen<ItemClick>('clickItem', this, ({ index }) => this.openGroup(index, 0));
    recipes.listen<ItemClick>('clickItem', this, ({ index }) =>
      this.showRecipe(this.groups[this.group]?.recipes[index]),
    );
    (this.m_moneyItem as ItemBigGrid).setData(itemOf(ItemConst.JIN_BI));
    (this.m_equipItem as ItemBigGrid).isShowClickTips = false;
    this.m_addIcon.onClick(this, this.pick);
    this.m_equipItem.onClick(this, this.pick);
    this.m_composeBtn.onClick(this, this.compose);
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(FactionEvent.FACTION_COMPOSE_SELECT_EQUIP, this.putIn);
    scope.on(FactionEvent.FACTION_COMPOSE_SUCC, this.onMade);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.refresh));
    if (this.groups.length === 0) this.groups = groupRecipes();
    this.m_firstList.numItems = this.groups.length;
    this.openGroup(...suggest(this.groups));
  }

  override onHide(): void {
    this.result.stop();
    this.picker?.hide();
    this.recipe = undefined;
    this.piece = 0;
    this.light.clear();
  }

  // The lists

  private showGroup(index: number, cell: UiObject): void {
    const tab = cell as UI_TabButton009;
    const { type, name } = this.groups[index];
    tab.title = name;
    tab.m_isRed.selectedIndex = GuildModel.ins().getComposeRedByType(type) ? 1 : 0;
  }

  private showTab(index: number, cell: UiObject): void {
    const tab = cell as UI_ComposeTab;
    const { id, secondTypeName } = this.groups[this.group].recipes[index];
    tab.title = secondTypeName;
    tab.m_isred.selectedIndex = GuildModel.ins().getComposeRedById(id) ? 1 : 0;
  }

  private openGroup(group: number, index: number): void {
    const { m_secondList: list } = this;
    this.group = group;
    const recipes = this.groups[group]?.recipes ?? [];
    this.m_firstList.selectedIndex = recipes.length > 0 ? group : -1;
    list.numItems = recipes.length;
    list.selectedIndex = recipes.length > 0 ? index : -1;
    if (index > SEEN) list.scrollTo(index, { animated: true });
    this.showRecipe(recipes[index]);
  }

  /** Things have come or gone: the marks and counts change, the choice stays. */
  private refresh(): void {
    this.m_firstList.refresh();
    this.m_secondList.refresh();
    if (this.piece && !BagModel.ins().getItemInfoById(this.piece)) this.piece = 0;
    this.showNeeds();
    this.showPiece();
  }

  // The recipe

  private showRecipe(recipe: RecipeRow | undefined): void {
    if (!recipe) return;
    this.recipe = recipe;
    showRewards(
      this.m_rewardList,
      recipe.library.map(([, item]) => [item, 1]),
    );
    this.light.loop(recipe.showId);
    this.showCosts();
  }

  private onMade(): void {
    this.result.play();
    this.showCosts();
  }

  private showCosts(): void {
    this.piece = 0;
    this.showNeeds();
    this.showPiece();
  }

  private showNeeds(): void {
    const { recipe } = this;
    if (!recipe) return;
    const [first, second] = recipe.item;
    this.m_costItem1.visible = first !== undefined;
    this.m_costItem2Gp.visible = second !== undefined;
    this.m_equipGp.visible = recipe.equip.length > 0;
    this.centreCosts();
    for (const [cell, cost] of [
      [this.m_costItem1, first],
      [this.m_costItem2, second],
    ] as const) {
      if (!cost) continue;
      const grid = cell as ItemBigGrid;
      grid.setData(itemOf(cost[0]));
      grid.setNumLab(needText(cost), isEnough(cost) ? ColorConst.GREEN : ColorConst.RED);
    }
    const money = [ItemConst.JIN_BI, recipe.consumeGold] as const;
    this.m_moneyNum.text = `${recipe.consumeGold}`;
    this.m_moneyNum.color = isEnough(money) ? ColorConst.GREEN : ColorConst.RED;
  }

  /** The layout has them in the middle when there are all four. */
  private centreCosts(): void {
    const shown = this.costs.filter(({ part }) => part.visible);
    const free = ((this.costs.length - shown.length) * PITCH) / 2;
    for (const [i, { part, x }] of shown.entries()) part.x = x + free + i * PITCH;
  }

  private showPiece(): void {
    const { recipe } = this;
    if (!recipe) return;
    const needsPiece = recipe.equip.length > 0;
    const item = this.piece ? BagModel.ins().getItemInfoById(this.piece) : undefined;
    this.m_addIcon.visible = needsPiece && !item;
    this.m_equipItem.visible = item !== undefined;
    if (item) (this.m_equipItem as ItemBigGrid).setData(item);
    const isReady = (item || !needsPiece) && GuildModel.ins().getComposeRedById(recipe.id);
    this.m_composeBtn.m_isred.selectedIndex = isReady ? 1 : 0;
  }

  private pick(): void {
    const { recipe, piece } = this;
    if (!recipe || recipe.equip.length === 0) return;
    this.picker ??= new FactionComposeSelectView();
    this.picker.open({ equip: [...recipe.equip], piece, text: recipe.text });
  }

  private putIn(piece: number): void {
    this.piece = piece;
    this.showPiece();
  }

  private compose(): void {
    const { recipe, piece } = this;
    if (!recipe) return;
    if (recipe.equip.length > 0 && !piece) notices.tip('请先选择一件装备放入');
    else if (!GuildModel.ins().getComposeRedById(recipe.id)) notices.tip('材料不足');
    else GuildServer.ins().makePiece(recipe.id, piece);
  }
}
