namespace Vantor;

/// <summary>The relics of the season that runs, as a set that the season's pin can show. No collection waits for them.</summary>
static class SeasonSet
{
    static CollectionData? set;

    static SeasonPassData? Season => Containers.Get<SettingsSeasonPassScriptable>().Data.GetCurrentSeason(GameTimeController.GetServerCurrentTime());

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
                    slotsData = [.. season.relicItems.Select(static (relic, index) => new CollectionSlotData { slotNumber = index + 1, itemConfigId = relic.itemConfigId })],
                };
            return set;
        }
    }
}
