namespace Vantor.UI;

/// <summary>The list from which the player chooses the item for a new deal: the items that the player can sell, or those that the player can ask for.</summary>
public sealed class GlobalMarketCreateNegotiationMenu : GlobalMarketFilterableList<GlobalMarketItemCellData>
{
    readonly Listeners listeners = new();
    GlobalMarketSlotSave? filledSlot;

    public static GlobalMarketCreateNegotiationMenu Build(SceneObject parent, TypeNegotiation type) => Build<GlobalMarketCreateNegotiationMenu>(
        parent, type, $"create_{type}_title".ToLowerInvariant(), $"no_possible_{type}".ToLowerInvariant(),
        [ItemSorter.PRICE, ItemSorter.RARITY, ItemSorter.CATEGORY, ItemSorter.NAME],
        static (room, height) => GlobalMarketItemGridScroll.Build(room, height), static list => list.OnClickReturnButton());

    protected override void OnCreated()
    {
        filtersData.callbackOnEditFilter = GeneratePossibleNegotiations;
        sorterButton.SetCallbackOnEditSorter(SortItems);
    }

    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ => RefillIfItemsChanged());

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override RuntimeItemData GetCellItem(GlobalMarketItemCellData cell) => cell.item;

    /// <summary>
    /// Fills the list of items from which the player chooses one for a new deal. For each new deal, the list starts without filters and in its default order.
    /// </summary>
    public void FillMenu()
    {
        if (filledSlot != Market.selectedSlot)
            ResetFilterAndSorter();
        filledSlot = Market.selectedSlot;
        GeneratePossibleNegotiations();
    }

    /// <summary>Fills the list again if the items that the player can sell have changed, for example because a mystery box contained some.</summary>
    void RefillIfItemsChanged()
    {
        if (typeNegotiation == TypeNegotiation.OFFER
            && !cells.Select(static cell => cell.item.playerItemId).SequenceEqual(GetPossibleOffers().Select(static item => item.playerItemId)))
            GeneratePossibleNegotiations();
    }

    void GeneratePossibleNegotiations()
    {
        cells = [.. (typeNegotiation == TypeNegotiation.OFFER ? GetPossibleOffers() : GetPossibleRequisitions())
            .Select(item => new GlobalMarketItemCellData(item, OnSelectItem))];
        SortItems();
    }

    static IEnumerable<RuntimeItemData> GetPossibleOffers() => GameData.Inventory.GetItems(ItemState.NORMAL);

    /// <summary>Returns the items that the player can request from other players: one of each type that the player has ever owned.</summary>
    static IEnumerable<RuntimeItemData> GetPossibleRequisitions()
    {
        var items = GameData.Items;
        return Market.itemsHistory.Where(id => items.GetItemById(id) is not null)
            .Select(id => items.CreateRuntimeItem(id, id, GameTimeController.GetServerCurrentTime(),
                appraisalStatus: ItemValueCalculator.AppraisalStatusAfterTrade));
    }

    void SortItems()
    {
        var order = new RuntimeSortFilterData().SetFilterCollectionBigFive();
        foreach (var filter in filtersData.filters)
            order.SetFilter(filter.fieldType, filter.value);
        ShowCells(order, sorterButton.sorter != ItemSorter.STATE);
    }

    void OnSelectItem(GlobalMarketItemCellData cell)
    {
        Market.SetSelectedNegotiationItem(typeNegotiation, cell.item);
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.GetNewDealPricePageName(typeNegotiation)));
    }

    void OnClickReturnButton()
    {
        ResetFilterAndSorter();
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.DealTypeChoice));
    }
}

public sealed class GlobalMarketItemGridScroll : GlobalMarketGrid<GlobalMarketItemCellData>
{
    public static GlobalMarketItemGridScroll Build(SceneObject parent, float height) =>
        Build<GlobalMarketItemGridScroll>(parent, height,
            ItemCardFactory.SmallCardSize + new Vector2(4, Theme.SpacingXS), GlobalMarketItemCellView.CellTemplate);
}

public sealed class GlobalMarketItemCellView : FancyGridViewCell<GlobalMarketItemCellData, FancyGridContext>
{
    public static readonly PooledTemplate<ReusableCell<GlobalMarketItemCellData, FancyGridContext>> CellTemplate = new("find", static parent =>
    {
        var item = parent.AddItemCard();
        var button = item.Object.Add<Button>().AddClickSound().ScaleWhenTouched();
        return item.Object.Add<GlobalMarketItemCellView>(cell =>
        {
            cell.item = item;
            button.Clicked.Add(cell.OnClickCellButton);
        });
    });

    public UIItemCard item = null!;

    GlobalMarketItemCellData? globalMarketItemCellData;

    public override void UpdateContent(GlobalMarketItemCellData cellData)
    {
        globalMarketItemCellData = cellData;
        item.Fill(cellData.item).Forget();
    }

    void OnClickCellButton() => globalMarketItemCellData?.callbackSelectItem(globalMarketItemCellData);
}
