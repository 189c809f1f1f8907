namespace Vantor.UI;

/// <summary>The list from which the player chooses the item for a new deal: the items that the player can sell, or those that the player can ask for.</summary>
public sealed class GlobalMarketCreateNegotiationMenu : GlobalMarketFilterableList<GlobalMarketItemCellData>
{
    readonly Listeners listeners = new();

    /// <summary>The slot of the new deal for which the list was last filled.</summary>
    GlobalMarketSlotSave? filledSlot;

    public static GlobalMarketCreateNegotiationMenu Build(SceneObject parent, TypeNegotiation type)
    {
        var titleKey = $"create_{type}_title".ToLowerInvariant();
        var emptyTextKey = $"no_possible_{type}".ToLowerInvariant();
        return Build<GlobalMarketCreateNegotiationMenu>(parent, type, titleKey, emptyTextKey,
            [ItemSorter.PRICE, ItemSorter.RARITY, ItemSorter.CATEGORY, ItemSorter.NAME],
            buildGrid: GlobalMarketItemGridScroll.Build, onBack: static list => list.OnClickReturnButton());
    }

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
        if (typeNegotiation != TypeNegotiation.OFFER)
            return;

        var shownItemIds = cells.Select(static cell => cell.item.playerItemId);
        var possibleItemIds = GetPossibleOffers().Select(static item => item.playerItemId);
        if (!shownItemIds.SequenceEqual(possibleItemIds))
            GeneratePossibleNegotiations();
    }

    void GeneratePossibleNegotiations()
    {
        var items = typeNegotiation == TypeNegotiation.OFFER ? GetPossibleOffers() : GetPossibleRequisitions();
        cells = [.. items.Select(item => new GlobalMarketItemCellData(item, OnSelectItem))];
        SortItems();
    }

    static IEnumerable<RuntimeItemData> GetPossibleOffers() => GameData.Inventory.GetItems(ItemState.NORMAL);

    /// <summary>Returns the items that the player can request from other players: one of each type that the player has ever owned.</summary>
    static IEnumerable<RuntimeItemData> GetPossibleRequisitions()
    {
        // leaves out items that this version of the game doesn't know
        var knownItemIds = Market.itemsHistory.Where(static id => GameData.Items.GetItemById(id) is not null);
        return knownItemIds.Select(static id => GameData.Items.CreateRuntimeItem(playerItemId: id, id, GameTimeController.GetServerCurrentTime(),
            appraisalStatus: ItemValueCalculator.AppraisalStatusAfterTrade));
    }

    /// <summary>Shows the items that pass the player's filters, in the selected order.</summary>
    void SortItems()
    {
        var filters = new RuntimeSortFilterData().SetFilterCollectionBigFive();
        foreach (var filter in filtersData.filters)
            filters.SetFilter(filter.fieldType, filter.value);
        ShowCells(filters, isDescending: sorterButton.sorter != ItemSorter.STATE);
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
