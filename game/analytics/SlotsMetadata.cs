namespace Vantor.RuntimeData;

/// <summary>Notes on items in the slots of workshops, which the server doesn't keep.</summary>
public class SlotsMetadata
{
    public Dictionary<GameFeature, FeatureMetadata> slotsMetadata = [];
}

public class FeatureMetadata
{
    /// <summary>By the item's own id.</summary>
    public Dictionary<string, SlotMetadata> featureMetadata = [];
}

public class SlotMetadata
{
    public Dictionary<MetadataInfo, string> slotMetadata = [];
}

public class RuntimeSlotsMetadata : RuntimeScriptable<SlotsMetadata>;
