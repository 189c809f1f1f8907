namespace Vantor.SettingsData;

/// <summary>The settings of one kind of item.</summary>
public class ItemData : BaseData
{
    public ItemType itemType;
    public string category = "";
    public Rarity rarity = Rarity.COMMON;

    /// <summary>The price for which a clean, undamaged item can be sold.</summary>
    public int price;
    public int size;
    public int numLore;
    public int networth;
    public bool excludeFromCatalog;
    public bool isAssembleRelated;
    public bool isScavengeHunt;

    /// <summary>The collections that have a slot for this item.</summary>
    [JsonIgnore]
    public CollectionData[] collectionsData = [];

    /// <summary>The settings for assembling this item, if it is a vehicle or the frame of one. It is null for all other items.</summary>
    [JsonIgnore]
    public FrameItemData? assemblyItemData;
    [JsonIgnore] public bool isRelicItem;

    public bool HasLore() => numLore > 0;

    public string GetIconAddressableID() => $"{id}_icon";

    public string GetCategoryIconAddressableID() => $"{category.ToLowerInvariant()}_icon";

    public bool HasCollection() => collectionsData.Length > 0;

    public CollectionData? GetCollection() => HasCollection() ? collectionsData[0] : null;

    public bool HasThisCollection(string collectionId) => Array.Exists(collectionsData, collection => collection.collectionId == collectionId);

    public bool AreSameCategory(ItemData other) => category == other.category;

    public bool AreSameCollection(ItemData other) => Array.Exists(collectionsData, collection => other.HasThisCollection(collection.collectionId));

    public bool IsBig5() => IsInCollection(CollectionType.BIG_5);

    public bool IsSeasonOrSpecial() => IsInCollection(CollectionType.SPECIAL) || IsInCollection(CollectionType.NONE);

    bool IsInCollection(CollectionType type) => Array.Exists(collectionsData, collection => collection.collectionType == type);

    public bool IsFrame() => GetFrameType() != FrameType.NONE;

    public FrameType GetFrameType() => assemblyItemData?.frameType ?? FrameType.NONE;

    public bool IsFramePart() => isAssembleRelated && !IsFrame();

    public bool IsTradable() => !IsBig5() && !IsFrame() && !IsSeasonOrSpecial();
}
