namespace Vantor.UI;

/// <summary>Popup that asks whether to visit another city. If the player can't pay for the visit, it offers more tickets.</summary>
public partial class PopupVisitCity : Component
{
    const string TICKET_QUANTITY_FORMAT = "{0}/{1}", VISIT_CITY_KEY = "visit_city_button", MORE_TICKETS_KEY = "visit_more_tickets_button";

    readonly Listeners listeners = new();
    CostData? costData;
    string playerId = "";
    CityVisitOrigin origin = CityVisitOrigin.NONE;
    Action? onVisit;
    readonly SingleTaskRunner visitRunner = new();

    static VisitCityData Visit => GameData.Get<RuntimeVisitCityScriptable>().Data;

    static int TicketLimit => GameData.EconomySettings.ticketLimits;

    CostData GetCostData => costData ??= GameData.Get<SettingsVisitCityScriptable>().Data.GetVisitCost();

    /// <summary>True if the visit costs nothing, or if the player's last ticket was spent on a visit that failed.</summary>
    bool IsFree
    {
        get
        {
            var hasSpentLastTicket = CityVisitExtensions.HasFailedVisitRequest && !GameData.Wallet.CheckCost(GetCostData);
            return GetCostData.price < 1 || hasSpentLastTicket;
        }
    }

    protected override void OnCreated() => listeners.Add<TriggerSetupVisit>(setup =>
    {
        playerId = setup.playerId;
        origin = setup.origin;
        onVisit = setup.onVisit;
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the player's tickets, and the button that the player can use: to pay, to visit for free, or to get more tickets.</summary>
    public void FillView()
    {
        ticketQuantity.Content = string.Format(TICKET_QUANTITY_FORMAT, GameData.Wallet.busTicket, TicketLimit);

        // below the limit, the player gets another ticket when the timer ends
        var getsMoreTickets = GameData.Wallet.busTicket < TicketLimit;
        timerGroup.SetActive(getsMoreTickets && !IsFree);
        if (getsMoreTickets)
            timer.SetTimer(GameData.Wallet.nextWinTicket, () => OnTimerEnded().Forget());

        FillButtons();
        freeVisitGroup.SetActive(IsFree);
        paidVisitGroup.SetActive(!IsFree);
    }

    /// <summary>Asks the server for the player's new ticket, and shows it.</summary>
    async Task OnTimerEnded()
    {
        await CityBuildingRequests.GetPlayerGameStateFocusedOnTickets();
        if (!IsDestroyed && page.isPageEnabled)
            FillView();
    }

    /// <summary>Shows one of three buttons: for a free visit, for a visit that the player pays, or for buying tickets.</summary>
    void FillButtons()
    {
        var canPay = GameData.Wallet.CheckCost(GetCostData);
        costButton.Object.SetActive(!IsFree && canPay);
        freeVisitButton.Object.SetActive(IsFree);
        moreTicketsButton.Object.SetActive(!IsFree && !canPay);
        costButton.FillCheckCostButton(VisitCity, StringTables.Get(TextTables.VisitAndMaintenance, VISIT_CITY_KEY), GetCostData);
    }

    /// <summary>Starts the visit. Further taps are ignored, so that they don't cost another ticket.</summary>
    public void VisitCity() => visitRunner.RunUnlessBusy(() => StartVisit(playerId, origin)).Forget();

    /// <summary>Goes to the city of a player. If the player is in another city, leaves that one first.</summary>
    async Task StartVisit(string playerId, CityVisitOrigin origin)
    {
        // the popup keeps its text while the gates close in front of it
        timer.StopTimer(timer.timerText?.Content);
        var wasInOtherCity = Visit.isVisiting;
        if (wasInOtherCity)
            Visit.FinishVisit();

        // tells the page that offered the visit, such as the ranking
        onVisit?.Invoke();
        onVisit = null;

        Visit.playerId = playerId;
        Visit.origin = origin;
        var hasArrived = await Visit.VisitCityAndReload();
        if (!hasArrived)
            await CityVisitExtensions.ExplainFailedVisit(mustReturnHome: wasInOtherCity);
    }

    public void OpenMoreTickets()
    {
        Close();
        CityPages.OpenPopup(CityPages.BuyTicketsPopup);
    }

    static void Close() => Send(new TriggerClosePopup(closeAllPopups: true));
}
