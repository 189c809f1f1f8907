namespace Vantor;

public static partial class NotificationHelper
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    /// <summary>Whether the player's collections would miss it.</summary>
    public static bool IsImportant(RuntimeItemData item) => Containers.Get<RuntimeCollectionsScriptable>().PlayerData.Needs(item);

    /// <summary>Asks before an item that a collection needs is given away, until the player has once said yes in this feature. False: he keeps it.</summary>
    public static async Task<bool> CheckAndConfirmImportantItem(GameFeature feature, RuntimeItemData item)
    {
        if (!IsImportant(item))
            return true;
        // no lesson is about such a thing: whoever takes one goes his own way
        Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial();
        var asked = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
        if (asked.Contains(feature))
            return true;
        var answer = new WaitForEvent<OnImportantItemConfirmation>();
        try
        {
            Send(new TriggerOpenPopup(ImportantItemConfirmationView.PageName));
        }
        catch
        {
            answer.Cancel();
            throw;
        }
        var isGivenAway = (await answer.Task).accepted;
        if (isGivenAway)
            PlayerPrefs.SetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, [.. asked, feature]);
        return isGivenAway;
    }

    public static bool CanPlaceOnCollections(RuntimeItemData item) => GetItemsPlaceableOnCollections().Exists(one => one.itemConfigId == item.itemConfigId);

    /// <summary>Boxes of the catalog that are earned and not yet opened.</summary>
    public static int GetBoxToOpenOnCatalog()
    {
        var catalog = Containers.Get<RuntimeCatalogScriptable>().Data;
        var known = catalog.catalogSaveData?.Count(static entry => entry.itemConfig is { Data.excludeFromCatalog: false }) ?? 0;
        return Containers.Get<SettingsCatalogScriptable>().Data.milestones.Count(milestone => milestone.collectedAmount <= known && !catalog.collectedMilestones.Contains(milestone.id));
    }
}
