namespace Vantor.Analytics.List;

public static class CollectorCollectionRevealed
{
    public const string ANALYTIC_NAME = "collector_collection_revealed";

    public static AnalyticsData GetAnalytics(string collectionId, CostData cost) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("collection_id", collectionId)
        .With("type", cost.currencySubType)
        .With("price", cost.currencySubType == CurrencyType.AD_WATCH ? 1 : cost.price));
}

public static class CollectionItemPlaced
{
    public const string ANALYTIC_NAME = "collection_item_placed";

    public static AnalyticsData GetAnalytics(string itemConfigId, int slotsAvailable, string collectionId, Rarity rarity) => new(ANALYTIC_NAME,
        new AnalyticsParameters()
            .AddEventTime()
            .With("slots_available", slotsAvailable)
            .With("collection_id", collectionId)
            .AddEventItem(itemConfigId)
            .With("is_seasonal", false),
        new AnalyticsParameters().With("rarity", rarity));
}

public static class CollectionCompleted
{
    public const string ANALYTIC_NAME = "collection_completed";

    public static AnalyticsData GetAnalytics(CollectionSaveData collection) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("collection_id", collection.collectionId)
        .AddRewardsToDictionary(collection.rewardsData)
        .With("is_seasonal", false)
        .With("times_completed", collection.timesCompleted + 1));
}

public static class CatalogVisited
{
    public const string ANALYTIC_NAME = "catalog_visited";

    public static AnalyticsData GetAnalytics(int clicksOnItems) =>
        new(ANALYTIC_NAME, new AnalyticsParameters().AddEventTime().With("clicks_on_items", clicksOnItems));
}

public static class GalleryVisited
{
    public const string ANALYTIC_NAME = "gallery_visited";

    public static AnalyticsData GetAnalytics(GallerySessionData session, bool isVisitingCity) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("clicked_on_edit_pin", session.clickedEditPin)
        .With("number_of_galleries_visited", session.numberGalleriesVisited)
        .With("likes_given", session.likesGivenCount)
        .With("items_placed", session.itemsPlaced)
        .With("time_spent_on_gallery", session.TotalSecondsSpentOnGallery()?.ToString(CultureInfo.InvariantCulture) ?? "")
        .With("id_rooms", AnalyticsHelper.FormatList(session.visitedRooms))
        .With("networth_viewed", session.networthViewed)
        .With("by_city_visit", isVisitingCity));
}
