namespace Vantor.Server;

/// <summary>What a collector's scout changes in the lots of one pin.</summary>
/// <param name="Promised">One of these is in every lot.</param>
/// <param name="Favour">How many times more often than usual a kind comes.</param>
public sealed record Search(List<string> Promised, Func<string, float>? Favour)
{
    public static readonly Search None = new([], null);
}

public static class RunningSearches
{
    extension(Player player)
    {
        /// <summary>The search that goes on at a pin.</summary>
        public Search FindSearch(string pinId, Settings settings, DateTime now)
        {
            var buff = player.Get<RuntimeScoutData>().dropRateBuff;
            if (!buff.IsActive(now) || settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId) is not { } pin || !pin.IsSearchedFor(buff.scoutType, buff.scoutConfigId))
                return Search.None;
            var missing = player.FindMissing(buff.scoutType, buff.scoutConfigId, pin, settings);
            return buff.scoutType == ScoutType.COLLECTION ? new(missing, null) : new([], kind => missing.Contains(kind) ? buff.multiplier : 1);
        }

        /// <summary>What the player still lacks of a collection or category, and can find at its pin.</summary>
        public List<string> FindMissing(ScoutType type, string id, GameplayPinData pin, Settings settings)
        {
            var missing = type == ScoutType.CATEGORY ? settings.Get<DatabaseItemsScriptable>().FindUndiscovered(id, player.Catalogue.kinds.ContainsKey)
                : settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(id) is { IsSearched: true } set && player.Get<PlayerCollections>().GetTimesCompleted(id) < set.GetMaxCompletionAmount()
                    ? set.FindMissing(player.Get<PlayerCollections>().Find(id), player.Inventory) : [];
            return missing.FindAll(kind => pin.CanHold(kind, player.Status.level));
        }

        /// <summary>Somewhere there is still something for a scout to find.</summary>
        public bool HasSearches(Settings settings) => settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Exists(pin => pin.enableOnMap
            && Array.Exists([ScoutType.COLLECTION, ScoutType.CATEGORY], type => pin.IsSearchedFor(type, pin.trackingId) && player.FindMissing(type, pin.trackingId, pin, settings).Count > 0));
    }
}

/// <summary>A scout was sent out.</summary>
public sealed record ScoutSent(ScoutType Type, string Id) : Fact;

/// <summary>The player has collected what he got for a find.</summary>
public sealed record FindSwapped(string Given, RuntimeItemData Received) : Fact;
