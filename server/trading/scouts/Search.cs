namespace Vantor.Server;

/// <summary>How a scout's search changes the items in the auctions of one map pin.</summary>
/// <param name="Promised">The item types of which every auction contains one.</param>
/// <param name="Favour">The factor by which an item type is more likely than usual; null changes nothing.</param>
public sealed record Search(List<string> Promised, Func<string, float>? Favour)
{
    public static readonly Search None = new([], null);
}

public static class RunningSearches
{
    extension(Player player)
    {
        /// <summary>Returns the search that is running at a pin, or <see cref="Search.None"/>.</summary>
        public Search FindSearch(string pinId, Settings settings, DateTime now)
        {
            var buff = player.Get<RuntimeScoutData>().dropRateBuff;
            if (!buff.IsActive(now) || settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId) is not { } pin || !pin.IsSearchedFor(buff.scoutType, buff.scoutConfigId))
                return Search.None;
            var missing = player.FindMissing(buff.scoutType, buff.scoutConfigId, pin, settings);
            return buff.scoutType == ScoutType.COLLECTION ? new(missing, null) : new([], kind => missing.Contains(kind) ? buff.multiplier : 1);
        }

        /// <summary>Returns the item types that the player still lacks of a collection or category, and that auctions at the pin can contain.</summary>
        public List<string> FindMissing(ScoutType type, string id, GameplayPinData pin, Settings settings)
        {
            var missing = type == ScoutType.CATEGORY ? settings.Get<DatabaseItemsScriptable>().FindUndiscovered(id, player.Catalogue.kinds.ContainsKey)
                : settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(id) is { IsSearched: true } set && player.Get<PlayerCollections>().GetTimesCompleted(id) < set.GetMaxCompletionAmount()
                    ? set.FindMissing(player.Get<PlayerCollections>().Find(id), player.Inventory) : [];
            return missing.FindAll(kind => pin.CanHold(kind, player.Status.level));
        }

        /// <summary>Returns whether there is any pin where a scout can still find something for the player.</summary>
        public bool HasSearches(Settings settings) => settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Exists(pin => pin.enableOnMap
            && Array.Exists([ScoutType.COLLECTION, ScoutType.CATEGORY], type => pin.IsSearchedFor(type, pin.trackingId) && player.FindMissing(type, pin.trackingId, pin, settings).Count > 0));
    }
}

/// <summary>The player has sent out a scout.</summary>
public sealed record ScoutSent(ScoutType Type, string Id) : Fact;

/// <summary>The player has collected an item that was swapped for another one.</summary>
public sealed record FindSwapped(string Given, RuntimeItemData Received) : Fact;
