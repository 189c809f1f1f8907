using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Sends analytics events about collections, the album and visits to galleries.</summary>
public sealed class CollectionReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnCollectionRevealed>(OnCollectionRevealed);
        AddEventReport<OnCollectionItemAdded>(OnCollectionItemAdded);
        AddEventReport<OnCollectionCompleted>(OnCollectionCompleted);
        AddEventReport<OnCatalogExit>(OnCatalogExit);
        AddEventReport<OnGalleryFinished>(OnGalleryFinished);
    }

    static void OnCollectionRevealed(OnCollectionRevealed revealed) =>
        Report(CollectorCollectionRevealed.GetAnalytics(revealed.collectionSaveData.collectionId, revealed.costData));

    static void OnCollectionItemAdded(OnCollectionItemAdded added)
    {
        var collectionId = added.collectionAddedItem.collectionId;
        var rarity = GameData.Items.GetItemById(added.itemConfigId)!.Data.rarity;
        Report(CollectionItemPlaced.GetAnalytics(added.itemConfigId, added.numberSlotsAvailable, collectionId, rarity));
    }

    static void OnCollectionCompleted(OnCollectionCompleted completed) => Report(CollectionCompleted.GetAnalytics(completed.collectionCompleted));

    static void OnCatalogExit(OnCatalogExit exit) => Report(CatalogVisited.GetAnalytics(exit.clicksOnItems));

    static void OnGalleryFinished(OnGalleryFinished finished)
    {
        var isVisitingCity = GameData.Get<RuntimeVisitCityScriptable>().Data.isVisiting;
        Report(GalleryVisited.GetAnalytics(finished.gallerySessionData, isVisitingCity));
    }
}
