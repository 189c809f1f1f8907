namespace Vantor.UI;

/// <summary>Popup that sells bus tickets when the player has none left.</summary>
public sealed class PopupBuyTickets : Component
{
    const string DESCRIPTION_KEY = "visit_need_more_tickets_text", BUY_KEY = "buy_button", VIRTUAL_TRANSACTION_EXTRA_INFO = "Ticket";
    const float Width = 460;
    const int Products = 2;

    public Text description = null!;
    public List<GameProductBuyButton> buyButtons = [];

    static StoreData Store => DataContainers.Get<SettingsIAPStoreScriptable>().Data.storeData;

    static List<string> ProductIds => DataContainers.Get<SettingsVisitCityScriptable>().Data.ticketProductIds;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("tickets").FillParent();
        var popup = root.Add<PopupBuyTickets>();
        var page = root.Dialog(CityPanels.CityText("tickets_title"), popup.Content, Width, ReturnToVisitPopup).AsPage(CityPages.PopupBuyTickets);
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void Content(SceneObject panel)
    {
        panel.Emblem(Icons.Get("bus_ticket"), 120);
        description = panel.Message();
        panel.Row(row =>
        {
            for (var index = 0; index < Products; index++)
                buyButtons.Add(GameProductBuyButton.Build(row, $"ticket {index + 1}"));
        });
    }

    public void FillView()
    {
        FillDescription();
        FillButtons();
    }

    /// <summary>Shows how many tickets a product gives. All products must give the same number, because there is only one text.</summary>
    void FillDescription()
    {
        var amount = -1;
        foreach (var id in ProductIds)
        {
            if (Store.GetProductByID(id)?.rewards.Find(static reward => reward.rewardSubType == nameof(CurrencyType.BUS_TICKET)) is not { } tickets)
            {
                VtrLogger.LogException($"No ticket reward found on product {id}");
                continue;
            }
            if (amount >= 0 && amount != tickets.value)
                VtrLogger.LogException($"Inconsistent ticket rewards on product {id}. Expected {amount}, but was {tickets.value}");
            amount = (int)tickets.value;
        }
        description.Content = TextFormat.Fill(StringTables.Get(Texts.VisitAndMaintenance, DESCRIPTION_KEY), amount);
    }

    void FillButtons()
    {
        buyButtons.ForEach(static button => button.Object.SetActive(false));
        foreach (var (button, id) in buyButtons.Zip(ProductIds))
        {
            button.Object.SetActive(true);
            button.Fill(id, ReturnToVisitPopup, VIRTUAL_TRANSACTION_EXTRA_INFO, StringTables.Get(Texts.Base, BUY_KEY));
        }
        if (ProductIds.Count > buyButtons.Count)
            Log.Warning("Not enough buttons for all costs");
    }

    static void ReturnToVisitPopup()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(CityPages.PopupVisit));
    }
}
