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
import { type Cost, isEnough, needText } from '../../../../model/item/cost';
import { itemOf } from '../../../../model/item/SItem';
import type { UiObject } from '../../../../toolkit';
import type { ItemBigGrid } from '../../../../ui/cells/ItemBigGrid';
import { UiEffect } from '../../../../ui/exhibits/UiEffect';
import { ResultEffect } from '../../../../ui/ResultEffect';
import { showRewards } from '../../../../ui/rewards';
import { GuildModel } from '../GuildModel';
import { GuildServer } from '../GuildServer';
import type { RecipeRow } from '../records';
import { FactionComposeSelectView } from './FactionComposeSelectView';

/** Number of recipes that the list shows without scrolling. */
const ROWS_IN_VIEW = 8;
/** Pixels between the left edges of two costs. */
const COST_DISTANCE = 110;

/** A group in the list of recipes. */
interface RecipeGroup {
  type: number;
  name: string;
  recipes: RecipeRow[];
}

/** Sorts the recipes of the table into their groups. */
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

/**
 * Chooses the recipe that is shown first, and returns its indexes. It is the first one for which the player has all
 * materials, in the last group that contains such a recipe.
 */
function suggestRecipe(groups: readonly RecipeGroup[]): { group: number; recipe: number } {
  const isReady = ({ id }: RecipeRow) => GuildModel.ins().getComposeRedById(id);
  const group = groups.findLastIndex(({ recipes }) => recipes.some(isReady));
  if (group < 0) return { group: 0, recipe: 0 };
  return { group, recipe: groups[group].recipes.findIndex(isReady) };
}

/** The tab of the guild window where players make equipment from materials, gold and, for some recipes, another piece. */
export class FactionComposeView extends Panel(UI_FactionComposeView) {
  private groups: RecipeGroup[] = [];
  /** Index of the shown group. */
  private group = 0;
  /** The selected recipe. */
  private recipe: RecipeRow | undefined;
  /** Id in the bag of the piece that the recipe will use up; 0 for none. */
  private piece = 0;
  /** The animation that shows the equipment that the recipe makes. */
  private light!: UiEffect;
  private result!: ResultEffect;
  private picker: FactionComposeSelectView | undefined;
  /** The costs from left to right. `x` is the position of a cost when it is the first visible one. */
  private costs: { part: UiObject; x: number }[] = [];

  protected override onConstruct(): void {
    super.onConstruct();
    this.light = new UiEffect(this.m_mode);
    this.result = new ResultEffect(this, this.m_mode.x, this.m_mode.y);
    this.prepareLists();
    this.prepareCosts();
    this.m_addIcon.onClick(this, this.openPicker);
    this.m_equipItem.onClick(this, this.openPicker);
    this.m_composeBtn.onClick(this, this.compose);
  }

  private prepareLists(): void {
    const { m_firstList: groups, m_secondList: recipes } = this;
    groups.renderOwner = this;
    groups.itemRenderer = this.showGroupRow;
    groups.listen('clickItem', this, ({ index }) => this.openGroup(index, 0));
    recipes.renderOwner = this;
    recipes.itemRenderer = this.showRecipeRow;
    recipes.listen('clickItem', this, ({ index }) =>
      this.showRecipe(this.groups[this.group]?.recipes[index]),
    );
  }

  private prepareCosts(): void {
    const parts = [this.m_moneyGp, this.m_costItem1, this.m_costItem2Gp, this.m_equipGp];
    this.costs = parts.map((part, i) => ({ part, x: part.x - i * COST_DISTANCE }));
    this.m_moneyItem.setData(itemOf(ItemConst.JIN_BI));
    this.m_equipItem.isShowClickTips = false;
  }

  override onShown(): void {
    const { scope } = this;
    scope.on(FactionEvent.FACTION_COMPOSE_SELECT_EQUIP, this.setPiece);
    scope.on(FactionEvent.FACTION_COMPOSE_SUCC, this.onMade);
    scope.on(operationEvents.THE_RED_UPDATE, () => scope.inNextFrame(this.refresh));
    if (this.groups.length === 0) this.groups = groupRecipes();
    this.m_firstList.numItems = this.groups.length;
    const { group, recipe } = suggestRecipe(this.groups);
    this.openGroup(group, recipe);
  }

  override onHide(): void {
    this.result.stop();
    this.picker?.hide();
    this.recipe = undefined;
    this.piece = 0;
    this.light.clear();
  }

  private showGroupRow(index: number, tab: UI_TabButton009): void {
    const { type, name } = this.groups[index];
    tab.title = name;
    tab.m_isRed.selectedIndex = GuildModel.ins().getComposeRedByType(type) ? 1 : 0;
  }

  private showRecipeRow(index: number, tab: UI_ComposeTab): void {
    const { id, secondTypeName } = this.groups[this.group].recipes[index];
    tab.title = secondTypeName;
    tab.m_isred.selectedIndex = GuildModel.ins().getComposeRedById(id) ? 1 : 0;
  }

  /** Lists the recipes of a group, and selects the one at `index`. */
  private openGroup(group: number, index: number): void {
    const list = this.m_secondList;
    this.group = group;
    const recipes = this.groups[group]?.recipes ?? [];
    this.m_firstList.selectedIndex = recipes.length > 0 ? group : -1;
    list.numItems = recipes.length;
    list.selectedIndex = recipes.length > 0 ? index : -1;
    if (index > ROWS_IN_VIEW) list.scrollTo(index, { animated: true });
    this.showRecipe(recipes[index]);
  }

  /** Updates the red dots and the costs after the items in the bag have changed. The selected recipe stays. */
  private refresh(): void {
    this.m_firstList.refresh();
    this.m_secondList.refresh();
    // The selected piece may have been sold or used.
    if (this.piece && !BagModel.ins().getItemInfoById(this.piece)) this.piece = 0;
    this.showMaterials();
    this.showPiece();
  }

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

  /** Shows the costs of the selected recipe, and unselects the piece that was chosen for the last one. */
  private showCosts(): void {
    this.piece = 0;
    this.showMaterials();
    this.showPiece();
  }

  private showMaterials(): void {
    const { recipe } = this;
    if (!recipe) return;
    const [first, second] = recipe.item;
    this.m_costItem1.visible = first !== undefined;
    this.m_costItem2Gp.visible = second !== undefined;
    this.m_equipGp.visible = recipe.equip.length > 0;
    this.centreCosts();
    if (first) showMaterial(this.m_costItem1, first);
    if (second) showMaterial(this.m_costItem2, second);
    const money = [ItemConst.JIN_BI, recipe.consumeGold] as const;
    this.m_moneyNum.text = `${recipe.consumeGold}`;
    this.m_moneyNum.color = isEnough(money) ? ColorConst.GREEN : ColorConst.RED;
  }

  /** Centres the visible costs. The layout has places for four costs, and not every recipe has all of them. */
  private centreCosts(): void {
    const shown = this.costs.filter(({ part }) => part.visible);
    const margin = ((this.costs.length - shown.length) * COST_DISTANCE) / 2;
    for (const [i, { part, x }] of shown.entries()) part.x = x + margin + i * COST_DISTANCE;
  }

  /** Shows the piece that the recipe will use up. If the player hasn't selected one, shows a button for that. */
  private showPiece(): void {
    const { recipe } = this;
    if (!recipe) return;
    const needsPiece = recipe.equip.length > 0;
    const item = this.piece ? BagModel.ins().getItemInfoById(this.piece) : undefined;
    this.m_addIcon.visible = needsPiece && !item;
    this.m_equipItem.visible = item !== undefined;
    if (item) this.m_equipItem.setData(item);
    const isReady = (item || !needsPiece) && GuildModel.ins().getComposeRedById(recipe.id);
    this.m_composeBtn.m_isred.selectedIndex = isReady ? 1 : 0;
  }

  private openPicker(): void {
    const { recipe, piece } = this;
    if (!recipe || recipe.equip.length === 0) return;
    this.picker ??= new FactionComposeSelectView();
    this.picker.open({ equip: [...recipe.equip], piece, text: recipe.text });
  }

  /** Stores the piece that the player has selected in the pop-up. 0 means that he selected none. */
  private setPiece(piece: number): void {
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

declare module '../../../../toolkit/Extensions' {
  interface Extensions {
    [UI_FactionComposeView.URL]: FactionComposeView;
  }
}

/** Shows a material with two numbers: how many the player has, and how many he needs. */
function showMaterial(grid: ItemBigGrid, cost: Cost): void {
  grid.setData(itemOf(cost[0]));
  grid.setNumLab(needText(cost), isEnough(cost) ? ColorConst.GREEN : ColorConst.RED);
}
