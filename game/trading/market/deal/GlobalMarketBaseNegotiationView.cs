namespace Vantor.UI;

/// <summary>The page of one of the player's deals: before it is sent off, while it is active, or after it has expired.</summary>
public sealed class GlobalMarketBaseNegotiationView : GlobalMarketDealPage
{
    public enum ViewStatus
    {
        CREATE = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        NONE = 3,
    }

    public GlobalMarketNegotiationMenu globalMarketNegotiationMenu = null!;
    public GlobalMarketPopupCancelNegotiation popupCancel = null!;
    public Text textNegotiationFinalValue = null!, textTimeNegotiation = null!;
    public TimerUI timerDuration = null!;
    public ButtonUI confirmButton = null!, cancelButton = null!;

    static readonly string[] titles = ["new_{0}_title", "active_{0}_title", "expired_{0}_title", "active_{0}_title"];

    public ViewStatus currentStatus { get; private set; } = ViewStatus.NONE;

    public static GlobalMarketBaseNegotiationView Build(SceneObject page) => Build<GlobalMarketBaseNegotiationView>(page, "deal", static (sheet, column) =>
    {
        sheet.textNegotiationFinalValue = column.Text("", Theme.Heading with { Size = 28 });
        sheet.textTimeNegotiation = column.Text("", Theme.Body);
        sheet.timerDuration = column.Timer(220);
        sheet.timerDuration.stopOnDisable = false;
        column.FlexibleSpace();
        sheet.confirmButton = column.ActionButton(ButtonStyle.Go, "", sheet.OnClickConfirmButton, name: "confirm").PressOnEnter();
        sheet.cancelButton = column.ActionButton(ButtonStyle.Secondary, "", sheet.OpenCancelPopup, name: "cancel");
    }, static sheet => sheet.OnClickReturnButton());

    void OpenCancelPopup() => popupCancel.Open();

    public void FillMenu() => UpdateStatus();

    void UpdateStatus()
    {
        var (deal, now) = (Market.Deal, GameTimeController.GetServerCurrentTime());
        currentStatus = Market.IsCreating ? ViewStatus.CREATE : deal.HasExpired(now) ? ViewStatus.EXPIRED
            : deal.IsActive(now) ? ViewStatus.ACTIVE : ViewStatus.NONE;
        ShowItem(deal.itemData!, GetTextKey(titles[(int)currentStatus], deal.negotiationType));
        textNegotiationFinalValue.Content = GetText(GetTextKey("{0}_final_value_format", deal.negotiationType), FormatCoins(deal.GetValueWithTax()));
        var isUnderway = currentStatus == ViewStatus.ACTIVE;
        textTimeNegotiation.Object.SetActive(!isUnderway);
        timerDuration.Object.SetActive(isUnderway);
        confirmButton.Object.SetActive(!isUnderway);
        // a renewed deal lasts as long as a new one
        textTimeNegotiation.Content = GetText("stands_for",
            HelperConvertAndFormat.SecondsToTimeText((int)MathF.Ceiling(Rules.GetTimeDuration(deal.negotiationType) * 3600)));
        confirmButton.SetText(GetText(currentStatus == ViewStatus.EXPIRED ? "renew" : "send_off"));
        cancelButton.SetText(GetText(currentStatus == ViewStatus.CREATE ? "discard" : GetTextKey("cancel_{0}_button", deal.negotiationType)));
        if (isUnderway)
            timerDuration.SetTimer(deal.endDateTime, UpdateStatus);
        else
            timerDuration.StopTimer();
    }

    void OnClickConfirmButton()
    {
        var deal = Market.Deal;
        if (currentStatus == ViewStatus.CREATE && deal.negotiationType == TypeNegotiation.REQUISITION
            && !DataContainers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(Currencies.CreateCost(CurrencyType.SC, deal.GetValueWithTax())))
        {
            // the player has spent the coins since he set the price, so he must set it again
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
        currentStatus == ViewStatus.CREATE ? GlobalMarketPageNames.Price(Market.Deal.negotiationType) : GlobalMarketPageNames.OwnDeals));
}
