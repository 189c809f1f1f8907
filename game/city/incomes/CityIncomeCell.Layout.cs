namespace Vantor.UI;

partial class CityIncomeCell
{
    public const float CellHeight = 100;

    public static readonly PooledTemplate<ReusableCell<CityIncomeData, IncomeCellsSharedData>> CellTemplate = new("income", static parent =>
    {
        var card = BuildingListCard.Build(parent, "income", CellHeight);
        return card.CardObject.Add<CityIncomeCell>(cell => cell.BuildContent(card));
    });

    void BuildContent(BuildingListCard card)
    {
        currentLevelElement = card.LevelView;
        nameText = card.NameText;
        var amountsRow = card.ContentArea.AddRow(spacing: Theme.SpacingM, name: "amounts").CentreChildrenVertically().FillParent();
        AddAmounts(amountsRow);

        // the picture of a statue takes the place of the building's picture at the left of the card
        const float StatueSize = 72;
        statueIcon = card.CardObject.AddEmptyPicture(StatueSize).PinAt(Anchor.Left, size: new(StatueSize), offset: new(18, 2));

        goButton = card.AddButton(ButtonStyle.Navigation, GoToBuilding, CityPanelFactory.GetCityText("go_there")).Object;
        collectButton = card.AddButton(ButtonStyle.Primary, OnCollectButton);
    }

    /// <summary>Adds the current income, the income per minute, and the building's state.</summary>
    void AddAmounts(SceneObject row)
    {
        currentAmountText = row.AddEmptyText(Theme.Number with { FontSize = 20 });
        currentAmountText.Object.SetSize(width: 186);
        collectPerMinuteText = row.AddEmptyText(Theme.Label with { FontSize = 17, Wraps = false });
        collectPerMinuteText.Object.SetSize(width: 96);

        // each of these parts is only shown when it applies
        AddRemainingTime(row);
        maximumObjects = [AddFullLabel(row)];
        AddDamageLabel(row);
    }

    void AddDamageLabel(SceneObject row)
    {
        maintenanceGroup = row.AddRow(spacing: 6, name: "damage").CentreChildrenVertically();
        maintenanceGroup.AddIcon("warning", 26);
        maintenanceText = maintenanceGroup.AddEmptyText(Theme.Label with { Wraps = false });
    }

    /// <summary>Adds the timer until the income can be collected, with a label above it.</summary>
    void AddRemainingTime(SceneObject row)
    {
        timerToCollect = row.AddTimer(width: 124);
        // the label is a child of the timer, so that it is hidden together with it
        timerToCollect.Object
            .AddText(CityPanelFactory.GetCityText("income_ready_in"), Theme.Label with { FontSize = 13, Align = TextAlign.Centre, Wraps = false })
            .PinAt(Anchor.Top, size: new(140, 18), offset: new(0, 18));
    }

    /// <summary>Adds the word "full" on an orange background.</summary>
    static SceneObject AddFullLabel(SceneObject row)
    {
        var label = row.AddChild("full").SetSize(90, 30);
        label.AddBackground(Theme.ActiveDisc with { FillColour = Theme.Orange, GradientBottomColour = Theme.OrangeBottom });
        label.AddText(CityPanelFactory.GetCityText("income_full"), Theme.CreateTextOnColour(16, Theme.OrangeEdge) with { Wraps = false }).FillParent(4);
        return label;
    }
}
