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

    /// <summary>Position of the building on the screen while this page is open.</summary>
    public Vector2 buildingCameraOffset = new(0.73f, 0.53f);

    readonly Listeners listeners = new();

    /// <summary>When a popup closes and this page is still open, the camera returns to the building.</summary>
    protected override void OnCreated() => listeners.Add<TriggerClosePopup>(_ =>
    {
        if (subMenuPage.isPageEnabled)
            selectedBuilding?.FocusModelCamera(buildingCameraOffset);
    }).Add<OnPlayerDataChanged>(_ => upgradeNotification.SetActive(HasUpgradeNotification));

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void Fill()
    {
        if (GameData.City.SelectedBuilding is not { } building)
        {
            Close();
            return;
        }

        selectedBuilding = building;
        (buildingNameText.Content, buildingDescriptionText.Content) = (building.GetBuildingLocalizedName(), building.GetBuildingLocalizedDescription());
        SetButtons(building);
        SetUpgradeContent(building);
        buttons.SetActive(Array.Exists([archiveButton, enterButton, seeBuildButton, customizeButton, upgradeButton, benefitsButton],
            static one => one is { IsActiveSelf: true, Parent.IsActiveSelf: true }));
        SetCollectInfo(building);
        SetNetworth(building);
        SetMaintenance(building).Forget();
        building.FocusModelCamera(buildingCameraOffset);
    }

    void SetButtons(BuildingView building)
    {
        var isNormal = building.GetBuildingStatus() == BuildingStatus.NORMAL;
        archiveButton.SetActive(isNormal && CanBeStored(building));
        enterButton.SetActive(isNormal && HelperCity.IsBuildingEnterable(building.GetBuildingType()) && building.IsFeatureBuilding());
        seeBuildButton.SetActive(building.GetBuildingStatus() == BuildingStatus.BUILDING);
        SetCustomizeButton(building);
    }

    void SetUpgradeContent(BuildingView building)
    {
        levelText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.GetBuildingLevel());
        var canUpgrade = building.GetBuildingType() != BuildingType.STATUE_SQUARE && CanUpgrade(building);
        upgradeContent.SetActive(canUpgrade && building.GetBuildingStatus() is not (BuildingStatus.BROKEN or BuildingStatus.BUILDING));
        upgradeButton.SetActive(building.GetBuildingStatus() == BuildingStatus.NORMAL);
        upgradeNotification.SetActive(canUpgrade && HasUpgradeNotification);
        benefitsButton.SetActive(!canUpgrade && HelperCity.ShouldShowBenefitsButton(building.GetSettingBuildingPath(), building.GetBuildingLevel())
            && building.settingsBuilding?.Data.benefitsData.Length > 0);
    }

    /// <summary>Shows how much income the building produces, and in how many minutes.</summary>
    void SetCollectInfo(BuildingView building)
    {
        var income = building.HasCollect() && building.buildingSaveData is { } record
            ? building.settingsBuilding?.Data.GetCollectDataBenefitsValues(record.minorLevel, roundAmount: true) : null;
        collectPerTimeContent.SetActive(income is not null);
        if (income is null)
            return;

        collectText.Content = HelperCore.GetRewardText(
            new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = income.collectType, value = (int)MathF.Floor(income.amount) }) ?? "";
        timeText.Content = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME)}{income.timeMin.ToString(CultureInfo.InvariantCulture)}m";
    }

    /// <summary>Shows the building's net worth and the highest one that it can reach.</summary>
    void SetNetworth(BuildingView building)
    {
        var settings = GameData.Get<SettingsNetworthConfigScriptable>().Data;
        var last = building.GetBuildingType() is BuildingType.DECORATION or BuildingType.STATUE_SQUARE ? null
            : building.settingsBuilding?.Data.GetLastLevelBuilding()?.Data;
        var maxNetworth = last is { level: > 1 } ? settings.GetBuildingsNetworth(last.networth + last.GetNwFromMinorLevels(last.GetLastMinorLevel())) : 0;
        var networth = building.buildingSaveData is { } record ? settings.GetBuildingNetworth(record) : 0;
        networthBar.SetValues(networth, maxNetworth == 0 ? networth : maxNetworth, showMax: maxNetworth != 0);
    }

    async Task SetMaintenance(BuildingView building)
    {
        var isDamaged = building.GetBuildingStatus() == BuildingStatus.MAINTENANCE;
        repairButton.Object.SetActive(isDamaged);
        normalObj.ForEach(one => one.SetActive(!isDamaged));
        maintenanceObj.ForEach(one => one.SetActive(isDamaged));
        if (!isDamaged || !FillRepairButton(building))
            return;

        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed && subMenuPage.isPageEnabled && selectedBuilding == building)
            Send(new TriggerChangeSubPage(MaintenanceSubPage));
    }

    // --- buttons

    public void EnterBuilding()
    {
        if (selectedBuilding is not { } building || !HelperCity.IsBuildingEnterable(building.GetBuildingType()))
        {
            Log.Error("Error: can't enter in a decoration building");
            return;
        }

        enterButton.SetActive(false);
        building.FocusModelCamera();
        Send(new TriggerChangePage(building.GetBuildingPage()));
        GameData.City.DeselectBuilding();
    }

    public void EnterPageBuild() => CityPages.OpenPage(CityPages.ConstructionTimer);

    public override void ArchiveBuilding()
    {
        HelperCity.ReturnCameraToCity();
        base.ArchiveBuilding();
    }

    public void EnterUpgrade()
    {
        if (OpenUpgrades(Close, CityPages.BuildingSubMenu))
            selectedBuilding?.FocusModelCamera();
    }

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
