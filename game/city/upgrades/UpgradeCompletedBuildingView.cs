namespace Vantor;

/// <summary>Popup that shows a building's new level and what has improved.</summary>
public partial class UpgradeCompletedBuildingView : Component
{
    const string BUILDING_LEVEL_UP_KEY_LOCATION = "building_level_up", LEVEL_AMOUNT_KEY_LOCATION = "level_amount";
    const float CameraSeconds = 0.1f;

    public void FillMenu()
    {
        // adds the rewards of the upgrade to the shown balances only now, so that the player sees where they come from
        Send(new TriggerCheckAndUpdate());
        if (GameData.UpgradingBuilding.buildingSaveData is not { } building || building.GetBuildingData() is not { } level)
            return;

        titleUpgrade.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, BUILDING_LEVEL_UP_KEY_LOCATION),
            level.GetBuildingLocalizedName());
        currentLevel.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY_LOCATION), level.level);
        currentLevelIcon.ShowIcon(level.addressableId).Forget();
        Array.ForEach(benefitViews, static row => row.ResetBenefitView());
        if (level.GetBeforeLevelBuilding()?.Data is { } previousLevel)
            benefitViews.ShowImprovements((previousLevel, previousLevel.GetLastMinorLevel()), (level, 0), hideIfZero: true);

        // the button doesn't offer a return to the city if the upgrade was started inside a building, because the player stays there
        returnButtonText.Localize(new(TextTables.City, GameData.UpgradingBuilding.upgradeWithoutFeedback ? "fine" : "trash_back"));
        enterBuildingBt.SetActive(!GameData.UpgradingBuilding.upgradeWithoutFeedback && HelperCity.IsBuildingEnterable(level.buildingType)
            && level.settingsBuildingPath?.Data.featureBuilding == true);
    }

    public void CloseAndReturnCity()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        var isInCity = !GameData.UpgradingBuilding.upgradeWithoutFeedback;
        GameData.UpgradingBuilding.ResetSelected();
        if (!isInCity)
            return;

        GameData.City.DeselectBuilding();
        HelperCity.ReturnCity(GameData.Get<RuntimeCityReferencesScriptable>(), null);
    }

    public void CloseAndEnterBuilding()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        var building = GameData.UpgradingBuilding.buildingSaveData;
        GameData.City.SelectBuilding(GameData.City.GetBuildingViewByPlayerBuildingId(building?.playerBuildingId));
        GameData.SelectedBuilding.SetSelectedSaveBuilding(building);
        GameData.UpgradingBuilding.ResetSelected();
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, CameraSeconds);
    }
}
