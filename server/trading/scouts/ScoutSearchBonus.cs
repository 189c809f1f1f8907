namespace Vantor.Server;

/// <summary>Describes how a scout's search changes the items in the auctions of one map pin.</summary>
/// <param name="GuaranteedItems">Each auction contains an item of one of these types.</param>
/// <param name="GetWeightFactor">Returns the factor by which an item type is more likely than usual; null changes nothing.</param>
public sealed record ScoutSearchBonus(List<string> GuaranteedItems, Func<string, float>? GetWeightFactor = null)
{
    public static readonly ScoutSearchBonus None = new(GuaranteedItems: []);
}

public static class ScoutSearchExtensions
{
    extension(Player player)
    {
        /// <summary>Returns how an active scout changes the items in the auctions at this map pin.
        /// If no scout searches there, the result is <see cref="ScoutSearchBonus.None"/>.</summary>
        public ScoutSearchBonus GetScoutSearchBonus(string pinId, Settings settings, DateTime now)
        {
            var search = player.Get<RuntimeScoutData>().dropRateBuff;
            if (!search.IsActive(now))
                return ScoutSearchBonus.None;

            var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(pinId);
            if (pin is null || !pin.IsScoutSearchPin(search.scoutType, search.scoutConfigId))
                return ScoutSearchBonus.None;

            var missingItemIds = player.GetItemIdsScoutCanFind(search.scoutType, search.scoutConfigId, pin, settings);
            if (search.scoutType == ScoutType.COLLECTION)
                return new(GuaranteedItems: missingItemIds);

            // a search in a category only makes the missing items more likely
            return new(GuaranteedItems: [], GetWeightFactor: itemConfigId => missingItemIds.Contains(itemConfigId) ? search.multiplier : 1);
        }

        /// <summary>Returns the item types of a collection or category that the player is still missing, and that auctions at the map pin can
        /// contain.</summary>
        public List<string> GetItemIdsScoutCanFind(ScoutType scoutType, string searchTargetId, GameplayPinData pin, Settings settings)
        {
            var missingItemIds = scoutType == ScoutType.CATEGORY
                ? settings.Get<DatabaseItemsScriptable>().FindUndiscoveredItemIds(searchTargetId, player.DiscoveredItemCatalog.kinds.ContainsKey)
                : player.GetMissingCollectionItemIds(searchTargetId, settings);
            return missingItemIds.FindAll(itemConfigId => pin.CanContainItem(itemConfigId, player.Status.level));
        }

        /// <summary>Returns the item types that the player still needs to complete a collection. The result is empty if scouts can't search for this
        /// collection, or if the player can't complete it again.</summary>
        List<string> GetMissingCollectionItemIds(string collectionId, Settings settings)
        {
            var collection = settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(collectionId);
            if (collection is not { IsCollectionSearchableByScouts: true })
                return [];

            var collections = player.Get<CollectionsRecord>();
            var canBeCompleted = collections.GetTimesCompleted(collectionId) < collection.GetMaxCompletionAmount();
            return canBeCompleted ? collection.FindUnownedItemIds(collections.FindCollection(collectionId), player.Inventory) : [];
        }

        /// <summary>Returns whether there is any map pin where a scout can still find something for the player.</summary>
        public bool CanSendAnyScout(Settings settings)
        {
            var pins = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData;
            return pins.Exists(pin => pin.enableOnMap
                && (player.CanScoutFindItems(ScoutType.COLLECTION, pin, settings) || player.CanScoutFindItems(ScoutType.CATEGORY, pin, settings)));
        }

        /// <summary>Returns whether scouts of this type search at the map pin, and something is left for the player to find there.</summary>
        public bool CanScoutFindItems(ScoutType scoutType, GameplayPinData pin, Settings settings) =>
            pin.IsScoutSearchPin(scoutType, pin.trackingId) && player.GetItemIdsScoutCanFind(scoutType, pin.trackingId, pin, settings).Count > 0;
    }
}

/// <summary>Reported when the player has sent out a scout.</summary>
public sealed record ScoutSentEvent(ScoutType Type, string CollectionOrCategoryId) : PlayerEvent;

/// <summary>Reported when the player has received an item that was exchanged for another one.</summary>
public sealed record ItemExchangedEvent(string GivenItemConfigId, RuntimeItemData ReceivedItem) : PlayerEvent;
