namespace Vantor;

public static partial class NotificationHelper
{
    const string IMPORTANT_ITEM_CHECKED_FEATURES = "important_item_checked_features";

    /// <summary>Whether a collection has a place for its kind.</summary>
    public static bool IsImportant(RuntimeItemData item) => item.Kind.HasCollection();

    /// <summary>Asks, once for each feature, before an item that a collection needs is given away there. False: the player keeps it.</summary>
    public static async Task<bool> CheckAndConfirmImportantItem(GameFeature feature, RuntimeItemData item)
    {
        if (Containers.Get<RuntimePlayerTutorialScriptable>().Data.currentTutorial != TutorialStageType.None || !IsImportant(item))
            return true;
        var asked = PlayerPrefs.GetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, []);
        if (asked.Contains(feature))
            return true;
        PlayerPrefs.SetObject<List<GameFeature>>(IMPORTANT_ITEM_CHECKED_FEATURES, [.. asked, feature]);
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
        return (await answer.Task).accepted;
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
