namespace Vantor;

/// <summary>Links the player's records to their settings after both have been loaded.</summary>
public class InitializePlayerDataStructureSystem : InitializationSystem
{
    const int forcedCompletionMilliseconds = 5000;

    protected override void OnStarted()
    {
        base.OnStarted();
        ForceCompletion().Forget();
    }

    /// <summary>Marks this initialisation system as failed if it hasn't finished after some seconds, so that the start of the game continues.</summary>
    async Task ForceCompletion()
    {
        await Wait.Milliseconds(forcedCompletionMilliseconds);
        if (IsDestroyed || initializationState.Data.hasCompletedInitialization)
            return;

        Log.Exception(new TimeoutException("Forcing the InitializePlayerDataStructureSystem completion"));
        MarkCompletedEarly(succeeded: false);
    }

    /// <summary>Links the auctions, and the player's city, vehicles, items and haul shop, to their settings.</summary>
    protected override Task<bool> Initialize()
    {
        try
        {
            GameData.Get<DatabaseAuctionsScriptable>().InitializeAuctionsReferences();
            var player = GameData.Player;
            AdjustCityReferences(player.playerCity);
            AdjustParkingSlotsReferences(player.playerCity);
            GameData.Items.AdjustItemsReferences(player.playerInventory.itemsData);
            player.playerHaulShop.LinkToSettings(GameData.Get<SettingsHaulShopCarScriptable>().Data, GameData.Get<SettingsHaulScriptable>().Data);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "player's record");

            // the returned exception stops the game's start, so that the error screen stays open
            throw ShowDisconnectionScreen($"Failed to initialize PlayerData structure.\n{failure.Message}\nUserId: {SaveGameController.UserID}");
        }

        return Task.FromResult(true);
    }

    /// <summary>Links the buildings, lots and statues of a city to their settings.</summary>
    public static void AdjustCityReferences(PlayerCityData city)
    {
        var buildingSettings = GameData.Get<DatabaseBuildingsScriptable>();
        var lotSettings = GameData.Get<DatabaseLotsScriptable>();
        var statueSettings = GameData.Get<DatabaseStatueBuildingsScriptable>();
        city.LinkToSettings(buildingSettings, lotSettings, statueSettings);
    }

    /// <summary>Links the parked vehicles to their settings, and shows them in the city.</summary>
    public static void AdjustParkingSlotsReferences(PlayerCityData city)
    {
        city.UpdateParkingSpotsSaveData(city.parkingSpotsSaveData, GameData.Items);
        GameData.City.UpdateParkingSpots(city.parkingSpotsSaveData);
    }
}
