namespace Vantor;

/// <summary>
/// Provides the relics of the current season as a collection, so that the season's pin on the map can show them. The settings contain no such collection.
/// </summary>
static class CurrentSeasonRelicCollection
{
    static CollectionData? cachedCollection;

    static SeasonPassData? RunningSeason => GameData.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(GameTimeController.GetServerCurrentTime());

    /// <summary>The name of the current season, or an empty text between two seasons.</summary>
    public static string CollectionName => RunningSeason is { } season ? StringTables.Get(TextTables.SeasonPass, season.seasonNameLocalizationId) : "";

    /// <summary>The relics of the current season, or null between two seasons.</summary>
    public static CollectionData? Collection
    {
        get
        {
            var season = RunningSeason;
            if (season is null)
                return null;

            if (cachedCollection?.collectionId != season.id)
                cachedCollection = CreateCollection(season);
            return cachedCollection;
        }
    }

    static CollectionData CreateCollection(SeasonPassData season) => new()
    {
        collectionId = season.id,
        rarity = Rarity.RARE,
        slotsData =
        [
            .. season.relicItems.Select(static (relic, index) => new CollectionSlotData { slotNumber = index + 1, itemConfigId = relic.itemConfigId }),
        ],
    };
}
