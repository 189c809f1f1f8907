namespace Vantor.UI;

/// <summary>The page that shows one of the player's own deals: before the player puts it on the market, while it is active, or after it has expired.</summary>
public sealed class GlobalMarketBaseNegotiationView : GlobalMarketDealPage
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public GlobalMarketPopupCancelNegotiation cancelDealPopup = null!;
    public Text textNegotiationFinalValue = null!, textTimeNegotiation = null!;
    public TimerUI timerDuration = null!;
    public ButtonUI confirmButton = null!, cancelButton = null!;

    public ViewStatus currentStatus { get; private set; } = ViewStatus.NONE;

    public static GlobalMarketBaseNegotiationView Build(SceneObject parent) => Build<GlobalMarketBaseNegotiationView>(parent, "deal");

    protected override void BuildContent(SceneObject column)
    {
        textNegotiationFinalValue = column.AddEmptyText(Theme.Heading with { FontSize = 28 });

        // shows only one of these: how long a new deal will stay on the market, or the remaining time of an active deal
        textTimeNegotiation = column.AddEmptyText(Theme.Body);
        timerDuration = column.AddTimer(width: 220);

        // the countdown goes on while the page is hidden
        timerDuration.stopOnDisable = false;

        // ShowButtons sets the labels
        column.AddFlexibleSpace();
        confirmButton = column.AddActionButton(ButtonStyle.Accent, label: "", OnClickConfirmButton, name: "confirm").PressOnEnterKey();
        cancelButton = column.AddActionButton(ButtonStyle.Secondary, label: "", OpenCancelPopup, name: "cancel");
    }

    void OpenCancelPopup() => cancelDealPopup.Open();

    public void FillMenu() => UpdateStatus();

    /// <summary>Shows the deal as its current status requires.</summary>
    void UpdateStatus()
    {
        var deal = Market.SelectedOwnDeal;
        currentStatus = GetStatus(deal);
        ShowItem(deal.itemData!, GetTitleKey(currentStatus, deal.negotiationType));

        // how much the player receives or pays after the tax
        var finalPrice = FormatCoins(deal.GetValueWithTax());
        textNegotiationFinalValue.Content = GetMarketText(InsertDealType("{0}_final_value_format", deal.negotiationType), finalPrice);

        ShowButtons(deal.negotiationType);
        ShowDuration(deal);
    }

    void ShowButtons(TypeNegotiation dealType)
    {
        // a deal that is on the market can only be cancelled
        confirmButton.Object.SetActive(currentStatus != ViewStatus.ACTIVE);
        confirmButton.SetText(GetMarketText(currentStatus == ViewStatus.EXPIRED ? "renew" : "send_off"));

        var cancelTextKey = currentStatus == ViewStatus.CREATE ? "discard" : InsertDealType("cancel_{0}_button", dealType);
        cancelButton.SetText(GetMarketText(cancelTextKey));
    }

    /// <summary>Shows the remaining time of an active deal. For any other deal, shows how long it will stay on the market.</summary>
    void ShowDuration(NegotiationSaveData deal)
    {
        var timeOnMarketText = textTimeNegotiation;
        timeOnMarketText.Content = GetTimeOnMarketText(deal.negotiationType);

        var isActive = currentStatus == ViewStatus.ACTIVE;
        timeOnMarketText.Object.SetActive(!isActive);
        timerDuration.Object.SetActive(isActive);
        if (isActive)
            timerDuration.SetTimer(deal.endDateTime, callback: UpdateStatus);
        else
            timerDuration.StopTimer();
    }

    static ViewStatus GetStatus(NegotiationSaveData deal)
    {
        if (Market.IsCreating)
            return ViewStatus.CREATE;

        var now = GameTimeController.GetServerCurrentTime();
        if (deal.HasExpired(now))
            return ViewStatus.EXPIRED;
        if (deal.IsActive(now))
            return ViewStatus.ACTIVE;

        // another player has accepted the deal
        return ViewStatus.NONE;
    }

    /// <summary>Returns the key of the page's title.</summary>
    static string GetTitleKey(ViewStatus status, TypeNegotiation dealType) => status switch
    {
        ViewStatus.CREATE => InsertDealType("new_{0}_title", dealType),
        ViewStatus.EXPIRED => InsertDealType("expired_{0}_title", dealType),
        _ => InsertDealType("active_{0}_title", dealType),
    };

    /// <summary>
    /// Puts a new deal on the market, or renews an expired one. If the player can no longer pay for a new deal, returns to the page for its price.
    /// </summary>
    void OnClickConfirmButton()
    {
        var deal = Market.SelectedOwnDeal;

        // the player may have spent coins since setting the price
        var isTooExpensive = currentStatus == ViewStatus.CREATE && !CanPayInAdvance(deal);
        if (isTooExpensive)
        {
            // removes the price, so that the page for the price suggests another one
            deal.negotiationValue = null;
            OnClickReturnButton();
            return;
        }

        SetInteractableCanvas(false);
        if (currentStatus == ViewStatus.EXPIRED)
            globalMarketNegotiationMenu.RenewNegotiation(Market.selectedSlot!).Forget();
        else
            globalMarketNegotiationMenu.AddNegotiation(itemOnScreen: item.Rect.WorldBounds.Centre).Forget();
    }

    /// <summary>Returns whether the player has the coins for a new deal. Only requested items are paid in advance.</summary>
    static bool CanPayInAdvance(NegotiationSaveData newDeal)
    {
        if (newDeal.negotiationType != TypeNegotiation.REQUISITION)
            return true;
        return GameData.Wallet.CheckCost(Currencies.CreateCost(CurrencyType.SC, newDeal.GetValueWithTax()));
    }

    /// <summary>Returns to the page for the price of a new deal, or to the list of the player's own deals.</summary>
    protected override void OnClickReturnButton()
    {
        var previousPageName = currentStatus == ViewStatus.CREATE
            ? GlobalMarketPageNames.GetNewDealPricePageName(Market.SelectedOwnDeal.negotiationType)
            : GlobalMarketPageNames.OwnDealList;
        Send(new TriggerChangeSubPage(previousPageName));
    }

    public enum ViewStatus
    {
        CREATE = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        NONE = 3,
    }
}
