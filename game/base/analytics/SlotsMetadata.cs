namespace Vantor.RuntimeData;

/// <summary>Values about the items in workshops, for later analytics events. They are saved on this device, because the server doesn't store them.</summary>
public class SlotsMetadata
{
    public Dictionary<GameFeature, FeatureMetadata> slotsMetadata = [];

    /// <summary>Returns a saved value about an item, or null if there is none.</summary>
    public string? GetMetadata(GameFeature feature, string playerItemId, MetadataInfo info) =>
        slotsMetadata.GetValueOrDefault(feature)?.featureMetadata.GetValueOrDefault(playerItemId)?.slotMetadata.GetValueOrDefault(info);

    public void SetMetadata(GameFeature feature, string playerItemId, MetadataInfo info, string value) =>
        GetOrCreateValues(feature, playerItemId)[info] = value;

    /// <summary>Adds one to a saved count about an item, such as the number of rerolls.</summary>
    public void IncrementMetadata(GameFeature feature, string playerItemId, MetadataInfo info)
    {
        var values = GetOrCreateValues(feature, playerItemId);
        // a value that hasn't been saved yet counts as 0
        _ = int.TryParse(values.GetValueOrDefault(info), CultureInfo.InvariantCulture, out var savedCount);
        values[info] = $"{savedCount + 1}";
    }

    /// <summary>Removes all saved values about an item.</summary>
    public void ResetMetadata(GameFeature feature, string playerItemId) => slotsMetadata.GetValueOrDefault(feature)?.featureMetadata.Remove(playerItemId);

    Dictionary<MetadataInfo, string> GetOrCreateValues(GameFeature feature, string playerItemId)
    {
        if (!slotsMetadata.TryGetValue(feature, out var featureValues))
            slotsMetadata[feature] = featureValues = new();
        if (!featureValues.featureMetadata.TryGetValue(playerItemId, out var itemValues))
            featureValues.featureMetadata[playerItemId] = itemValues = new();
        return itemValues.slotMetadata;
    }
}

public class FeatureMetadata
{
    /// <summary>The values that analytics events need about each item. The key is the id of the player's copy of the item.</summary>
    public Dictionary<string, SlotMetadata> featureMetadata = [];
}

public class SlotMetadata
{
    public Dictionary<MetadataInfo, string> slotMetadata = [];
}

[SavedOnDevice("slotsMetadata")]
public class RuntimeSlotsMetadata : RuntimeScriptable<SlotsMetadata>;
