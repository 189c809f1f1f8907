namespace Vantor.Server;

/// <summary>Gives sample players a scout who is searching, and an item swap that isn't finished yet.</summary>
// runs after the collections, because the scout searches for an item that is missing there
[RunsAfter(typeof(CollectionSampleSeeder))]
public sealed class ScoutSearchSampleSeeder : ISampleSeeder
{
    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        var scoutData = player.Get<RuntimeScoutData>();
        var pins = settings.Get<SettingsMapGameplayPinsScriptable>().Data;
        var rules = settings.Get<SettingsScoutScriptable>().Data;
        scoutData.playerExchangeRequest =
            new() { itemConfigId = "rubber_duck", newItemConfigId = "floppy_disk", givenPrice = 20, dueDateTime = now.AddHours(1) };

        // lets the scout search for a missing item of a collection or, if there is none, of an item category
        foreach (var (type, pinType) in ((ScoutType, MapPinType)[])[(ScoutType.COLLECTION, MapPinType.COLLECTION), (ScoutType.CATEGORY, MapPinType.CATEGORY)])
            if (!scoutData.dropRateBuff.IsActive(now) && pins.gameplayPinsData.Find(pin => pin.enableOnMap && pin.mapPinType == pinType
                && player.GetItemIdsScoutCanFind(type, pin.trackingId, pin, settings).Count > 0) is { } pinWithMissingItems)
                scoutData.dropRateBuff = new()
                {
                    scoutType = type,
                    scoutConfigId = pinWithMissingItems.trackingId,
                    multiplier = rules.itemSearchConfig.GetScoutCost(type, pinWithMissingItems.trackingId).dropRateMultiplier,
                    endDateTime = now.AddMinutes(45),
                };
    }
}
