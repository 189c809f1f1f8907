namespace Vantor.UI;

/// <summary>Row for a building that can be upgraded. It shows what the next level requires and has a button that leads to the building.</summary>
public sealed class CityUpgradesCell : FancyScrollRectCell<BuildingSaveData, ScrollListSharedData>
{
    const string UPGRADING_KEY = "upgrading", READY_KEY = "ready";

    public const float CellHeight = 122;

    const float RowHeight = 32, PriceWidth = 150;

    static readonly TextStyle affordablePriceStyle = Theme.Number with { FontSize = 20, Align = TextAlign.Centre },
        unaffordablePriceStyle = affordablePriceStyle with { Colour = Theme.Red };

    public static readonly PooledTemplate<ReusableCell<BuildingSaveData, ScrollListSharedData>> CellTemplate = new("upgrade", static parent =>
    {
        var card = BuildingListCard.Build(parent, "upgrade", CellHeight);
        return card.CardObject.Add<CityUpgradesCell>(cell => cell.BuildContent(card));
    });

    public SceneObject upgradingGroup = null!, majorUpgradeGroup = null!,
        minorLevelGroup = null!, goButton = null!, upgradeButton = null!, completeButton = null!, tooExpensiveIcon = null!;
    public SceneObject[] maxLevelObjects = [];
    public CostBuildingView[] costBuildingViews = [];
    public RequirementBuildingView[] requirementBuildingViews = [];
    public UpgradeBarController minorBar = null!;
    public BuildingLevelElement currentLevelElement = null!;
    public Text buildingName = null!, upgradingText = null!, priceText = null!, improvementText = null!;

    BuildingSaveData building = null!;

    void BuildContent(BuildingListCard card)
    {
        currentLevelElement = card.LevelView;
        buildingName = card.NameText;
        BuildNextLevelPart(card.ContentArea);
        BuildMinorLevelPart(card.ContentArea);

        var highestLevelText = card.ContentArea.AddText(CityPanelFactory.GetCityText("highest_level"), Theme.Label with { FontSize = 18, Wraps = false });
        highestLevelText.FillParent();
        maxLevelObjects = [highestLevelText.Object];

        // all buttons lead to the building, but their colours and texts tell what the player can do there
        goButton = card.AddButton(ButtonStyle.Navigation, GoToBuilding, CityPanelFactory.GetCityText("go_there")).Object;
        upgradeButton = card.AddButton(ButtonStyle.Primary, GoToBuilding, CityPanelFactory.GetCityText("go_there")).Object;
        completeButton = card.AddButton(ButtonStyle.Accent, GoToBuilding, new(TextTables.Common, READY_KEY)).Object;
    }

    /// <summary>Builds the part with the costs and requirements of the next major level.</summary>
    void BuildNextLevelPart(SceneObject contentArea)
    {
        majorUpgradeGroup = contentArea.AddChild("next level").FillParent();
        var rows = majorUpgradeGroup.AddColumn(spacing: 4).FillParent();
        costBuildingViews = rows.AddCostRows(BuildingListCard.ContentWidth, columns: 4, hasGoButtons: false, height: RowHeight);
        requirementBuildingViews = rows.AddRequirementRows(BuildingListCard.ContentWidth, columns: 4, height: RowHeight);
    }

    /// <summary>Builds the part with the progress of the minor levels, and the price and the improvements of the next one.</summary>
    void BuildMinorLevelPart(SceneObject contentArea)
    {
        minorLevelGroup = contentArea.AddColumn(spacing: Theme.SpacingXS, name: "steps").FillParent();
        AddProgressAndPrice(minorLevelGroup);
        improvementText = minorLevelGroup.AddEmptyText(Theme.Label with { FontSize = 16, Wraps = false });
        improvementText.Object.SetSize(height: 24);

        // this text replaces the price and the improvements during an upgrade
        upgradingGroup = minorLevelGroup.AddChild("under way").SetSize(height: 24);
        upgradingText = upgradingGroup.AddEmptyText(Theme.Label with { FontSize = 17, Wraps = false });
        upgradingText.FillParent();
    }

    /// <summary>Adds a row with a progress bar at the left, and the price of the next minor level at the right.</summary>
    void AddProgressAndPrice(SceneObject column)
    {
        var row = column.AddRow(spacing: Theme.SpacingS, name: "minor level row").CentreChildrenVertically();
        minorBar = row.AddUpgradeProgressBar();
        minorBar.Object.SetSize(grow: 1);
        priceText = row.AddEmptyText(affordablePriceStyle);
        priceText.Object.SetSize(PriceWidth, RowHeight);
        tooExpensiveIcon = priceText.Object.AddIcon("error", 22).Object.PinAt(Anchor.Right, size: new(22), offset: new(6, 0));
    }

    /// <summary>Shows a building with its minor levels, its next major level, or the remark that it has the highest level.</summary>
    public override void UpdateContent(BuildingSaveData building)
    {
        this.building = building;
        var level = building.GetBuildingData();
        ShowCurrentLevel(level);

        var isUpgrading = building.IsUpgradeInProgress();
        var isReady = isUpgrading && building.CheckEndDateTime();
        ShowUpgradeState(isUpgrading, isReady);

        // during an upgrade to a major level, the minor levels are shown with a full bar
        var showsMinorLevels = isUpgrading || building.IsDoingMinorLevels();
        minorLevelGroup.SetActive(showsMinorLevels);
        if (showsMinorLevels)
            ShowMinorLevels(level!, isUpgrading);

        var nextLevel = showsMinorLevels ? null : level?.GetNextLevelBuilding()?.Data;
        majorUpgradeGroup.SetActive(nextLevel is not null);
        if (nextLevel is not null)
            ShowNextLevel(nextLevel);

        var isHighestLevel = !showsMinorLevels && nextLevel is null;
        foreach (var part in maxLevelObjects)
            part.SetActive(isHighestLevel);
        ShowButton(isReady, canStartUpgrade: CanStartUpgradeTo(nextLevel));
    }

    /// <summary>Shows whether the upgrade to a major level is still running or ready to be completed. Hidden if there is no upgrade.</summary>
    void ShowUpgradeState(bool isUpgrading, bool isReady)
    {
        upgradingGroup.SetActive(isUpgrading);
        if (isUpgrading)
            upgradingText.Content = StringTables.Get(TextTables.Common, isReady ? READY_KEY : UPGRADING_KEY);
    }

    void ShowCurrentLevel(BuildingData? level)
    {
        currentLevelElement.Show(level);
        buildingName.Content = level?.GetBuildingLocalizedName() ?? "";
    }

    /// <summary>Shows the button that fits what the player can do with the building: complete its upgrade, start one, or only look at it.</summary>
    void ShowButton(bool isReady, bool canStartUpgrade)
    {
        completeButton.SetActive(isReady);
        upgradeButton.SetActive(canStartUpgrade);
        goButton.SetActive(!isReady && !canStartUpgrade);
    }

    static bool CanStartUpgradeTo(BuildingData? nextLevel) =>
        nextLevel is not null
        && GameData.Wallet.CheckCosts(nextLevel.finalCost)
        && GameData.PlayerStatus.CheckRequirements(nextLevel.requirementsData, GameData.Player.playerCity);

    /// <summary>Shows the progress of the minor levels. While the building is being upgraded to a major level, they are all complete.</summary>
    void ShowMinorLevels(BuildingData level, bool isUpgrading)
    {
        var minorLevelCount = level.GetLastMinorLevel();
        var reachedMinorLevel = isUpgrading ? minorLevelCount : building.minorLevel;
        minorBar.StartMinorBar(minorLevelCount, reachedMinorLevel);

        priceText.Object.SetActive(!isUpgrading);
        improvementText.Object.SetActive(!isUpgrading);

        // all minor levels of this level have the same price
        var minorLevelCosts = level.minorLevel?.costData;
        if (!isUpgrading && minorLevelCosts is not null)
            ShowNextMinorLevel(level, minorLevelCosts);
    }

    /// <summary>Shows the price of the next minor level, and what it improves.</summary>
    void ShowNextMinorLevel(BuildingData level, CostData[] costs)
    {
        var isAffordable = GameData.Wallet.CheckCosts(costs);
        priceText.Style = isAffordable ? affordablePriceStyle : unaffordablePriceStyle;
        tooExpensiveIcon.SetActive(!isAffordable);
        var coins = PlayerWalletData.GetSpecificCost(costs, CurrencyType.SC, defaultAsZero: true)!.price;
        priceText.Content = HelperConvertAndFormat.FormatNumberWithIcon(coins, EnumIcons.SC);

        var improvements = UpgradePageElementFactory.GetImprovementText(from: (level, building.minorLevel), to: (level, building.minorLevel + 1));
        improvementText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.UP)} {improvements}";
    }

    void ShowNextLevel(BuildingData next)
    {
        Array.ForEach(costBuildingViews, static row => row.ResetCostView());
        Array.ForEach(requirementBuildingViews, static row => row.ShowRequirementView(false));
        HelperCity.FillUpgradeCosts(next, costBuildingViews, canShowGoButton: false);
        HelperCity.FillUpgradeRequirements(next, requirementBuildingViews, goToBuilding: null, canShowGoButton: false, goToBuildingDirectly: true);
    }

    public void GoToBuilding() => HelperCity.GoToBuildingFromList(building.playerBuildingId).Forget();
}
