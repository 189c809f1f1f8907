namespace Vantor.UI;

partial class CityIncomeCell
{
    public const float Height = 100;

    public static readonly PooledTemplate<FancyCell<CityIncomeData, CityIncomeContext>> Card = new("income", static parent =>
    {
        var card = BuildingCard.Build(parent, "income", Height);
        return card.Body.Add<CityIncomeCell>(cell =>
        {
            cell.currentLevelElement = card.Level;
            cell.nameText = card.Name;
            cell.Amounts(card.Middle.Row(null, Theme.SpacingM, name: "amounts").CentreChildren().FillParent());
            cell.statueIcon = card.Body.Picture(null, 68);
            cell.statueIcon.Object.PinAt(new(0, 0.5f), new(72), new(18, 2));
            cell.goButton = card.Button(ButtonStyle.See, cell.GoToBuilding, CityPanels.CityText("go_there")).Object;
            cell.collectButton = card.Button(ButtonStyle.Buy, cell.OnCollectButton);
        });
    });

    void Amounts(SceneObject row)
    {
        currentAmountText = row.Text("", Theme.Number with { Size = 20 });
        currentAmountText.Object.SetSize(186);
        collectPerMinuteText = row.Text("", Theme.Label with { Size = 17, Wraps = false });
        collectPerMinuteText.Object.SetSize(96);
        timerToCollect = row.Timer(124);
        // this label belongs to the timer, which is shown only until the income can be collected
        timerToCollect.Object.Text(CityPanels.CityText("income_ready_in"), Theme.Label with { Size = 13, Align = TextAlign.Centre, Wraps = false }).Object
            .PinAt(new(0.5f, 1), new(140, 18), new(0, 18));
        var full = row.Child("full").SetSize(90, 30);
        full.AddBackground(Theme.DiscOn with { Fill = Theme.Orange, FillBelow = Theme.OrangeBelow });
        full.Text(CityPanels.CityText("income_full"), Theme.TextOnColour(16, Theme.OrangeEdge) with { Wraps = false }).Object.FillParent(4);
        maximumObjects = [full];
        maintenanceGroup = row.Row(null, 6, name: "damage").CentreChildren();
        maintenanceGroup.Icon("warning", 26);
        maintenanceText = maintenanceGroup.Text("", Theme.Label with { Wraps = false });
    }
}
