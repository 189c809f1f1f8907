namespace Vantor.UI;

/// <summary>Popup that sells bus tickets when the player has none left.</summary>
public sealed class PopupBuyTickets : Component
{
    const string DESCRIPTION_KEY = "visit_need_more_tickets_text", BUY_KEY = "buy_button", VIRTUAL_TRANSACTION_EXTRA_INFO = "Ticket";
    const float PopupWidth = 460;
    const int ProductCount = 2;

    public Text description = null!;
    public List<GameProductBuyButton> buyButtons = [];

    static StoreData Store => GameData.StoreSettings.storeData;

    static List<string> ProductIds => GameData.Get<SettingsVisitCityScriptable>().Data.ticketProductIds;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("tickets").FillParent();
        var popup = root.Add<PopupBuyTickets>();
        var page = root.AddDialog(CityPanelFactory.GetCityText("tickets_title"), popup.BuildContent, PopupWidth, close: ReturnToVisitPopup)
            .ConvertToPage(CityPages.BuyTicketsPopup);
        page.onEnterPage.Add(popup.FillView);
        return page;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.Get("bus_ticket"), size: 120);
        description = panel.AddPopupMessage();
        panel.AddRow(row =>
        {
            for (var index = 0; index < ProductCount; index++)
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
        const int UnknownCount = -1;
        var ticketCount = UnknownCount;
        foreach (var productId in ProductIds)
        {
            var tickets = Store.GetProductByID(productId)?.rewards.Find(static reward => reward.rewardSubType == nameof(CurrencyType.BUS_TICKET));
            if (tickets is null)
            {
                VtrLogger.LogException($"No ticket reward found on product {productId}");
                continue;
            }

            var differsFromPreviousProduct = ticketCount != UnknownCount && tickets.value != ticketCount;
            if (differsFromPreviousProduct)
                VtrLogger.LogException($"Inconsistent ticket rewards on product {productId}. Expected {ticketCount}, but was {tickets.value}");
            ticketCount = (int)tickets.value;
        }

        description.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VisitAndMaintenance, DESCRIPTION_KEY), ticketCount);
    }

    /// <summary>Shows one button for each product, and hides the others.</summary>
    void FillButtons()
    {
        buyButtons.ForEach(static button => button.Object.SetActive(false));
        var label = StringTables.Get(TextTables.Common, BUY_KEY);
        foreach (var (button, productId) in buyButtons.Zip(ProductIds))
        {
            button.Object.SetActive(true);
            button.SetProduct(productId, onBuySuccessCallback: ReturnToVisitPopup, extraInfo: VIRTUAL_TRANSACTION_EXTRA_INFO, textButton: label);
        }

        if (ProductIds.Count > buyButtons.Count)
            Log.Warning("Not enough buttons for all costs");
    }

    static void ReturnToVisitPopup()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        Send(new TriggerOpenPopup(CityPages.VisitPopup));
    }
}
