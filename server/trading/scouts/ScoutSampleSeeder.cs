namespace Vantor.Server;

/// <summary>Gives sample players a running search and a running swap.</summary>
public sealed class ScoutSampleSeeder : ISampleSeeder
{
    public void Seed(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress == SampleProgress.New)
            return;
        var (own, pins, rules) = (player.Get<RuntimeScoutData>(),
            settings.Get<SettingsMapGameplayPinsScriptable>().Data, settings.Get<SettingsScoutScriptable>().Data);
        own.playerExchangeRequest = new() { itemConfigId = "rubber_duck", newItemConfigId = "floppy_disk", givenPrice = 20, dueDateTime = now.AddHours(1) };
        // searches for a missing item of a collection or, if there is none, of a category
        foreach (var (type, kind) in ((ScoutType, MapPinType)[])[(ScoutType.COLLECTION, MapPinType.COLLECTION), (ScoutType.CATEGORY, MapPinType.CATEGORY)])
            if (!own.dropRateBuff.IsActive(now) && pins.gameplayPinsData.Find(pin => pin.enableOnMap && pin.mapPinType == kind
                && player.FindMissingItems(type, pin.trackingId, pin, settings).Count > 0) is { } found)
                own.dropRateBuff = new()
                {
                    scoutType = type,
                    scoutConfigId = found.trackingId,
                    multiplier = rules.itemSearchConfig.GetOffer(type, found.trackingId).dropRateMultiplier,
                    endDateTime = now.AddMinutes(45),
                };
    }
}
