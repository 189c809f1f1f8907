namespace Vantor;

/// <summary>Base class of the pages inside buildings that have a button for upgrading the building.</summary>
public abstract class BaseUpgradeBuildingMenu : BaseBuildingMenu
{
    const string LOCALIZE_LEVEL_KEY = "level_amount";

    public AddressableScriptableReference<RuntimeUpgradingBuildingScriptable> runtimeUpgradingBuilding = new();
    public SceneObject? upgradeButton, benefitsButton;
    public Text? levelText;

    /// <summary>The name of the page that opens after the upgrade popup is closed. If it is empty, the current page stays open.</summary>
    public string previousPageUpgrade = "";

    UpgradingBuildingData UpgradingBuilding => runtimeUpgradingBuilding.Value.Data;

    /// <summary>Whether leaving this page completes an upgrade of the building.</summary>
    bool CompletesUpgradeOnLeave => MustCompleteUpgrade(UpgradingBuilding);

    static bool MustCompleteUpgrade(UpgradingBuildingData upgrading) => upgrading is { buildingSaveData: not null, forceUpgrade: true };

    /// <summary>
    /// Called each time the page appears. Shows the building's level, and the button for its upgrade or its benefits. An override calls this base method first.
    /// </summary>
    public override void FillMenu()
    {
        AddUpgradeBadgeOnce();
        var building = GetBuilding(buildingType);
        if (building is null)
            return;

        levelText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.level);

        // at the highest level, the button for the benefits takes the place of the upgrade button
        var settingsOfAllLevels = building.GetBuildingData()?.settingsBuildingPath ?? BuildingDatabase.GetBuildingPathByBuildingType(buildingType);
        SetBenefitsButton(settingsOfAllLevels, building.level);
        SetUpgradeButton(settingsOfAllLevels, building.level);
    }

    void AddUpgradeBadgeOnce()
    {
        var hasBadge = upgradeButton?.Get<UpgradeBuildingNotification>() is not null;
        if (!hasBadge)
            upgradeButton?.AddUpgradeBadge();
    }

    /// <summary>Shows the button for the building's benefits if the building has reached its highest level.</summary>
    public void SetBenefitsButton(SettingsData.SettingsBuildingPathScriptable? path, int level) =>
        benefitsButton?.SetActive(HelperCity.ShouldShowBenefitsButton(path, level));

    /// <summary>Shows the upgrade button if the building has a higher level.</summary>
    public void SetUpgradeButton(SettingsData.SettingsBuildingPathScriptable? path, int level) =>
        upgradeButton?.SetActive(HelperCity.ShouldShowUpgradeButton(path, level));

    /// <summary>Opens the popup with the building's next level. If the player starts the upgrade there, the popup also takes the player to the city.</summary>
    public virtual void OpenUpgradeView()
    {
        UpgradingBuilding.SetSelectedSaveBuilding(GetBuilding(buildingType), LeaveBuilding, previousPageUpgrade);
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    /// <summary>Opens the same popup as the upgrade button. At the highest level, it only shows the building's benefits.</summary>
    public void OpenBenefitView() => OpenUpgradeView();

    protected override void CloseWithoutFade()
    {
        if (CompletesUpgradeOnLeave)
            HelperCity.TriggerCompleteUpgrade();
        else
            base.CloseWithoutFade();
    }

    /// <summary>Called while closed gates cover the screen. Opens them, and completes an upgrade of the building in the city.</summary>
    protected override void CloseAfterTransition()
    {
        if (CompletesUpgradeOnLeave)
            OpenGates(onOpened: CompleteUpgradeInCity).Forget();
        else
            base.CloseAfterTransition();
    }

    static void CompleteUpgradeInCity()
    {
        HelperCity.TriggerCompleteUpgrade();
        ReportReturnToCity();
    }

    /// <summary>Called when the player leaves the building, before the city's scene is loaded. Completes an upgrade as soon as the city is shown.</summary>
    protected override void LoadSceneCompleteOperation(TriggerLoadScene load)
    {
        // this page is destroyed before the city is shown, so the function below can't use the page's properties
        var upgradingBuilding = UpgradingBuilding;
        RunAfterCityLoad(load, onCityShown: CompleteUpgrade);

        void CompleteUpgrade()
        {
            if (!MustCompleteUpgrade(upgradingBuilding))
                return;

            // the player may already be on the way into another building. A tap on the upgraded one completes the upgrade later
            var isCityShown = HelperCity.IsPlayerInCity && !GameData.City.enteringBuilding;
            if (isCityShown)
                HelperCity.TriggerCompleteUpgrade();
            else
                upgradingBuilding.ResetSelected();
        }
    }
}
