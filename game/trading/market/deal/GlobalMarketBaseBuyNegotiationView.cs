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

    public static GlobalMarketBaseBuyNegotiationView Build(SceneObject parent) =>
        Build<GlobalMarketBaseBuyNegotiationView>(parent, "other deal", static (view, column) =>
        {
            column.AddRow(row => view.owner = DealPartnerLabel.Build(row, 240), name: "owner");
            view.textNegotiation = column.AddEmptyText(Theme.Label);
            view.textNegotiationValue = column.AddEmptyText(Theme.Number with { FontSize = 30 });
            view.textInInventoryAmount = column.AddEmptyText(Theme.Body);
            column.AddFlexibleSpace();
            view.buyButton = column.AddCostButton("", name: "buy");
            view.buyButton.CanBuy = static () => GameData.Inventory.HasSpace();
            view.sellButton = column.AddActionButton(ButtonStyle.Primary,
                new LocalizedText(TextTables.GlobalMarket, "sell_button"), view.OnClickConfirmButton, name: "sell").AddAccidentalTapGuard();
        }, static view => view.OnClickReturnButton());

    protected override void OnEnabled() => listeners.Add<OnPlayerDataChanged>(_ => ShowMatchingItemCount());

    protected override void OnDisabled() => listeners.RemoveAll();

    public void FillMenu()
    {
        var deal = Deal;
        var isOffer = Deal.negotiationType == TypeNegotiation.OFFER;
        ShowItem(deal.itemData!, GetTextKey("buy_{0}_title", deal.negotiationType));
        owner.ShowDealPartner(deal);
        ShowMatchingItemCount();
        textNegotiation.Content = GetMarketText(GetTextKey("buy_{0}_value", deal.negotiationType));
        textNegotiationValue.Content = FormatCoins(deal.negotiationValue!.price);
        buyButton.Object.SetActive(isOffer);
        sellButton.Object.SetActive(!isOffer);
        if (isOffer)
            buyButton.FillCheckCostButton(OnClickConfirmButton, GetMarketText("buy_button"), deal.negotiationValue);
    }

    /// <summary>Shows how many items the player has that match the deal. Without such an item, the player can't accept a request.</summary>
    void ShowMatchingItemCount()
    {
        // the deal is already null while the page is closing
        if (Market.selectedNegotiation is null)
            return;

        var matchingItemCount = GameData.Inventory.itemsData.Count(MatchesDeal);
        textInInventoryAmount.Content = GetMarketText("in_inventory", matchingItemCount);
        sellButton.SetInteractable(matchingItemCount > 0);
    }

    /// <summary>Returns whether an item matches the deal's item in type, condition and appraisal status.</summary>
    static bool MatchesDeal(RuntimeItemData item) => item.itemConfigId == Deal.itemData!.itemConfigId
        && item.state == Deal.itemData.state && item.appraisalStatus == Deal.itemData.appraisalStatus;

    void OnClickConfirmButton() => requests.RunUnlessBusy(AcceptNegotiation).Forget();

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
        var response = await GlobalMarketRequests.RequestPostAcceptNegotiation(Market.playerBuildingId, deal,
            (isOffer ? deal.itemData! : GameData.Inventory.FindLeastUsefulItem(MatchesDeal)!).playerItemId);
        if (IsDestroyed)
            return;

        Market.boughtNegotiation = true;
        var menu = GlobalMarketData.GetMenuTypeByTypeNegotiation(deal.negotiationType);
        if (response is { isSuccess: true, Result.negotiationFailed: false })
        {
            HelperCore.TriggerAudio("hall_crate");
            Send(new OnGMNegotiationCompleted(deal, false));
            globalMarketNegotiationMenu.callbackChangeMenu(menu);
            return;
        }

        Market.AddSelectedNegotiationToIgnoreList();
        popupNegotiationAlreadyBeenDone.FillPopup(menu, deal.negotiationType);
    }

    void OnClickReturnButton() => globalMarketNegotiationMenu.callbackChangeMenu(GlobalMarketData.GetMenuTypeByTypeNegotiation(Deal.negotiationType));
}
