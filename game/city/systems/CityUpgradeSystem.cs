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

    static async Task SendUpgradeBuilding(TriggerUpgradeBuilding upgrade)
    {
        if (GameData.UpgradingBuilding.buildingSaveData is not { } building)
            return;

        var price = building.GetBuildingData()?.GetNextLevelBuilding()?.Data.finalCost ?? [];
        var answer = await GameData.PlayerCity.RequestPostUpgradeBuilding(building.playerBuildingId, upgrade.boughtHc);
        if (ApplyResponse(answer) is not { } upgradedBuilding)
            return;

        Send(new TriggerDebitEvent(price));

        // an upgrade that takes no time is completed when the building's page closes
        if (upgradedBuilding.endDateTime is null)
            GameData.UpgradingBuilding.SetForceUpgrade();
        Send(new TriggerCheckAndUpdate());
        Send(new OnUpgradeBuilding(upgradedBuilding, price, upgrade.boughtHc, upgrade.boughtHcValue, upgradedBuilding.GetTotalTimeToBuild()));
    }

    static async Task SendMinorUpgradeBuilding(TriggerUpgradeMinorBuilding upgrade)
    {
        if (GameData.UpgradingBuilding.buildingSaveData is not { } building)
            return;

        var previousMinorLevel = building.minorLevel;
        Send(new TriggerVirtualTransactionExtraInfo($"_{building.buildingType}_{building.level}"));
        var answer = await GameData.PlayerCity.RequestPostMinorUpgradeBuilding(building.playerBuildingId, previousMinorLevel + upgrade.minorIncreased);
        if (ApplyResponse(answer) is not { } upgradedBuilding)
            return;

        Send(new TriggerDebitEvent(upgradedBuilding.GetBuildingData()?.minorLevel?.GetCumulativeCost(upgradedBuilding.minorLevel - previousMinorLevel) ?? []));
        Send(new TriggerCheckAndUpdate());
        Send(new OnUpgradeMinorBuilding(upgradedBuilding));
    }

    /// <summary>Applies the building from a response to the saved data, the open menus and the building's view. Returns null if the request failed.</summary>
    static BuildingSaveData? ApplyResponse<T>(WebResult<T> answer) where T : BuildingResponseBase
    {
        if (answer is not { isSuccess: true, Result.buildingData: { } record })
            return null;

        GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(record);
        GameData.PlayerCity.UpdateBuilding(record);
        GameData.SelectedBuilding.UpdateSelectedSaveBuilding(record);
        GameData.UpgradingBuilding.UpdateSelectedSaveBuilding(record);
        GameData.City.GetBuildingViewByPlayerBuildingId(record.playerBuildingId)?.SetResponseUpgradeBuilding(record);
        return record;
    }

    async Task SendCompleteUpgradeBuilding()
    {
        if (doingCompleteUpgrade || GameData.UpgradingBuilding.buildingSaveData is not { } building)
        {
            // there is no upgrade to complete; opens the city's page again if no page is open
            if (!GameData.CityAnimation.IsRunning && CityPages.IsNoPageOpen)
                UnlockCity();
            return;
        }

        doingCompleteUpgrade = true;
        var isShown = !GameData.UpgradingBuilding.upgradeWithoutFeedback;
        var hasEnded = false;
        try
        {
            if (isShown)
                await BeginFeedback(building);
            hasEnded = await DoCompleteUpgrade(building, isShown);
            await Wait.Seconds(1);
        }
        finally
        {
            doingCompleteUpgrade = false;
            if (isShown && !hasEnded && World.IsRunning)
            {
                GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId)?.StopEditModelFeedback();
                UnlockCity();
            }
        }
    }

    async Task BeginFeedback(BuildingSaveData building)
    {
        GameData.CityAnimation.BlockTaps();
        Send(new TriggerChangePage(CityPages.Transition));

        // closes all popups, because they would hide the animation of the upgrade
        Send(new TriggerClosePopup(closeAllPopups: true));
        await HelperCore.WaitAtLeastOneFrame();
        GameData.City.SetCityBuildingStatus(CityBuildingStatus.WAITING_FEEDBACK);
        Send(new TriggerAudio(building.buildingType == BuildingType.PLAYER_HOUSE ? upgradePlayerHouseSound : upgradeSound));
        var view = GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId);
        view?.StartEditModelFeedback();
        view?.FocusModelCamera();
    }

    /// <summary>Completes the upgrade on the server and shows the new level of the building.</summary>
    /// <returns>True if the building's final animation is running. The player can use the city again when it ends.</returns>
    static async Task<bool> DoCompleteUpgrade(BuildingSaveData building, bool isShown)
    {
        if (building.endDateTime is not null)
        {
            var answer = await GameData.PlayerCity.RequestPostCompleteUpgradeBuilding(building.playerBuildingId);
            if (answer is not { isSuccess: true, Result.buildingData: { } record })
                return false;

            GameData.Get<DatabaseBuildingsScriptable>().LinkBuildingToSettings(record);
            GameData.PlayerCity.UpdateBuilding(record);
            GameData.UpgradingBuilding.UpdateSelectedSaveBuilding(record);
            building = record;
        }

        var view = GameData.City.GetBuildingViewByPlayerBuildingId(building.playerBuildingId);
        if (isShown)
            view?.SetResponseCompleteUpgradeBuilding(building);
        else
        {
            // updates the building, so that the upgrade can't be completed a second time. There is no animation, because the player isn't looking at the city
            view?.SetResponseUpgradeBuilding(building);
            view?.CheckSpecificChanges(force: true);
        }

        Send(new OnUpgradeCompleteBuilding(building, building.GetTotalTimeToBuild()));
        return isShown && view is not null;
    }

    static void UnlockCity()
    {
        BuildingView.ReturnCameraToCity();
        BuildingView.ReturnToMainMenu();
        GameData.CityAnimation.AllowTaps();
    }
}
