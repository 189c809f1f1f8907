namespace Vantor.Utils;

/// <summary>Returns the names that analytics reports use for features.</summary>
public static class HelperFeatureIDs
{
    static readonly Dictionary<GameFeature, string> featureLocationsID = new()
    {
        [GameFeature.STORE] = "in_game_store",
        [GameFeature.HAUL] = "haul",
        [GameFeature.LEVEL_UP] = "level_up",
        [GameFeature.PAWN_SHOP] = "pawn_shop",
        [GameFeature.DISMANTLE] = "dismantle",
        [GameFeature.REPAIR_SHOP] = "repair_shop",
        [GameFeature.FLEA_MARKET] = "flea_market",
        [GameFeature.QA_TOOLS] = "qa_tools",
    };

    public static string GetLocationFromFeatureEnum(GameFeature feature) => featureLocationsID[feature];
}
