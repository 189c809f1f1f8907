namespace Vantor.Databases;

/// <summary>The settings of all statues. The id of a statue is the id of its collection.</summary>
public class DatabaseStatueBuildingsScriptable()
    : SettingsContainerDatabase<SettingsStatueBuildingScriptable, StatueBuildingData>("StatuesConfig", static id => new(id))
{
    protected override IEnumerable<StatueBuildingData> ReadStoredRecords(SettingsFolder folder) => folder.ReadSection<StatuesConfig>("StatuesConfig").statues;

    public SettingsStatueBuildingScriptable? GetEntryById(string statueId) => FindContainer(statueId);

    /// <summary>Returns the statues that can be placed on a statue square.</summary>
    public List<SettingsStatueBuildingScriptable> GetSquareStatues() =>
        [.. RecordContainers.Where(static statue => statue.Data.statueType is not (CollectionType.BIG_5 or CollectionType.NONE))];
}
