namespace Vantor.UI;

public partial class PopupVisitCity
{
    const float PopupWidth = 500;

    public UIPage page = null!;
    public Text ticketQuantity = null!;
    public TimerUI timer = null!;
    public SceneObject timerGroup = null!, freeVisitGroup = null!, paidVisitGroup = null!;
    public CostButtonUI costButton = null!;
    public ButtonUI moreTicketsButton = null!, freeVisitButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("visit").FillParent();
        return root.Add<PopupVisitCity>(popup =>
        {
            popup.page = root.AddDialog(CityPanelFactory.GetCityText("visit_title"), popup.BuildContent, PopupWidth, Close)
                .ConvertToPage(CityPages.VisitPopup);
            popup.page.onEnterPage.Add(popup.FillView);
        }).page;
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddEmblem(Icons.GetModelPicture("bus_city"), size: 190);
        panel.AddText(CityPanelFactory.GetCityText("visit_text"), Theme.Message);

        // a message that the visit is free, or else the number of tickets
        freeVisitGroup = panel.AddColumn(free => free.AddText(CityPanelFactory.GetCityText("visit_free"), Theme.Message));
        paidVisitGroup = panel.AddRow(BuildTickets).CentreChildrenVertically();

        BuildButtons(panel);
    }

    /// <summary>Builds a button for each case: the player pays the visit, the visit is free, or the player needs more tickets.</summary>
    void BuildButtons(SceneObject panel)
    {
        // a player who taps the bus in the city twice could otherwise hit the first two buttons by accident
        costButton = panel.AddCostButton(label: "", name: "visit");
        costButton.buttonUI.PressOnEnterKey().AddAccidentalTapGuard();
        freeVisitButton = panel.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.VisitAndMaintenance, VISIT_CITY_KEY), VisitCity, name: "free visit").PressOnEnterKey().AddAccidentalTapGuard();

        moreTicketsButton = panel.AddActionButton(ButtonStyle.Navigation,
            new LocalizedText(TextTables.VisitAndMaintenance, MORE_TICKETS_KEY), OpenMoreTickets).PressOnEnterKey();
    }

    /// <summary>Builds the number of the player's tickets, and the time until the next one.</summary>
    void BuildTickets(SceneObject row)
    {
        row.AddFlexibleSpace();
        ticketQuantity = row.AddAmountLabel("bus_ticket", "tickets").Number;
        timerGroup = row.AddRow(nextTicket =>
        {
            nextTicket.AddText(CityPanelFactory.GetCityText("next_ticket"), Theme.Label with { Wraps = false });
            timer = nextTicket.AddTimer(width: 124);
        }).CentreChildrenVertically();
        row.AddFlexibleSpace();
    }
}
