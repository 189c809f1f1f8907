namespace Vantor.UI;

/// <summary>The data of a cell in the list: another player's deal, and the method to call when the player taps the cell.</summary>
public record GlobalMarketNegotiationCellData(NegotiationSaveData negotiationSaveData, Action<GlobalMarketNegotiationCellData> callbackOpenNegotiationCell);

/// <summary>The list of other players' deals: the items that they sell, or the items that they ask for.</summary>
public sealed class GlobalMarketBuyNegotiationMenu : GlobalMarketFilterableList<GlobalMarketNegotiationCellData>
{
    /// <summary>True after the list has been opened for the first time.</summary>
    bool hasFilled;

    public static GlobalMarketBuyNegotiationMenu Build(SceneObject parent, TypeNegotiation type)
    {
        var titleKey = type == TypeNegotiation.OFFER ? "offers_title" : "requisitions_title";
        return Build<GlobalMarketBuyNegotiationMenu>(parent, type, titleKey, emptyTextKey: "no_negotiations",
            [ItemSorter.RARITY, ItemSorter.PRICE, ItemSorter.CATEGORY, ItemSorter.NAME],
            buildGrid: GlobalMarketNegotiationsGridScroll.Build, onBack: null);
    }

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
        // the deal that the player has tried to accept is no longer on the market
        var isOutdated = Market.boughtNegotiation;
        if (hasFilled && !isOutdated)
            return;

        hasFilled = true;
        Market.boughtNegotiation = false;
        LoadDeals().Forget();
    }

    Task SetRequestGetMarketNegotiationType() => LoadDeals();

    /// <summary>Loads the deals that pass the filters, and shows them in the selected order. If the request fails, shows the old deals again.</summary>
    async Task LoadDeals()
    {
        SetInteractableCanvas(false);
        var result = await GlobalMarketRequests.GetMarketTypeNegotiationsList(Market.playerBuildingId, typeNegotiation, [.. filtersData.filters]);
        if (IsDestroyed)
            return;

        var previousDealIds = GetVisibleCards().ConvertAll(static card => card.DealId);
        if (result.TryGetResponse(out var response))
        {
            GlobalMarketData.LinkItemsToSettings(response.negotiationsList);
            var availableDeals = response.negotiationsList.Where(IsAvailable);
            cells = [.. availableDeals.Select(static deal => new GlobalMarketNegotiationCellData(deal, OnSelectItem))];
        }

        SortItems();
        SlideCardsBehindEndedDeal(previousDealIds);
    }

    List<GlobalMarketNegotiationCellView> GetVisibleCards() =>
        [.. scrollView.Object.GetAllInBranch<GlobalMarketNegotiationCellView>().OrderBy(static card => card.Index)];

    /// <summary>If a deal has left the list, lets the cards behind it slide to their new places.</summary>
    void SlideCardsBehindEndedDeal(List<string?> previousDealIds)
    {
        var cards = GetVisibleCards();
        var firstChange = cards.FindIndex(card => card.DealId != previousDealIds.ElementAtOrDefault(card.Index));
        var hasListChanged = firstChange >= 0;
        if (!hasListChanged)
            return;

        // if a deal has ended, the deal that was behind it is now in its place
        var dealBehindBefore = previousDealIds.ElementAtOrDefault(firstChange + 1);
        var hasDealEnded = cards[firstChange].DealId == dealBehindBefore;
        if (!hasDealEnded)
            return;

        var distanceBetweenCards = scrollView.cellSize.X + scrollView.startAxisSpacing;
        foreach (var card in cards.Skip(firstChange))
            card.SlideFromRight(distanceBetweenCards);
    }

    /// <summary>Returns false for an item that this version of the game doesn't know, and for a deal that another player has already accepted.</summary>
    static bool IsAvailable(NegotiationSaveData deal)
    {
        var isItemKnown = deal.itemData?.itemConfig is not null;
        return isItemKnown && !Market.HasIdInIgnoreNegotiationList(deal.negotiationId);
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
        var button = parent.AddBoxButton(Theme.Card, onClick: null, "deal", BuildContent);
        button.Object.Rect!.SizeDelta = CellSize;
        return button.Object.Add<GlobalMarketNegotiationCellView>(cell =>
        {
            button.Clicked.Add(cell.OnClickCellButton);
            button.AddClickSound();
            cell.owner = button.Object.GetInBranch<DealPartnerLabel>(withInactive: true)!;
            cell.item = button.Object.GetInBranch<UIItemCard>(withInactive: true)!;

            // shows the deal's price in the text that normally shows the item's usual price
            cell.negotiationValue = cell.item.txtPrice!;

            // prevents the item card from replacing the deal's price with the item's usual price
            cell.item.txtPrice = null;
        });
    });

    public UIItemCard item = null!;
    public Text negotiationValue = null!;
    public DealPartnerLabel owner = null!;

    GlobalMarketNegotiationCellData? globalMarketNegotiationCellData;

    static void BuildContent(SceneObject face)
    {
        face.AddItemCard().PinAt(Anchor.Top, size: ItemCardFactory.SmallCardSize, offset: new(0, -4));
        var ownerWidth = CellSize.X - 16;
        DealPartnerLabel.Build(face, ownerWidth).PinAt(Anchor.Bottom, size: new(ownerWidth, DealPartnerLabel.LabelHeight), offset: new(0, 4));
    }

    public override void UpdateContent(GlobalMarketNegotiationCellData cellData)
    {
        globalMarketNegotiationCellData = cellData;
        var deal = cellData.negotiationSaveData;
        item.Fill(deal.itemData!).Forget();
        negotiationValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(deal.negotiationValue!.price, EnumIcons.SC);
        owner.ShowDealPartner(deal);
    }

    public string? DealId => globalMarketNegotiationCellData?.negotiationSaveData.negotiationId;

    /// <summary>Lets the card slide to its place from a point to the right of it.</summary>
    public void SlideFromRight(float distance)
    {
        // a card that is still sliding must first be at its place
        World.Tweens.SkipToEnd(this);
        var place = Rect.AnchoredPosition;
        MoveRightOfPlace(distance);
        this.TweenValue(() => distance, to: 0, MoveRightOfPlace, ListReorderAnimation.SlideSeconds, Ease.QuadInOut);

        void MoveRightOfPlace(float distanceLeft) => Rect.AnchoredPosition = place + new Vector2(distanceLeft, 0);
    }

    void OnClickCellButton() => globalMarketNegotiationCellData?.callbackOpenNegotiationCell(globalMarketNegotiationCellData);
}
