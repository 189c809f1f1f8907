namespace Vantor.UI;

/// <summary>The page that shows another player's deal. The player buys the offered item, or delivers the requested one.</summary>
public sealed class GlobalMarketBaseBuyNegotiationView : GlobalMarketDealPage
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public GlobalMarketPopupNegotiationAlreadyBeenDone popupNegotiationAlreadyBeenDone = null!;
    public DealPartnerLabel owner = null!;
    public Text textNegotiation = null!, textNegotiationValue = null!, textInInventoryAmount = null!;
    public ButtonUI sellButton = null!;
    public CostButtonUI buyButton = null!;

    readonly Listeners listeners = new();
    readonly SingleTaskRunner requests = new();

    static NegotiationSaveData Deal => Market.selectedNegotiation!;

    public static GlobalMarketBaseBuyNegotiationView Build(SceneObject parent) => Build<GlobalMarketBaseBuyNegotiationView>(parent, "other deal");

    protected override void BuildContent(SceneObject column)
    {
        var ownerRow = column.AddRow(name: "owner");
        owner = DealPartnerLabel.Build(ownerRow, width: 240);
        textNegotiation = column.AddEmptyText(Theme.Label);
        textNegotiationValue = column.AddEmptyText(Theme.Number with { FontSize = 30 });
        textInInventoryAmount = column.AddEmptyText(Theme.Body);

        // shows only one of these buttons: one buys an offered item, the other one sells a requested item
        column.AddFlexibleSpace();
        buyButton = column.AddCostButton(label: "", name: "buy");
        sellButton = column.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.GlobalMarket, "sell_button"), OnClickConfirmButton, name: "sell").AddAccidentalTapGuard();

        // with a full inventory, a tap opens the popup about the full inventory, even if the player lacks coins
        buyButton.CanBuy = static () => GameData.Inventory.HasSpace();
    }

    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ => ShowOwnedItemCount());

    protected override void OnDisabled() => listeners.RemoveAll();

    public void FillMenu()
    {
        var deal = Deal;
        ShowItem(deal.itemData!, titleKey: InsertDealType("buy_{0}_title", deal.negotiationType));
        owner.ShowDealPartner(deal);
        ShowOwnedItemCount();
        ShowPrice(deal);
        ShowBuyOrSellButton(deal);
    }

    /// <summary>Shows the word "price" or "reward", and the amount below it.</summary>
    void ShowPrice(NegotiationSaveData deal)
    {
        textNegotiation.Content = GetMarketText(InsertDealType("buy_{0}_value", deal.negotiationType));
        textNegotiationValue.Content = FormatCoins(deal.negotiationValue!.price);
    }

    /// <summary>Shows the button that buys an offered item, or the one that sells an item for which the other player asks.</summary>
    void ShowBuyOrSellButton(NegotiationSaveData deal)
    {
        var isOffer = deal.negotiationType == TypeNegotiation.OFFER;
        buyButton.Object.SetActive(isOffer);
        sellButton.Object.SetActive(!isOffer);
        if (isOffer)
            buyButton.FillCheckCostButton(OnClickConfirmButton, GetMarketText("buy_button"), deal.negotiationValue);
    }

    /// <summary>Shows how many items of the deal's kind the player has. Without such an item, the player can't accept a request.</summary>
    void ShowOwnedItemCount()
    {
        // the player's data can change while the page is closing, when no deal is selected any more
        if (Market.selectedNegotiation is null)
            return;

        var ownedItemCount = GameData.Inventory.itemsData.Count(MatchesDeal);
        textInInventoryAmount.Content = GetMarketText("in_inventory", ownedItemCount);
        sellButton.SetInteractable(ownedItemCount > 0);
    }

    /// <summary>Returns whether an item matches the deal's item in type, condition and appraisal status.</summary>
    static bool MatchesDeal(RuntimeItemData item)
    {
        var dealItem = Deal.itemData!;
        return item.itemConfigId == dealItem.itemConfigId && item.state == dealItem.state && item.appraisalStatus == dealItem.appraisalStatus;
    }

    void OnClickConfirmButton() => requests.RunUnlessBusy(AcceptNegotiation).Forget();

    /// <summary>Buys the offered item, or delivers the requested one. Shows a popup if another player has accepted the deal first.</summary>
    async Task AcceptNegotiation()
    {
        var deal = Deal;
        var isOffer = deal.negotiationType == TypeNegotiation.OFFER;
        if (isOffer && !GameData.Inventory.HasSpace())
        {
            InventoryFullPopup.Open();
            return;
        }

        SetInteractableCanvas(false);
        var tradedItem = isOffer ? deal.itemData! : GameData.Inventory.FindLeastUsefulItem(MatchesDeal)!;
        var result = await GlobalMarketRequests.RequestPostAcceptNegotiation(Market.playerBuildingId, deal, tradedItem.playerItemId);
        if (IsDestroyed)
            return;

        // lets the list of deals load again, because this deal has ended, even if another player was faster
        Market.boughtNegotiation = true;

        var isAccepted = result.TryGetResponse(out var response) && !response.negotiationFailed;
        if (isAccepted)
            CompleteDeal(deal);
        else
            HideLostDeal(deal);
    }

    void CompleteDeal(NegotiationSaveData deal)
    {
        HelperCore.TriggerAudio("hall_crate");
        if (deal.negotiationType == TypeNegotiation.OFFER)
            BoughtItemFlight.Start(layer: Object.Parent!, deal.itemData!.itemConfigId, from: item.Rect.WorldBounds.Centre, PlaceItemCount);
        Send(new OnGMNegotiationCompleted(deal, isMyNegotiation: false));
        ReturnToList(deal);
    }

    /// <summary>Places the number of the player's items in the header of the list of offers, to which the player returns. There it covers no seller's name.
    /// </summary>
    static void PlaceItemCount(SceneObject label)
    {
        label.PinAt(Anchor.Bottom, size: label.Rect!.Size, offset: new(0, GlobalMarketBuyNegotiationMenu.HeaderMiddleHeight));
        label.Rect!.Pivot = Anchor.Centre;
    }

    /// <summary>Tells the player that another player was faster, and removes the deal from the list.</summary>
    void HideLostDeal(NegotiationSaveData deal)
    {
        Market.AddSelectedNegotiationToIgnoreList();
        var menu = GlobalMarketData.GetMenuTypeByTypeNegotiation(deal.negotiationType);
        popupNegotiationAlreadyBeenDone.FillPopup(menu, deal.negotiationType);
    }

    /// <summary>Returns to the list of offers or of requests, depending on the deal.</summary>
    void ReturnToList(NegotiationSaveData deal) =>
        globalMarketNegotiationMenu.callbackChangeMenu(GlobalMarketData.GetMenuTypeByTypeNegotiation(deal.negotiationType));

    protected override void OnClickReturnButton() => ReturnToList(Deal);
}
