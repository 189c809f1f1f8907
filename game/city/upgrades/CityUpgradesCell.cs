namespace Vantor.UI;

/// <summary>Row for a building that can be upgraded. It shows what the next level requires and has a button that leads to the building.</summary>
public sealed class CityUpgradesCell : FancyScrollRectCell<BuildingSaveData, FancyScrollRectContext>
{
    const string UPGRADING_KEY = "upgrading", READY_KEY = "ready";

    public const float Height = 122;

    const float RowHeight = 32, PriceWidth = 150;

    static readonly TextStyle payable = Theme.Number with { Size = 20, Align = TextAlign.Centre }, lacking = payable with { Colour = Theme.Red };

    public static readonly PooledTemplate<FancyCell<BuildingSaveData, FancyScrollRectContext>> Card = new("upgrade", static parent =>
    {
        var card = BuildingCard.Build(parent, "upgrade", Height);
        return card.Body.Add<CityUpgradesCell>(cell => cell.Build(card));
    });

    public SceneObject upgradingGroup = null!, majorUpgradeGroup = null!,
        minorLevelGroup = null!, goButton = null!, upgradeButton = null!, completeButton = null!;
    public SceneObject[] maxLevelObjects = [];
    public CostBuildingView[] costBuildingViews = [];
    public RequirementBuildingView[] requirementBuildingViews = [];
    public UpgradeBarController minorBar = null!;
    public BuildingLevelElement currentLevelElement = null!;
    public Text buildingName = null!, upgradingText = null!, priceText = null!, gainText = null!;

    BuildingSaveData building = null!;

    static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    void Build(BuildingCard card)
    {
        currentLevelElement = card.Level;
        buildingName = card.Name;
        majorUpgradeGroup = card.Middle.Child("next level").FillParent();
        var rows = majorUpgradeGroup.Column(null, 4).FillParent();
        costBuildingViews = rows.CostRows(BuildingCard.ContentWidth, columns: 4, hasGoButtons: false, height: RowHeight);
        requirementBuildingViews = rows.RequirementRows(BuildingCard.ContentWidth, columns: 4, height: RowHeight);
        minorLevelGroup = card.Middle.Column(null, Theme.SpacingXS, name: "steps").FillParent();
        var minorLevelRow = minorLevelGroup.Row(null, Theme.SpacingS, name: "next step").CentreChildren();
        minorBar = minorLevelRow.UpgradeBar();
        minorBar.Object.SetSize(grow: 1);
        priceText = minorLevelRow.Text("", payable);
        priceText.Object.SetSize(PriceWidth, RowHeight);
        gainText = minorLevelGroup.Text("", Theme.Label with { Size = 16, Wraps = false });
        gainText.Object.SetSize(height: 24);
        upgradingGroup = minorLevelGroup.Child("under way").SetSize(height: 24);
        upgradingText = upgradingGroup.Text("", Theme.Label with { Size = 17, Wraps = false });
        upgradingText.Object.FillParent();
        var highest = card.Middle.Text(CityPanels.CityText("highest_level"), Theme.Label with { Size = 18, Wraps = false });
        highest.Object.FillParent();
        maxLevelObjects = [highest.Object];
        goButton = card.Button(ButtonStyle.See, GoToBuilding, CityPanels.CityText("go_there")).Object;
        upgradeButton = card.Button(ButtonStyle.Buy, GoToBuilding, CityPanels.CityText("go_there")).Object;
        completeButton = card.Button(ButtonStyle.Go, GoToBuilding, new(Texts.Base, READY_KEY)).Object;
    }

    public override void UpdateContent(BuildingSaveData building)
    {
        this.building = building;
        var level = building.GetBuildingData();
        currentLevelElement.Show(level);
        buildingName.Content = level?.GetBuildingLocalizedName() ?? "";
        var next = level?.GetNextLevelBuilding()?.Data;
        var (hasMinorLevelsLeft, isUpgrading) = (building.IsDoingMinorLevels(), building.IsUpgradeInProgress());
        var isReady = isUpgrading && building.CheckEndDateTime();
        var showsNextLevel = !hasMinorLevelsLeft && !isUpgrading && next is not null;
        minorLevelGroup.SetActive(hasMinorLevelsLeft || isUpgrading);
        upgradingGroup.SetActive(isUpgrading);
        majorUpgradeGroup.SetActive(showsNextLevel);
        foreach (var one in maxLevelObjects)
            one.SetActive(!hasMinorLevelsLeft && !isUpgrading && next is null);
        if (hasMinorLevelsLeft || isUpgrading)
            ShowSteps(level!, isUpgrading, isReady);
        if (showsNextLevel)
            ShowNext(next!);
        var isAffordable = showsNextLevel && Player.playerWallet.CheckCosts(next!.finalCost)
            && Player.playerStatus.CheckRequirements(next.requirementsData, Player.playerCity);
        completeButton.SetActive(isReady);
        upgradeButton.SetActive(isAffordable);
        goButton.SetActive(!isReady && !isAffordable);
    }

    void ShowSteps(BuildingData level, bool isUpgrading, bool isReady)
    {
        var minorLevelCount = level.GetLastMinorLevel();
        minorBar.StartMinorBar(minorLevelCount, isUpgrading ? minorLevelCount : building.minorLevel);
        upgradingText.Content = StringTables.Get(Texts.Base, isReady ? READY_KEY : UPGRADING_KEY);
        priceText.Object.SetActive(!isUpgrading);
        gainText.Object.SetActive(!isUpgrading);
        if (isUpgrading || level.minorLevel?.costData is not { } costs)
            return;
        priceText.Style = Player.playerWallet.CheckCosts(costs) ? payable : lacking;
        priceText.Content = HelperConvertAndFormat.FormatNumberWithIcon(
            PlayerWalletData.GetSpecificCost(costs, CurrencyType.SC, defaultAsZero: true)!.price, EnumIcons.SC);
        var improvements = UpgradePartFactory.GetImprovementText((level, building.minorLevel), (level, building.minorLevel + 1));
        gainText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.UP)} {improvements}";
    }

    void ShowNext(BuildingData next)
    {
        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        Array.ForEach(requirementBuildingViews, static row => row.ShowRequirementView(false));
        HelperCity.FillUpgradeCosts(next, costBuildingViews, canShowGoButton: false);
        HelperCity.FillUpgradeRequirements(next, requirementBuildingViews, goToBuilding: null, canShowGoButton: false, goToBuildingDirectly: true);
    }

    public void GoToBuilding() => HelperCity.GoToBuildingFromList(building.playerBuildingId).Forget();
}
