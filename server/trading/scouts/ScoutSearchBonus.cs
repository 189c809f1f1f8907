namespace Vantor.Server;

/// <summary>Describes how a scout's search changes the items in the auctions of one map pin.</summary>
/// <param name="GuaranteedItems">Each auction contains an item of one of these types.</param>
/// <param name="GetWeightFactor">Returns the factor by which an item type is more likely than usual; null changes nothing.</param>
public sealed record ScoutSearchBonus(List<string> GuaranteedItems, Func<string, float>? GetWeightFactor)
{
    public static readonly ScoutSearchBonus None = new([], null);
}

public static class ScoutSearchExtensions
{
    extension(Player player)
    {
        /// <summary>Returns how an active scout changes the items in the auctions at this map pin.
        /// If no scout searches there, the result is <see cref="ScoutSearchBonus.None"/>.</summary>
        public ScoutSearchBonus GetScoutSearchBonus(string pinId, Settings settings, DateTime now)
        {
            var buff = player.Get<RuntimeScoutData>().dropRateBuff;
            if (!buff.IsActive(now) || settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId) is not { } pin
                || !pin.IsScoutSearchPin(buff.scoutType, buff.scoutConfigId))
                return ScoutSearchBonus.None;

            var missing = player.GetItemIdsScoutCanFind(buff.scoutType, buff.scoutConfigId, pin, settings);
            return buff.scoutType == ScoutType.COLLECTION ? new(missing, null) : new([], itemConfigId => missing.Contains(itemConfigId) ? buff.multiplier : 1);
        }

        /// <summary>Returns the item types of a collection or category that the player is still missing, and that auctions at the map pin can
        /// contain.</summary>
        public List<string> GetItemIdsScoutCanFind(ScoutType scoutType, string searchTargetId, GameplayPinData pin, Settings settings)
        {
            var missing = scoutType == ScoutType.CATEGORY
                ? settings.Get<DatabaseItemsScriptable>().FindUndiscoveredItemIds(searchTargetId, player.DiscoveredItemCatalog.kinds.ContainsKey)
                : settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(searchTargetId) is
                {
                    IsCollectionSearchableByScouts: true
                } collection
                    && player.Get<CollectionsRecord>().GetTimesCompleted(searchTargetId) < collection.GetMaxCompletionAmount()
                    ? collection.FindUnownedItemIds(player.Get<CollectionsRecord>().FindCollection(searchTargetId), player.Inventory) : [];
            return missing.FindAll(itemConfigId => pin.CanContainItem(itemConfigId, player.Status.level));
        }

        /// <summary>Returns whether there is any map pin where a scout can still find something for the player.</summary>
        public bool CanSendAnyScout(Settings settings) => settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Exists(pin => pin.enableOnMap
            && Array.Exists([ScoutType.COLLECTION, ScoutType.CATEGORY],
                type => pin.IsScoutSearchPin(type, pin.trackingId) && player.GetItemIdsScoutCanFind(type, pin.trackingId, pin, settings).Count > 0));
    }
}

/// <summary>Reported when the player has sent out a scout.</summary>
public sealed record ScoutSentEvent(ScoutType Type, string CollectionOrCategoryId) : PlayerEvent;

/// <summary>Reported when the player has received an item that was swapped for another one.</summary>
public sealed record ItemSwappedEvent(string GivenItemConfigId, RuntimeItemData ReceivedItem) : PlayerEvent;
