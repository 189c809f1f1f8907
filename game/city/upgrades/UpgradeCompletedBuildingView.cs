namespace Vantor;

/// <summary>Popup that shows a building's new level and what has improved.</summary>
public partial class UpgradeCompletedBuildingView : Component
{
    const string BUILDING_LEVEL_UP_KEY_LOCATION = "building_level_up", LEVEL_AMOUNT_KEY_LOCATION = "level_amount";
    const float CameraSeconds = 0.1f;

    static UpgradingBuildingData UpgradingBuilding => DataContainers.Get<RuntimeUpgradingBuildingScriptable>().Data;

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    public void FillMenu()
    {
        // adds the rewards of the upgrade to the shown balances only now, so that the player sees where they come from
        Send(new TriggerCheckAndUpdate());
        if (UpgradingBuilding.buildingSaveData is not { } building || building.GetBuildingData() is not { } level)
            return;

        titleUpgrade.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, BUILDING_LEVEL_UP_KEY_LOCATION),
            level.GetBuildingLocalizedName());
        currentLevel.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY_LOCATION), level.level);
        currentLevelIcon.ShowIcon(level.addressableId).Forget();
        Array.ForEach(benefitViews, static row => row.ResetBenefitView());
        if (level.GetBeforeLevelBuilding()?.Data is { } previousLevel)
            benefitViews.ShowImprovements((previousLevel, previousLevel.GetLastMinorLevel()), (level, 0), hideIfZero: true);

        // the button doesn't offer a return to the city if the upgrade was started inside a building, because the player stays there
        returnButtonText.Localize(new(TextTables.City, UpgradingBuilding.upgradeWithoutFeedback ? "fine" : "trash_back"));
        enterBuildingBt.SetActive(!UpgradingBuilding.upgradeWithoutFeedback && HelperCity.IsBuildingEnterable(level.buildingType)
            && level.settingsBuildingPath?.Data.featureBuilding == true);
    }

    public void CloseAndReturnCity()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        var isInCity = !UpgradingBuilding.upgradeWithoutFeedback;
        UpgradingBuilding.ResetSelected();
        if (!isInCity)
            return;

        City.ResetSelectedBuilding(null, editCityStatus: true);
        HelperCity.ReturnCity(DataContainers.Get<RuntimeCityReferencesScriptable>(), null);
    }

    public void CloseAndEnterBuilding()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        var building = UpgradingBuilding.buildingSaveData;
        City.SetSelectedBuilding(City.GetBuildingViewByPlayerBuildingId(building?.playerBuildingId), changeCityStatus: true);
        DataContainers.Get<RuntimeSelectedSaveBuildingScriptable>().Data.SetSelectedSaveBuilding(building);
        UpgradingBuilding.ResetSelected();
        HelperCity.EnterBuilding(City, DataContainers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data, CameraSeconds);
    }
}
