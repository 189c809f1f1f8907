namespace Vantor.Server;

/// <summary>How a scout's search changes the items in the auctions of one map pin.</summary>
/// <param name="GuaranteedItems">The item types of which every auction contains one.</param>
/// <param name="GetWeightFactor">The factor by which an item type is more likely than usual; null changes nothing.</param>
public sealed record ScoutSearch(List<string> GuaranteedItems, Func<string, float>? GetWeightFactor)
{
    public static readonly ScoutSearch None = new([], null);
}

public static class ScoutSearchExtensions
{
    extension(Player player)
    {
        /// <summary>Returns the search that is running at a pin, or <see cref="ScoutSearch.None"/>.</summary>
        public ScoutSearch FindSearch(string pinId, Settings settings, DateTime now)
        {
            var buff = player.Get<RuntimeScoutData>().dropRateBuff;
            if (!buff.IsActive(now) || settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId) is not { } pin
                || !pin.IsScoutPin(buff.scoutType, buff.scoutConfigId))
                return ScoutSearch.None;
            var missing = player.FindMissingItems(buff.scoutType, buff.scoutConfigId, pin, settings);
            return buff.scoutType == ScoutType.COLLECTION ? new(missing, null) : new([], kind => missing.Contains(kind) ? buff.multiplier : 1);
        }

        /// <summary>Returns the item types that the player still lacks of a collection or category, and that auctions at the pin can contain.</summary>
        public List<string> FindMissingItems(ScoutType type, string id, GameplayPinData pin, Settings settings)
        {
            var missing = type == ScoutType.CATEGORY ? settings.Get<DatabaseItemsScriptable>().FindUndiscoveredItems(id, player.Catalogue.kinds.ContainsKey)
                : settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(id) is { CanBeSearched: true } set
                    && player.Get<CollectionsRecord>().GetTimesCompleted(id) < set.GetMaxCompletionAmount()
                    ? set.FindMissingItems(player.Get<CollectionsRecord>().Find(id), player.Inventory) : [];
            return missing.FindAll(kind => pin.CanContainItem(kind, player.Status.level));
        }

        /// <summary>Returns whether there is any pin where a scout can still find something for the player.</summary>
        public bool CanSearch(Settings settings) => settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Exists(pin => pin.enableOnMap
            && Array.Exists([ScoutType.COLLECTION, ScoutType.CATEGORY],
                type => pin.IsScoutPin(type, pin.trackingId) && player.FindMissingItems(type, pin.trackingId, pin, settings).Count > 0));
    }
}

/// <summary>The player has sent out a scout.</summary>
public sealed record ScoutSentEvent(ScoutType Type, string Id) : PlayerEvent;

/// <summary>The player has collected an item that was swapped for another one.</summary>
public sealed record ItemSwappedEvent(string Given, RuntimeItemData Received) : PlayerEvent;
