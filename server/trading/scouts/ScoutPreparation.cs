namespace Vantor.Server;

/// <summary>Lets prepared players find a search and a swap under way.</summary>
public sealed class ScoutPreparation : IPreparation
{
    public void Prepare(Player player, SampleProgress progress, Settings settings, DateTime now)
    {
        if (progress == SampleProgress.New)
            return;
        var (own, pins, rules) = (player.Get<RuntimeScoutData>(), settings.Get<SettingsMapGameplayPinsScriptable>().Data, settings.Get<SettingsScoutScriptable>().Data);
        own.playerExchangeRequest = new() { itemConfigId = "rubber_duck", newItemConfigId = "claw_hammer", givenPrice = 20, dueDateTime = now.AddHours(1) };
        var collection = Array.Find(settings.Get<SettingsCollectionsScriptable>().Data.collections, set =>
            pins.FindSearchedPin(ScoutType.COLLECTION, set.collectionId) is { } pin && player.FindMissing(ScoutType.COLLECTION, set.collectionId, pin, settings).Count > 0);
        if (collection is not null)
            own.dropRateBuff = new()
            {
                scoutType = ScoutType.COLLECTION,
                scoutConfigId = collection.collectionId,
                multiplier = rules.itemSearchConfig.GetOffer(ScoutType.COLLECTION, $"{collection.rarity}").dropRateMultiplier,
                endDateTime = now.AddMinutes(45),
            };
    }
}
