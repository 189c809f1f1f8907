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
    bool CompletesUpgradeOnLeave => UpgradingBuilding is { buildingSaveData: not null, forceUpgrade: true };

    public override void FillMenu()
    {
        if (upgradeButton is { } button && button.Get<UpgradeBuildingNotification>() is null)
            button.AddUpgradeBadge();
        if (GetBuilding(buildingType) is not { } building)
            return;

        levelText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LOCALIZE_LEVEL_KEY), building.level);
        var path = building.GetBuildingData()?.settingsBuildingPath ?? BuildingDatabase.GetBuildingPathByBuildingType(buildingType);
        SetBenefitsButton(path, building.level);
        SetUpgradeButton(path, building.level);
    }

    public void SetBenefitsButton(SettingsData.SettingsBuildingPathScriptable? path, int level) =>
        benefitsButton?.SetActive(HelperCity.ShouldShowBenefitsButton(path, level));

    public void SetUpgradeButton(SettingsData.SettingsBuildingPathScriptable? path, int level) =>
        upgradeButton?.SetActive(HelperCity.ShouldShowUpgradeButton(path, level));

    public virtual void OpenUpgradeView()
    {
        UpgradingBuilding.SetSelectedSaveBuilding(GetBuilding(buildingType), LeaveBuilding, previousPageUpgrade);
        CityPages.OpenPopup(CityPages.UpgradePopup);
    }

    public void OpenBenefitView() => OpenUpgradeView();

    protected override void CloseWithoutFade()
    {
        if (CompletesUpgradeOnLeave)
            HelperCity.TriggerCompleteUpgrade();
        else
            base.CloseWithoutFade();
    }

    protected override void CloseAfterTransition()
    {
        if (!CompletesUpgradeOnLeave)
        {
            base.CloseAfterTransition();
            return;
        }

        OpenGates(static () =>
        {
            HelperCity.TriggerCompleteUpgrade();
            SendActionBeforeClose();
        }).Forget();
    }

    protected override void LoadSceneCompleteOperation(TriggerLoadScene load)
    {
        var upgrading = UpgradingBuilding;
        RunAfterCityLoad(load, () =>
        {
            if (upgrading is { buildingSaveData: not null, forceUpgrade: true })
                HelperCity.TriggerCompleteUpgrade();
        });
    }
}
