namespace Vantor;

/// <summary>Popup that shows a building's new level and what has improved.</summary>
public partial class UpgradeCompletedBuildingView : Component
{
    const string BUILDING_LEVEL_UP_KEY_LOCATION = "building_level_up", LEVEL_AMOUNT_KEY_LOCATION = "level_amount", ReturnToCityKey = "trash_back";
    const float CameraSeconds = 0.1f;

    /// <summary>True if the player has upgraded the building in the city. False if this happened elsewhere, such as after an auction.</summary>
    static bool IsInCity => !GameData.UpgradingBuilding.upgradeWithoutFeedback;

    /// <summary>Shows the new level of the building whose upgrade was completed, and the rewards if the city hasn't shown them before.</summary>
    public void FillMenu()
    {
        LetRewardsStartOutsidePopup();
        AddRewardsToBalances();

        var newLevel = GameData.UpgradingBuilding.buildingSaveData?.GetBuildingData();
        if (newLevel is null)
            return;

        titleUpgrade.Content = TextFormat.FillPlaceholders(
            StringTables.Get(TextTables.Common, BUILDING_LEVEL_UP_KEY_LOCATION), newLevel.GetBuildingLocalizedName());
        currentLevel.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, LEVEL_AMOUNT_KEY_LOCATION), newLevel.level);
        currentLevelIcon.ShowIcon(newLevel.addressableId).Forget();
        ShowImprovements(newLevel);
        FillButtons(newLevel);
    }

    /// <summary>
    /// Lets the icons and amounts of the rewards appear at the left of the popup or, on a narrow screen, above it. There they don't cover its buttons.
    /// </summary>
    void LetRewardsStartOutsidePopup()
    {
        const float neededWidth = 300;
        var screenSize = World.Ui.ScreenSizeInPixels;
        var screenWidth = screenSize.X / Object.WorldScale.X;
        var widthAtLeft = (screenWidth - PopupWidth) / 2;
        var hasSpaceAtLeft = widthAtLeft >= neededWidth;

        // both positions are fractions of the screen. The first one is in the middle of the free space
        var atLeft = new Vector2(widthAtLeft / 2 / screenWidth, 0.5f);
        var abovePopup = new Vector2(0.5f, 0.82f);
        Send(new TriggerNextRewardScreenPosition(screenSize * (hasSpaceAtLeft ? atLeft : abovePopup)));
    }

    /// <summary>Adds the rewards of the upgrade to the shown balances, unless they have already flown there from the building.</summary>
    static void AddRewardsToBalances() => HelperCore.ApplyDelayedUpdates();

    void ShowImprovements(BuildingData level)
    {
        Array.ForEach(benefitViews, static row => row.ResetBenefitView());
        if (level.GetBeforeLevelBuilding()?.Data is { } previousLevel)
            benefitViews.ShowImprovements((previousLevel, previousLevel.GetLastMinorLevel()), (level, MinorLevel: 0), hideIfZero: true);
    }

    /// <summary>Offers to return to the city or to enter the building, unless the player is already inside a building and stays there.</summary>
    void FillButtons(BuildingData level)
    {
        returnButtonText.Localize(new(TextTables.City, IsInCity ? ReturnToCityKey : "fine"));

        var canBeEntered = HelperCity.IsBuildingEnterable(level.buildingType) && level.settingsBuildingPath?.Data.featureBuilding == true;
        enterBuildingBt.SetActive(IsInCity && canBeEntered);
    }

    /// <summary>Closes the popup. If it was opened in the city, moves the camera back from the building.</summary>
    public void CloseAndReturnCity()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));

        // ResetSelected also resets IsInCity
        var wasInCity = IsInCity;
        GameData.UpgradingBuilding.ResetSelected();
        if (!wasInCity)
            return;

        GameData.City.DeselectBuilding();
        HelperCity.ReturnCity(GameData.Get<RuntimeCityReferencesScriptable>(), callback: null);
    }

    /// <summary>Closes the popup, and enters the building.</summary>
    public void CloseAndEnterBuilding()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));

        // selects the building that EnterBuilding enters
        var building = GameData.UpgradingBuilding.buildingSaveData;
        var view = GameData.City.GetBuildingViewByPlayerBuildingId(building?.playerBuildingId);
        GameData.City.SelectBuilding(view);
        GameData.SelectedBuilding.SetSelectedSaveBuilding(building);

        GameData.UpgradingBuilding.ResetSelected();
        HelperCity.EnterBuilding(GameData.City, GameData.CityAnimation, CameraSeconds);
    }
}
