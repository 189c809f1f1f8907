namespace Vantor;

/// <summary>Handles upgrades of buildings: minor levels, which the player buys one by one, and major levels, which take time.</summary>
public sealed class CityUpgradeSystem : Component
{
    public PlayAudioData upgradeSound = new() { audioClip = AudioList.BUILDING_UPGRADE };
    public PlayAudioData upgradePlayerHouseSound = new() { audioClip = AudioList.MAP_PLAYER_HOUSE_UPGRADE };

    readonly Listeners listeners = new();
    bool doingCompleteUpgrade;

    protected override void OnCreated()
    {
        listeners.Add<TriggerUpgradeBuilding>(upgrade => SendUpgradeBuilding(upgrade).Forget())
            .Add<TriggerUpgradeMinorBuilding>(upgrade => SendMinorUpgradeBuilding(upgrade).Forget())
            .Add<TriggerUpgradeCompleteBuilding>(_ => SendCompleteUpgradeBuilding().Forget());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Starts the upgrade to the building's next major level.</summary>
    static async Task SendUpgradeBuilding(TriggerUpgradeBuilding upgrade)
    {
        if (GameData.UpgradingBuilding.buildingSaveData is not { } building)
            return;

        var (buysMissingParts, gemsForMissingParts) = upgrade;
        var price = building.GetBuildingData()?.GetNextLevelBuilding()?.Data.finalCost ?? [];
        var result = await GameData.PlayerCity.RequestPostUpgradeBuilding(building.playerBuildingId, buysMissingParts);
        if (!result.TryGetBuilding(out var upgradedBuilding))
            return;

        ReplaceBuildingRecord(upgradedBuilding);
        ReportPrice(price);

        var isInstantUpgrade = upgradedBuilding.endDateTime is null;
        if (isInstantUpgrade)
            CompleteUpgradeWhenPageCloses();

        // the player's balances only change after the building
        UpdatePlayerLevelAndBalances();
        Send(new OnUpgradeBuilding(upgradedBuilding, price, buysMissingParts, gemsForMissingParts, upgradedBuilding.GetTotalTimeToBuild()));
    }

    /// <summary>Makes the building's page send <see cref="TriggerUpgradeCompleteBuilding"/> when the player closes it.</summary>
    static void CompleteUpgradeWhenPageCloses() => GameData.UpgradingBuilding.SetForceUpgrade();

    /// <summary>Buys one or more minor levels of the building.</summary>
    static async Task SendMinorUpgradeBuilding(TriggerUpgradeMinorBuilding upgrade)
    {
        if (GameData.UpgradingBuilding.buildingSaveData is not { } building)
            return;

        // tells analytics for which building the player pays
        Send(new TriggerVirtualTransactionExtraInfo($"_{building.buildingType}_{building.level}"));

        var previousMinorLevel = building.minorLevel;
        var newMinorLevel = previousMinorLevel + upgrade.minorIncreased;
        var result = await GameData.PlayerCity.RequestPostMinorUpgradeBuilding(building.playerBuildingId, newMinorLevel);
        if (!result.TryGetBuilding(out var upgradedBuilding))
            return;

        ReplaceBuildingRecord(upgradedBuilding);
        var boughtLevelCount = upgradedBuilding.minorLevel - previousMinorLevel;
        var price = upgradedBuilding.GetBuildingData()?.minorLevel?.GetCumulativeCost(boughtLevelCount) ?? [];
        ReportPrice(price);
        UpdatePlayerLevelAndBalances();
        Send(new OnUpgradeMinorBuilding(upgradedBuilding));
    }

    /// <summary>Reports the price that the player has paid. The event itself takes no money.</summary>
    static void ReportPrice(CostData[] price) => Send(new TriggerDebitEvent(price));

    /// <summary>Applies the changes of the player's level and balances that came with the server's response and were stored until now.</summary>
    static void UpdatePlayerLevelAndBalances() => HelperCore.ApplyDelayedUpdates();

    /// <summary>Replaces a building's old record by the one from the server, in the saved data, the open menus and the building's view.</summary>
    static void ReplaceBuildingRecord(BuildingSaveData building)
    {
        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(building);
        GameData.PlayerCity.UpdateBuilding(building);
        GameData.SelectedBuilding.UpdateSelectedSaveBuilding(building);
        GameData.UpgradingBuilding.UpdateSelectedSaveBuilding(building);
        GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId)?.SetResponseUpgradeBuilding(building);
    }

    // --- completing an upgrade

    /// <summary>Completes the upgrade of a building. Shows its new level in the city, unless the player is inside a building.</summary>
    async Task SendCompleteUpgradeBuilding()
    {
        var building = GameData.UpgradingBuilding.buildingSaveData;
        if (doingCompleteUpgrade || building is null)
        {
            // there is no upgrade to complete, or it is already being completed
            OpenCityPageIfNoneIsOpen();
            return;
        }

        doingCompleteUpgrade = true;
        var isShown = !GameData.UpgradingBuilding.upgradeWithoutFeedback;
        var isFinalAnimationRunning = false;
        try
        {
            if (isShown)
                await HidePagesAndStartAnimation(building);
            isFinalAnimationRunning = await DoCompleteUpgrade(building, isShown);

            // ignores further requests to complete the upgrade for another second
            await Wait.Seconds(1);
        }
        finally
        {
            doingCompleteUpgrade = false;

            // the final animation opens the city's page again when it ends
            var arePagesStillHidden = isShown && !isFinalAnimationRunning;
            if (arePagesStillHidden && World.IsRunning)
                StopAnimationAndOpenCityPage(building);
        }
    }

    /// <summary>Hides all pages and popups. One frame later, moves the camera to the building and starts its animation.</summary>
    async Task HidePagesAndStartAnimation(BuildingSaveData building)
    {
        GameData.CityAnimation.BlockTaps();
        Send(new TriggerChangePage(CityPages.EmptyPage));
        Send(new TriggerClosePopup(closeAllPopups: true));
        await HelperCore.WaitAtLeastOneFrame();

        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_FEEDBACK);
        var isPlayerHouse = building.buildingType == BuildingType.PLAYER_HOUSE;
        var sound = isPlayerHouse ? upgradePlayerHouseSound : upgradeSound;
        Send(new TriggerAudio(sound));
        var view = GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId);
        view?.StartWaitingEffects();
        view?.FocusModelCamera();
    }

    static void StopAnimationAndOpenCityPage(BuildingSaveData building)
    {
        GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId)?.StopWaitingEffects();
        OpenCityPage();
    }

    /// <summary>Completes the upgrade on the server and shows the new level of the building.</summary>
    /// <param name="isShown">True if the player sees the city, so that the building's final animation is played.</param>
    /// <returns>True if the building's final animation is running. The player can use the city again when it ends.</returns>
    static async Task<bool> DoCompleteUpgrade(BuildingSaveData building, bool isShown)
    {
        // an upgrade that took no time is already complete on the server
        var isAlreadyComplete = building.endDateTime is null;
        var upgradedBuilding = isAlreadyComplete ? building : await CompleteOnServer(building.playerBuildingId);
        if (upgradedBuilding is null)
            return false;

        var view = GameData.City.GetBuildingViewByPlayerBuildingId(upgradedBuilding.playerBuildingId);
        if (isShown)
            view?.SetResponseCompleteUpgradeBuilding(upgradedBuilding);
        else
            UpdateWithoutAnimation(view, upgradedBuilding);

        Send(new OnUpgradeCompleteBuilding(upgradedBuilding, upgradedBuilding.GetTotalTimeToBuild()));
        return isShown && view is not null;
    }

    static void UpdateWithoutAnimation(BuildingView? view, BuildingSaveData upgradedBuilding)
    {
        view?.SetResponseUpgradeBuilding(upgradedBuilding);
        view?.CheckSpecificChanges(force: true);
    }

    /// <summary>Completes an upgrade on the server, and stores the building's new record. Returns null if the request failed.</summary>
    static async Task<BuildingSaveData?> CompleteOnServer(string playerBuildingId)
    {
        var result = await GameData.PlayerCity.RequestPostCompleteUpgradeBuilding(playerBuildingId);
        if (!result.TryGetBuilding(out var upgradedBuilding))
            return null;

        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(upgradedBuilding);
        GameData.PlayerCity.UpdateBuilding(upgradedBuilding);
        GameData.UpgradingBuilding.UpdateSelectedSaveBuilding(upgradedBuilding);
        return upgradedBuilding;
    }

    static void OpenCityPageIfNoneIsOpen()
    {
        if (!GameData.CityAnimation.IsRunning && CityPages.IsNoPageOpen)
            OpenCityPage();
    }

    /// <summary>Returns the camera to the city, opens the city's main page, and lets the city react to taps again.</summary>
    static void OpenCityPage()
    {
        BuildingView.ReturnCameraToCity();
        BuildingView.ReturnToMainMenu();
        GameData.CityAnimation.AllowTaps();
    }
}
