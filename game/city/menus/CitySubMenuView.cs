namespace Vantor;

/// <summary>Page with the description, income and net worth of one building. The camera shows this building beside the text.</summary>
public partial class CitySubMenuView : CityBuildingMenu
{
    public UIPage subMenuPage = null!;
    public SceneObject upgradeContent = null!, upgradeNotification = null!, benefitsButton = null!, seeBuildButton = null!, collectPerTimeContent = null!;
    public Text buildingNameText = null!, buildingDescriptionText = null!, levelText = null!, collectText = null!, timeText = null!;
    public ValueBar networthBar = null!;

    /// <summary>Objects that are shown only for a damaged building.</summary>
    public List<SceneObject> maintenanceObj = [];

    /// <summary>Objects that are shown only for an intact building.</summary>
    public List<SceneObject> normalObj = [];

    readonly Listeners listeners = new();

    protected override void OnCreated() => listeners
        .Add<TriggerClosePopup>(_ =>
        {
            // a popup may have moved the camera away from the building
            if (subMenuPage.isPageEnabled)
                selectedBuilding?.FocusModelCamera(BuildingMenuPartFactory.BuildingPositionNearPanel);
        })
        .Add<OnPlayerDataChanged>(_ => upgradeNotification.SetActive(HasUpgradeNotification));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the selected building. Closes the page if no building is selected.</summary>
    public void Fill()
    {
        if (GameData.City.SelectedBuilding is not { } building)
        {
            Close();
            return;
        }

        selectedBuilding = building;
        buildingNameText.Content = building.GetBuildingLocalizedName();
        buildingDescriptionText.Content = building.GetBuildingLocalizedDescription();
        SetButtons(building);
        SetUpgradeContent(building);
        HideEmptyButtonRow();

        SetCollectInfo(building);
        SetNetworth(building);
        SetMaintenance(building).Forget();
        building.FocusModelCamera(BuildingMenuPartFactory.BuildingPositionNearPanel);
    }

    void SetButtons(BuildingView building)
    {
        var isIntact = building.GetBuildingStatus() == BuildingStatus.NORMAL;
        archiveButton.SetActive(isIntact && CanBeStored(building));
        enterButton.SetActive(isIntact && CanBeEntered(building));
        seeBuildButton.SetActive(building.GetBuildingStatus() == BuildingStatus.BUILDING);
        SetCustomizeButton(building);
    }

    void HideEmptyButtonRow()
    {
        // the upgrade button is also hidden if the object around it is
        var hasUpgradeButton = upgradeButton.IsActiveSelf && upgradeContent.IsActiveSelf;
        SceneObject[] otherButtons = [archiveButton, enterButton, seeBuildButton, customizeButton, benefitsButton];
        buttons.SetActive(hasUpgradeButton || Array.Exists(otherButtons, static button => button.IsActiveSelf));
    }

    /// <summary>
    /// Shows the building's level and the button for upgrades. After the last upgrade, a button for the building's benefits takes its place.
    /// </summary>
    void SetUpgradeContent(BuildingView building)
    {
        levelText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.GetBuildingLevel());

        // the player upgrades the statue of a statue square, and not the square
        var isStatueSquare = building.GetBuildingType() == BuildingType.STATUE_SQUARE;
        var hasNextLevel = !isStatueSquare && CanUpgrade(building);
        ShowUpgradeButton(hasNextLevel, building.GetBuildingStatus());

        var hasBenefits = building.settingsBuilding?.Data.benefitsData.Length > 0;
        var isAtHighestLevel = HelperCity.ShouldShowBenefitsButton(building.GetSettingBuildingPath(), building.GetBuildingLevel());
        benefitsButton.SetActive(!hasNextLevel && hasBenefits && isAtHighestLevel);
    }

    void ShowUpgradeButton(bool hasNextLevel, BuildingStatus status)
    {
        // this row is the place of the upgrade button, and remains empty while a building is damaged
        var isBuilt = status is not (BuildingStatus.BROKEN or BuildingStatus.BUILDING);
        upgradeContent.SetActive(hasNextLevel && isBuilt);
        upgradeButton.SetActive(status == BuildingStatus.NORMAL);
        upgradeNotification.SetActive(hasNextLevel && HasUpgradeNotification);
    }

    /// <summary>Shows how much income the building produces, and in how many minutes.</summary>
    void SetCollectInfo(BuildingView building)
    {
        var income = GetIncome(building);
        collectPerTimeContent.SetActive(income is not null);
        if (income is null)
            return;

        var wholeAmount = (int)MathF.Floor(income.amount);
        var reward = new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = income.collectType, value = wholeAmount };
        collectText.Content = HelperCore.GetRewardText(reward) ?? "";

        var clockIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME);
        var minutes = income.timeMin.ToString(CultureInfo.InvariantCulture);
        timeText.Content = $"{clockIcon}{minutes}m";
    }

    /// <summary>Returns the income of a building at its current level; null if it has none.</summary>
    static CollectData? GetIncome(BuildingView building)
    {
        var record = building.buildingSaveData;
        if (!building.HasCollect() || record is null)
            return null;

        return building.settingsBuilding?.Data.GetCollectDataBenefitsValues(record.minorLevel, roundAmount: true);
    }

    /// <summary>Shows the building's net worth and the highest one that it can reach.</summary>
    void SetNetworth(BuildingView building)
    {
        var settings = GameData.Get<SettingsNetworthConfigScriptable>().Data;
        var networth = building.buildingSaveData is null ? 0 : settings.GetBuildingNetworth(building.buildingSaveData);
        var maxNetworth = GetMaxNetworth(building, settings);
        networthBar.ResetForNewSubject(building.GetPlayerBuildingId() ?? "");

        // without a maximum, the bar shows only the current net worth
        networthBar.SetValues(networth, maxNetworth ?? networth, showMax: maxNetworth is not null);
    }

    /// <summary>Returns the net worth of a building at its highest level; null if the building can't be upgraded or gives no net worth.</summary>
    static int? GetMaxNetworth(BuildingView building, NetworthConfigData settings)
    {
        if (building.GetBuildingType() is BuildingType.DECORATION or BuildingType.STATUE_SQUARE)
            return null;

        var lastLevel = building.settingsBuilding?.Data.GetLastLevelBuilding()?.Data;
        if (lastLevel is null || lastLevel.level <= 1)
            return null;

        var networthOfMinorLevels = lastLevel.GetNwFromMinorLevels(lastLevel.GetLastMinorLevel());
        // multiplies the net worth by a factor from the settings
        var maxNetworth = settings.GetBuildingsNetworth(lastLevel.networth + networthOfMinorLevels);
        return maxNetworth == 0 ? null : maxNetworth;
    }

    /// <summary>Shows the damage and the price of the repair, if the building is damaged.</summary>
    async Task SetMaintenance(BuildingView building)
    {
        var isDamaged = building.GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        repairButton.Object.SetActive(isDamaged);
        normalObj.ForEach(part => part.SetActive(!isDamaged));
        maintenanceObj.ForEach(part => part.SetActive(isDamaged));
        if (!isDamaged)
            return;

        var hasPrice = FillRepairButton(building);
        if (hasPrice)
            await OpenMaintenanceSubPage(subMenuPage, building);
    }

    // --- buttons

    /// <summary>Opens the page inside the building, which replaces this one.</summary>
    public void EnterBuilding()
    {
        var building = selectedBuilding;
        if (building is null || !HelperCity.IsBuildingEnterable(building.GetBuildingType()))
        {
            Log.Error("Error: can't enter in a decoration building");
            return;
        }

        enterButton.SetActive(false);
        building.FocusModelCamera();
        var pageInside = building.GetBuildingPage();
        Send(new TriggerChangePage(pageInside));
        GameData.City.DeselectBuilding();
    }

    public void EnterPageBuild() => CityPages.OpenPage(CityPages.ConstructionTimer);

    public override void ArchiveBuilding()
    {
        HelperCity.ReturnCameraToCity();
        base.ArchiveBuilding();
    }

    public void EnterUpgrade() => OpenUpgrades(callbackClose: Close, previousPage: CityPages.BuildingSubMenu);

    /// <summary>Closes the page. If the building's upgrade was postponed until then, completes it.</summary>
    public void Close()
    {
        GameData.City.DeselectBuilding();
        if (GameData.UpgradingBuilding is { buildingSaveData: not null, forceUpgrade: true })
            Send(new TriggerUpgradeCompleteBuilding());
        else
            ReturnToCity();
    }
}
