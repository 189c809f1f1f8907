namespace Vantor.Server;

/// <summary>Gives sample players a scout who is searching, and an item exchange that isn't finished yet.</summary>
// runs after the collections, because the scout searches for an item that is missing there
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class ScoutSearchSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        player.Get<RuntimeScoutData>().playerExchangeRequest =
            new() { itemConfigId = "rubber_duck", newItemConfigId = "floppy_disk", givenPrice = 20, dueDateTime = now.AddHours(1) };

        // searches for a missing item of a collection or, if there is none, of an item category
        var isSearching = TryStartSearch(player, ScoutType.COLLECTION, settings, now);
        if (!isSearching)
            TryStartSearch(player, ScoutType.CATEGORY, settings, now);
    }

    /// <summary>Sends a scout to the first map pin where something is left to find. Returns false if there is none.</summary>
    static bool TryStartSearch(Player player, ScoutType scoutType, Settings settings, DateTime now)
    {
        var pins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
        var pin = pins.Find(pin => pin.enableOnMap && player.CanScoutFindItems(scoutType, pin, settings));
        if (pin is null)
            return false;

        var searchSettings = settings.Get<SettingsScoutScriptable>().Data.itemSearchConfig;
        player.Get<RuntimeScoutData>().dropRateBuff = new()
        {
            scoutType = scoutType,
            scoutConfigId = pin.trackingId,
            multiplier = searchSettings.GetScoutCost(scoutType, pin.trackingId).dropRateMultiplier,
            endDateTime = now.AddMinutes(45),
        };
        return true;
    }
}
