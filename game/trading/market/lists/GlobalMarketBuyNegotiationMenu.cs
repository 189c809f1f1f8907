namespace Vantor.UI;

/// <summary>The data of a cell in the list: another player's deal, and the method to call when the player taps the cell.</summary>
public record GlobalMarketNegotiationCellData(NegotiationSaveData negotiationSaveData, Action<GlobalMarketNegotiationCellData> callbackOpenNegotiationCell);

/// <summary>The list of other players' deals: the items that they sell, or the items that they ask for.</summary>
public sealed class GlobalMarketBuyNegotiationMenu : GlobalMarketFilterableList<GlobalMarketNegotiationCellData>
{
    bool hasFilled;

    public static GlobalMarketBuyNegotiationMenu Build(SceneObject parent, TypeNegotiation type) => Build<GlobalMarketBuyNegotiationMenu>(
        parent, type, type == TypeNegotiation.OFFER ? "offers_title" : "requisitions_title",
        "no_negotiations", [ItemSorter.RARITY, ItemSorter.PRICE, ItemSorter.CATEGORY, ItemSorter.NAME],
        static (room, height) => GlobalMarketNegotiationsGridScroll.Build(room, height), onBack: null);

    protected override void OnCreated()
    {
        filtersData.callbackOnEditFilter = () => SetRequestGetMarketNegotiationType().Forget();
        sorterButton.SetCallbackOnEditSorter(SortItems);
    }

    /// <summary>Returns a copy of the deal's item. The copy gets the price of the deal, because the list is sorted by the prices of its items.</summary>
    protected override RuntimeItemData GetCellItem(GlobalMarketNegotiationCellData cell)
    {
        var item = cell.negotiationSaveData.itemData!.Copy();
        item.price = cell.negotiationSaveData.negotiationValue!.price;
        return item;
    }

    /// <summary>Loads the list when it opens for the first time, and again after the player has tried to accept a deal.</summary>
    public void FillMenu()
    {
        if (hasFilled && !Market.boughtNegotiation)
            return;

        hasFilled = true;
        Market.boughtNegotiation = false;
        SetRequestGetMarketNegotiationType().Forget();
    }

    async Task SetRequestGetMarketNegotiationType()
    {
        SetInteractableCanvas(false);
        var response = await GlobalMarketRequests.GetMarketTypeNegotiationsList(Market.playerBuildingId, typeNegotiation, [.. filtersData.filters]);
        if (IsDestroyed)
            return;

        if (response is { isSuccess: true, Result.negotiationsList: { } deals })
        {
            GlobalMarketData.GetItemSettingsReference(deals);
            // leaves out items that this version of the game doesn't know, and deals that another player has already accepted
            cells = [.. deals.Where(static deal => deal.itemData?.itemConfig is not null && !Market.HasIdInIgnoreNegotiationList(deal.negotiationId))
                .Select(deal => new GlobalMarketNegotiationCellData(deal, OnSelectItem))];
        }

        SortItems();
    }

    /// <summary>Shows the list without filtering it again, because the server has already applied the filters.</summary>
    void SortItems() => ShowCells(new());

    static void OnSelectItem(GlobalMarketNegotiationCellData cell)
    {
        Market.selectedNegotiation = cell.negotiationSaveData;
        Send(new TriggerChangeSubPage(GlobalMarketPageNames.OtherPlayersDeal));
    }
}

public sealed class GlobalMarketNegotiationsGridScroll : GlobalMarketGrid<GlobalMarketNegotiationCellData>
{
    public static GlobalMarketNegotiationsGridScroll Build(SceneObject parent, float height) =>
        Build<GlobalMarketNegotiationsGridScroll>(parent, height,
            GlobalMarketNegotiationCellView.CellSize + new Vector2(0, Theme.SpacingS), GlobalMarketNegotiationCellView.CellTemplate);
}

/// <summary>A cell that shows another player's deal: the item, its price, and the name of that player.</summary>
public sealed class GlobalMarketNegotiationCellView : FancyGridViewCell<GlobalMarketNegotiationCellData, FancyGridContext>
{
    public static readonly Vector2 CellSize = new(158, 218);

    public static readonly PooledTemplate<ReusableCell<GlobalMarketNegotiationCellData, FancyGridContext>> CellTemplate = new("deal", static parent =>
    {
        UIItemCard item = null!;
        Text value = null!;
        DealPartnerLabel owner = null!;
        GlobalMarketNegotiationCellView cell = null!;
        var button = parent.AddBoxButton(Theme.Card, () => cell.OnClickCellButton(), "deal", face =>
        {
            item = face.AddItemCard();
            item.PinAt(Anchor.Top, size: ItemCardFactory.SmallCardSize, offset: new(0, -4));

            // shows the deal's price in the text that normally shows the item's usual price
            value = item.txtPrice!;

            // prevents the item card from replacing the deal's price with the item's usual price
            item.txtPrice = null;
            owner = DealPartnerLabel.Build(face, CellSize.X - 16);
            owner.PinAt(Anchor.Bottom, size: new(CellSize.X - 16, DealPartnerLabel.LabelHeight), offset: new(0, 4));
        }).AddClickSound();
        button.Object.Rect!.SizeDelta = CellSize;
        return cell = button.Object.Add<GlobalMarketNegotiationCellView>(view => (view.item, view.negotiationValue, view.owner) = (item, value, owner));
    });

    public UIItemCard item = null!;
    public Text negotiationValue = null!;
    public DealPartnerLabel owner = null!;

    GlobalMarketNegotiationCellData? globalMarketNegotiationCellData;

    public override void UpdateContent(GlobalMarketNegotiationCellData cellData)
    {
        globalMarketNegotiationCellData = cellData;
        var deal = cellData.negotiationSaveData;
        item.Fill(deal.itemData!).Forget();
        negotiationValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(deal.negotiationValue!.price, EnumIcons.SC);
        owner.ShowDealPartner(deal);
    }

    void OnClickCellButton() => globalMarketNegotiationCellData?.callbackOpenNegotiationCell(globalMarketNegotiationCellData);
}
