namespace Vantor;

/// <summary>
/// Provides the relics of the current season as a collection, so that the season's pin on the map can show them. The settings contain no such collection.
/// </summary>
static class SeasonCollection
{
    static CollectionData? set;

    static SeasonPassData? Season => DataContainers.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(GameTimeController.GetServerCurrentTime());

    public static string Name => Season is { } season ? StringTables.Get(Texts.SeasonPass, season.seasonNameLocalizationId) : "";

    public static CollectionData? Current
    {
        get
        {
            if (Season is not { } season)
                return null;
            if (set?.collectionId != season.id)
                set = new()
                {
                    collectionId = season.id,
                    rarity = Rarity.RARE,
                    slotsData = [.. season.relicItems.Select(static (relic, index) =>
                        new CollectionSlotData { slotNumber = index + 1, itemConfigId = relic.itemConfigId })],
                };
            return set;
        }
    }
}
