namespace Vantor.SettingsData;

/// <summary>All frames, with tables to find frames, parts and what is built.</summary>
public class FrameItemsConfigData : BaseData
{
    public FrameItemData[] frameItems = [];

    [JsonIgnore] public HashSet<string> allParts = [];
    [JsonIgnore] public Dictionary<string, FrameItemData> allFrames = [];
    [JsonIgnore] public Dictionary<string, FrameItemData> allBuildableItems = [];

    public List<string> GetAllBuildableItemIds() => [.. allBuildableItems.Keys];

    /// <summary>Fills the tables; of two frames with one key the later counts.</summary>
    public void SegmentItems()
    {
        (allParts, allFrames, allBuildableItems) = ([], [], []);
        foreach (var frame in frameItems)
        {
            allFrames[frame.id] = frame;
            allBuildableItems[frame.newItemId] = frame;
            if (!string.IsNullOrEmpty(frame.goldItemId))
                allBuildableItems[frame.goldItemId] = frame;
            foreach (var part in frame.parts)
                allParts.Add(part.itemConfigId);
        }
    }
}
