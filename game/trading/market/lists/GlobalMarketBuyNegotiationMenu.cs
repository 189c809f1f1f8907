namespace Vantor.UI;

/// <summary>Another player's deal in a list, and the callback for a tap on it.</summary>
public record GlobalMarketNegotiationCellData(NegotiationSaveData negotiationSaveData, Action<GlobalMarketNegotiationCellData> callbackOpenNegotiationCell);

/// <summary>Lists other players' deals: items that they sell, or items that they ask for.</summary>
public sealed class GlobalMarketBuyNegotiationMenu : GlobalMarketList<GlobalMarketNegotiationCellData>
{
    bool hasFilled;

    public static GlobalMarketBuyNegotiationMenu Build(SceneObject page, TypeNegotiation type) => Build<GlobalMarketBuyNegotiationMenu>(
        page, type, type == TypeNegotiation.OFFER ? "offers_title" : "requisitions_title",
        "no_negotiations", [ItemSorter.RARITY, ItemSorter.PRICE, ItemSorter.CATEGORY, ItemSorter.NAME],
        static (room, height) => GlobalMarketNegotiationsGridScroll.Build(room, height), back: null);

    protected override void OnCreated()
    {
        filtersData.callbackOnEditFilter = () => SetRequestGetMarketNegotiationType().Forget();
        sorterButton.SetCallbackOnEditSorter(SortItems);
    }

    /// <summary>Returns a copy of the deal's item with the deal's price, because the list is sorted by the prices that it shows.</summary>
    protected override RuntimeItemData GetItem(GlobalMarketNegotiationCellData cell)
    {
        var item = cell.negotiationSaveData.itemData!.Copy();
        item.price = cell.negotiationSaveData.negotiationValue!.price;
        return item;
    }

    /// <summary>Loads the list at the first call, and again after the player has tried to accept a deal.</summary>
    public void FillMenu()
    {
        if (hasFilled && !Market.boughtNegotiation)
            return;
        (hasFilled, Market.boughtNegotiation) = (true, false);
        SetRequestGetMarketNegotiationType().Forget();
    }

    async Task SetRequestGetMarketNegotiationType()
    {
        SetInteractableCanvas(false);
        var answer = await GlobalMarketRequests.GetMarketTypeNegotiationsList(Market.playerBuildingId, typeNegotiation, [.. filtersData.filters]);
        if (IsDestroyed)
            return;
        if (answer is { isSuccess: true, Result.negotiationsList: { } deals })
        {
            GlobalMarketData.GetItemSettingsReference(deals);
            // leaves out items that this version of the game doesn't know, and deals that are already taken
            cells = [.. deals.Where(static deal => deal.itemData?.itemConfig is not null && !Market.HasIdInIgnoreNegotiationList(deal.negotiationId))
                .Select(deal => new GlobalMarketNegotiationCellData(deal, OnSelectItem))];
        }
        SortItems();
    }

    /// <summary>Shows the list without filters, because the server has already applied them.</summary>
    void SortItems() => ShowCells(new());

    static void OnSelectItem(GlobalMarketNegotiationCellData cell)
    {
        Market.selectedNegotiation = cell.negotiationSaveData;
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.OtherDeal));
    }
}

public sealed class GlobalMarketNegotiationsGridScroll : GlobalMarketGrid<GlobalMarketNegotiationCellData>
{
    public static GlobalMarketNegotiationsGridScroll Build(SceneObject room, float height) =>
        Build<GlobalMarketNegotiationsGridScroll>(room, height,
            GlobalMarketNegotiationCellView.Size + new Vector2(0, Theme.SpacingS), GlobalMarketNegotiationCellView.Cell);
}

/// <summary>The card of another player's deal: the item, its price, and that player's name.</summary>
public sealed class GlobalMarketNegotiationCellView : FancyGridViewCell<GlobalMarketNegotiationCellData, FancyGridContext>
{
    public static readonly Vector2 Size = new(158, 218);

    public static readonly PooledTemplate<FancyCell<GlobalMarketNegotiationCellData, FancyGridContext>> Cell = new("deal", static parent =>
    {
        UIItemCard item = null!;
        Text value = null!;
        PlayerLabel owner = null!;
        GlobalMarketNegotiationCellView cell = null!;
        var button = parent.PressableBox(Theme.Card, () => cell.OnClickCellButton(), "deal", face =>
        {
            item = face.ItemCard();
            item.Object.PinAt(new(0.5f, 1), ItemCardFactory.CellSize, new(0, -4));
            // the card shows the deal's price, not the item's
            value = item.txtPrice!;
            item.txtPrice = null;
            owner = PlayerLabel.Build(face, Size.X - 16);
            owner.Object.PinAt(new(0.5f, 0), new(Size.X - 16, PlayerLabel.Height), new(0, 4));
        }).AddClickSound();
        button.Object.Rect!.SizeDelta = Size;
        return cell = button.Object.Add<GlobalMarketNegotiationCellView>(one => (one.item, one.negotiationValue, one.owner) = (item, value, owner));
    });

    public UIItemCard item = null!;
    public Text negotiationValue = null!;
    public PlayerLabel owner = null!;

    GlobalMarketNegotiationCellData? globalMarketNegotiationCellData;

    public override void UpdateContent(GlobalMarketNegotiationCellData cellData)
    {
        globalMarketNegotiationCellData = cellData;
        var deal = cellData.negotiationSaveData;
        item.Fill(deal.itemData!).Forget();
        negotiationValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(deal.negotiationValue!.price, EnumIcons.SC);
        owner.Fill(deal);
    }

    void OnClickCellButton() => globalMarketNegotiationCellData?.callbackOpenNegotiationCell(globalMarketNegotiationCellData);
}
