using System.Text.Json.Serialization;

namespace Vantor.SettingsData;

/// <summary>One kind of item.</summary>
public class ItemData : BaseData
{
    public ItemType itemType;
    public string category = "";
    public Rarity rarity;
    public int price;
    public int size;

    /// <summary>How many texts of lore there are.</summary>
    public int numLore;
    public int networth;
    public bool excludeFromCatalog;
    public bool isAssembleRelated;
    public bool isScavengeHunt;

    /// <summary>The collections with a slot for it.</summary>
    [JsonIgnore] public List<CollectionData> collectionsData = [];

    /// <summary>What a frame needs, or what an assembled item was built from.</summary>
    [JsonIgnore] public FrameItemData? assemblyItemData;

    /// <summary>Worth points in a season.</summary>
    [JsonIgnore] public bool isRelicItem;
}
