namespace Vantor.UI;

/// <summary>The page of another player's deal: the player buys the offered item, or delivers the requested one.</summary>
public sealed class GlobalMarketBaseBuyNegotiationView : MarketSheet
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public GlobalMarketPopupNegotiationAlreadyBeenDone popupNegotiationAlreadyBeenDone = null!;
    public PersonTag owner = null!;
    public Text textNegotiation = null!, textNegotiationValue = null!, textInInventoryAmount = null!;
    public ButtonUI sellButton = null!;
    public CostButtonUI buyButton = null!;

    readonly OneAtATime requests = new();

    static NegotiationSaveData Deal => Market.selectedNegotiation!;

    static PlayerInventoryData Inventory => Containers.Get<RuntimePlayerInventoryScriptable>().Data;

    public static GlobalMarketBaseBuyNegotiationView Build(SceneObject page) => Build<GlobalMarketBaseBuyNegotiationView>(page, "other deal", static (sheet, column) =>
    {
        column.Row(row => sheet.owner = PersonTag.Build(row, 240), name: "owner");
        sheet.textNegotiation = column.Text("", Theme.Label);
        sheet.textNegotiationValue = column.Text("", Theme.Number with { Size = 30 });
        sheet.textInInventoryAmount = column.Text("", Theme.Body);
        column.Spring();
        sheet.buyButton = column.CostButton("", name: "buy");
        sheet.buyButton.CanBuy = static () => Inventory.HasSpace();
        sheet.sellButton = column.ActionButton(Style.Buy, new LocalizedText(Texts.GlobalMarket, "sell_button"), sheet.OnClickConfirmButton, name: "sell").Guarded();
    }, static sheet => sheet.OnClickReturnButton());

    public void FillMenu()
    {
        var (deal, isOffer) = (Deal, Deal.negotiationType == TypeNegotiation.OFFER);
        Show(deal.itemData!, KeyOf("buy_{0}_title", deal.negotiationType));
        owner.Fill(deal);
        var amount = GetSuitable().Count();
        textInInventoryAmount.Content = Say("in_inventory", amount);
        textNegotiation.Content = Say(KeyOf("buy_{0}_value", deal.negotiationType));
        textNegotiationValue.Content = Coins(deal.negotiationValue!.price);
        buyButton.Object.SetActive(isOffer);
        sellButton.Object.SetActive(!isOffer);
        if (isOffer)
            buyButton.FillCheckCostButton(OnClickConfirmButton, Say("buy_button"), deal.negotiationValue);
        else
            sellButton.SetInteractable(amount > 0);
    }

    /// <summary>Returns the player's items that match the deal's item in type, condition and appraisal status.</summary>
    static IEnumerable<RuntimeItemData> GetSuitable() =>
        Inventory.itemsData.Where(static own => own.itemConfigId == Deal.itemData!.itemConfigId && own.state == Deal.itemData.state && own.appraisalStatus == Deal.itemData.appraisalStatus);

    void OnClickConfirmButton() => requests.Do(AcceptNegotiation).Forget();

    async Task AcceptNegotiation()
    {
        var deal = Deal;
        var isOffer = deal.negotiationType == TypeNegotiation.OFFER;
        if (isOffer && !Inventory.HasSpace())
        {
            InventoryIsFull.Open();
            return;
        }
        SetInteractableCanvas(false);
        var answer = await GlobalMarketRequests.RequestPostAcceptNegotiation(Market.playerBuildingId, deal, (isOffer ? deal.itemData! : GetSuitable().First()).playerItemId);
        if (IsDestroyed)
            return;
        Market.boughtNegotiation = true;
        var menu = GlobalMarketData.GetMenuTypeByTypeNegotiation(deal.negotiationType);
        if (answer is { isSuccess: true, Result.negotiationFailed: false })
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
