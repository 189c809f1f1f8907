namespace Vantor.Server;

/// <summary>Checks what the player has completed or discovered, for the requirements of auctions.</summary>
public sealed class PlayerProgress(Player player, Settings settings) : IPlayerProgress
{
    public bool HasCompletedMapPinGoals(string pinId) =>
        player.Get<PlayerGameplayData>().mapPinsData.Exists(pin => pin.pinId == pinId && pin.hasCompletedGoals);

    public bool HasCompletedCollectionOfRarity(Rarity rarity)
    {
        var record = player.Get<CollectionsRecord>();
        return settings.Get<SettingsCollectionsScriptable>().Data.GetCollectionsDataByTypeAndRarity(CollectionType.NORMAL, rarity)
            .Any(collection => record.GetTimesCompleted(collection.collectionId) > 0);
    }

    public bool HasDiscoveredItem(string itemConfigId) => player.DiscoveredItemCatalog.kinds.ContainsKey(itemConfigId);
}
