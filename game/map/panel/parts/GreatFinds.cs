namespace Vantor;

/// <summary>Which great finds of a collection can be won. There are no tasks for them yet: they open one after another.</summary>
public static class GreatFinds
{
    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static string KeyOf(string collectionId, int order) => string.Format(PlayerAuctionsBigTasksData.AUCTION_UNLOCKED_KEY, collectionId, order);

    /// <summary>The first that is missing, from 1; beyond the last one when the player has them all.</summary>
    public static int GetAuctionOrder(GameplayPinData pin)
    {
        var slots = Containers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(pin.trackingId)?.slotsData ?? [];
        var missing = Array.FindIndex(slots, static slot => !Containers.Get<RuntimeCatalogScriptable>().Data.HasDiscoveredItem(slot.itemConfigId));
        return (missing < 0 ? slots.Length : missing) + 1;
    }

    /// <summary>The player has placed what belongs there, or has unlocked the auction on this device.</summary>
    public static bool IsUnlocked(string collectionId, int order) =>
        Containers.Get<RuntimeCollectionsScriptable>().CurrentData.GetCollectionSaveByCollectionId(collectionId)?.SlotItemHasPlaced(order) == true || PlayerPrefs.GetInt(KeyOf(collectionId, order)) == 1;

    public static void Unlock(string collectionId, int order) => PlayerPrefs.SetInt(KeyOf(collectionId, order), 1);

    public static bool HasRoom => Player.playerInventory.HasSpace();
}
