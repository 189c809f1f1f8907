namespace Vantor.Scout;

/// <summary>Creates the searches that the scout can offer, and names the places in the game where they are offered.</summary>
public static class ScoutFactory
{
    public const string COLLECTION_POPUP_LOCATION = "COLLECTION_POPUP", CITY_BUILDING_LOCATION = "CITY_BUILDING",
        CATALOG_LOCATION = "CATALOG", COLLECTION_PRE_AUCTION = "COLLECTION_PRE_AUCTION";

    /// <summary>Name of the scout's popup.</summary>
    public const string SCOUT_POPUP = "IN_SCOUT_POPUP";

    public static ScoutItemsBase CreateScout(ScoutType scoutType, string subType) => scoutType switch
    {
        ScoutType.CATEGORY => new ScoutItemsCategory(subType),
        ScoutType.COLLECTION => new ScoutItemsCollection(subType),
        _ => new ScoutItemsNotImplemented(),
    };
}
