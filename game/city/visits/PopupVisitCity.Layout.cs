namespace Vantor.UI;

public partial class PopupVisitCity
{
    const float Width = 500;

    public UIPage page = null!;
    public Text ticketQuantity = null!;
    public TimerUI timer = null!;
    public SceneObject timerGroup = null!, freeVisitGroup = null!, paidVisitGroup = null!;
    public CostButtonUI costButton = null!;
    public ButtonUI moreTicketsButton = null!, freeVisitButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("visit").FillParent();
        return root.Add<PopupVisitCity>(popup =>
        {
            popup.page = root.Dialog(CityPanels.CityText("visit_title"), popup.Content, Width, Close).AsPage(CityPages.PopupVisit);
            popup.page.onEnterPage.Add(popup.FillView);
        }).page;
    }

    void Content(SceneObject panel)
    {
        panel.Emblem(Icons.Portrait("bus_city"), 190);
        panel.Text(CityPanels.CityText("visit_text"), Theme.Message);
        freeVisitGroup = panel.Column(free => free.Text(CityPanels.CityText("visit_free"), Theme.Message));
        paidVisitGroup = panel.Row(row =>
        {
            row.FlexibleSpace();
            var (_, number) = row.AmountLabel("bus_ticket", "tickets");
            ticketQuantity = number;
            timerGroup = row.Row(wait =>
            {
                wait.Text(CityPanels.CityText("next_ticket"), Theme.Label with { Wraps = false });
                timer = wait.Timer(124);
            }).CentreChildren();
            row.FlexibleSpace();
        }).CentreChildren();
        costButton = panel.CostButton("", name: "visit");
        costButton.buttonUI.PressOnEnter();
        freeVisitButton = panel.ActionButton(ButtonStyle.Buy,
            new LocalizedText(Texts.VisitAndMaintenance, VISIT_CITY_KEY), VisitCity, name: "free visit").PressOnEnter();
        moreTicketsButton = panel.ActionButton(ButtonStyle.See, new LocalizedText(Texts.VisitAndMaintenance, MORE_TICKETS_KEY), OpenMoreTickets).PressOnEnter();
    }
}
