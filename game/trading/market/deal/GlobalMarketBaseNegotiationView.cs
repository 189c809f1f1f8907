namespace Vantor.UI;

/// <summary>The page that shows one of the player's own deals: before the player puts it on the market, while it is active, or after it has expired.</summary>
public sealed class GlobalMarketBaseNegotiationView : GlobalMarketDealPage
{
    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public GlobalMarketPopupCancelNegotiation cancelDealPopup = null!;
    public Text textNegotiationFinalValue = null!, textTimeNegotiation = null!;
    public TimerUI timerDuration = null!;
    public ButtonUI confirmButton = null!, cancelButton = null!;

    static readonly string[] titleKeyFormats = ["new_{0}_title", "active_{0}_title", "expired_{0}_title", "active_{0}_title"];

    public ViewStatus currentStatus { get; private set; } = ViewStatus.NONE;

    public static GlobalMarketBaseNegotiationView Build(SceneObject parent) => Build<GlobalMarketBaseNegotiationView>(parent, "deal", static (view, column) =>
    {
        view.textNegotiationFinalValue = column.AddEmptyText(Theme.Heading with { FontSize = 28 });
        view.textTimeNegotiation = column.AddEmptyText(Theme.Body);
        view.timerDuration = column.AddTimer(width: 220);
        view.timerDuration.stopOnDisable = false;
        column.AddFlexibleSpace();
        view.confirmButton = column.AddActionButton(ButtonStyle.Accent, "", view.OnClickConfirmButton, name: "confirm").PressOnEnterKey();
        view.cancelButton = column.AddActionButton(ButtonStyle.Secondary, "", view.OpenCancelPopup, name: "cancel");
    }, static view => view.OnClickReturnButton());

    void OpenCancelPopup() => cancelDealPopup.Open();

    public void FillMenu() => UpdateStatus();

    void UpdateStatus()
    {
        var deal = Market.SelectedDeal;
        var now = GameTimeController.GetServerCurrentTime();
        currentStatus = Market.IsCreating ? ViewStatus.CREATE : deal.HasExpired(now) ? ViewStatus.EXPIRED
            : deal.IsActive(now) ? ViewStatus.ACTIVE : ViewStatus.NONE;
        ShowItem(deal.itemData!, GetTextKey(titleKeyFormats[(int)currentStatus], deal.negotiationType));
        textNegotiationFinalValue.Content = GetMarketText(GetTextKey("{0}_final_value_format", deal.negotiationType), FormatCoins(deal.GetValueWithTax()));
        var isActive = currentStatus == ViewStatus.ACTIVE;
        textTimeNegotiation.Object.SetActive(!isActive);
        timerDuration.Object.SetActive(isActive);
        confirmButton.Object.SetActive(!isActive);

        // shows how long the deal will stay on the market after the player has put it there or renewed it
        textTimeNegotiation.Content = GetMarketText("stands_for",
            HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(MarketSettings.GetTimeDuration(deal.negotiationType) * 3600)));
        confirmButton.SetText(GetMarketText(currentStatus == ViewStatus.EXPIRED ? "renew" : "send_off"));
        cancelButton.SetText(GetMarketText(currentStatus == ViewStatus.CREATE ? "discard" : GetTextKey("cancel_{0}_button", deal.negotiationType)));
        if (isActive)
            timerDuration.SetTimer(deal.endDateTime, UpdateStatus);
        else
            timerDuration.StopTimer();
    }

    void OnClickConfirmButton()
    {
        var deal = Market.SelectedDeal;
        if (currentStatus == ViewStatus.CREATE && deal.negotiationType == TypeNegotiation.REQUISITION
            && !GameData.Wallet.CheckCost(Currencies.CreateCost(CurrencyType.SC, deal.GetValueWithTax())))
        {
            // returns to the page for the price, because the player has spent coins since setting the price and can no longer pay it
            deal.negotiationValue = null;
            OnClickReturnButton();
            return;
        }

        SetInteractableCanvas(false);
        (currentStatus == ViewStatus.EXPIRED
            ? globalMarketNegotiationMenu.RenewNegotiation(Market.selectedSlot!)
            : globalMarketNegotiationMenu.AddNegotiation()).Forget();
    }

    void OnClickReturnButton() => Send(new TriggerChangeSubPage(
        currentStatus == ViewStatus.CREATE
            ? GlobalMarketPageNames.GetNewDealPricePageName(Market.SelectedDeal.negotiationType)
            : GlobalMarketPageNames.OwnDealList));

    public enum ViewStatus
    {
        CREATE = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        NONE = 3,
    }
}
