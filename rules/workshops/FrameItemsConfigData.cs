namespace Vantor.SettingsData;

/// <summary>The settings of all vehicle frames. They can be found by the item id of the vehicle frame, or by that of the finished vehicle.</summary>
public class FrameItemsConfigData : BaseData
{
    public FrameItemData[] frameItems = [];

    /// <summary>The item ids of all vehicle parts.</summary>
    [JsonIgnore]
    public HashSet<string> allParts = [];

    /// <summary>All vehicle frames, by the item id of the frame.</summary>
    [JsonIgnore]
    public Dictionary<string, FrameItemData> allFrames = [];

    /// <summary>All vehicle frames, by the item id of the finished vehicle.</summary>
    [JsonIgnore]
    public Dictionary<string, FrameItemData> allBuildableItems = [];

    public List<string> GetAllBuildableItemIds() => [.. allBuildableItems.Keys];

    /// <summary>Creates the dictionaries for finding vehicle frames. If several frames have the same id, the last one is found.</summary>
    public void SegmentItems()
    {
        allParts = [];
        allFrames = [];
        allBuildableItems = [];
        foreach (var frame in frameItems)
        {
            allFrames[frame.id] = frame;
            allBuildableItems[frame.newItemId] = frame;

            // some vehicles also have a golden version, which is built from the same frame
            if (!string.IsNullOrEmpty(frame.goldItemId))
                allBuildableItems[frame.goldItemId] = frame;

            foreach (var part in frame.parts)
                allParts.Add(part.itemConfigId);
        }
    }
}
