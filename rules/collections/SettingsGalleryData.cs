namespace Vantor.SettingsData;

/// <summary>The rooms of a gallery, and what shown items are worth there.</summary>
public class SettingsGalleryData : BaseData
{
    public List<SettingsGalleryRoomData> rooms = [];
    public GalleryNetworthMultipliers networthMultipliers = new();

    public SettingsGalleryRoomData? GetRoom(int roomNumber) => rooms.Find(room => room.roomNumber == roomNumber);

    /// <summary>1 for a rarity without a factor of its own.</summary>
    public float GetMultiplierForRarity(Rarity rarity) => networthMultipliers.rarity.Find(entry => entry.rarity == rarity)?.multiplier ?? 1;

    /// <summary>The factor on what an item is worth when it is shown. Rarity, collection and great collection add up.</summary>
    public float CalculateMultiplier(ItemData kind) => GetMultiplierForRarity(kind.rarity) - 1 + 1
        + (kind.HasCollection() ? networthMultipliers.collection - 1 : 0)
        + (kind.IsBig5() ? networthMultipliers.big5 - 1 : 0);

    /// <summary>What an item adds when it is shown; a kind that nobody knows adds nothing.</summary>
    /// <param name="nwBenefit">The building's factor.</param>
    public long CalculateItemNetworth(RuntimeItemData item, float nwBenefit) =>
        item.itemConfig is { Data: var kind } ? (long)MathF.Ceiling(CalculateMultiplier(kind) * item.networth * nwBenefit) : 0;
}

public class SettingsGalleryRoomData
{
    public int roomNumber;

    /// <summary>The most items that it holds.</summary>
    public int slotSize;
    public int spaceSize;

    /// <summary>Its model is found by it.</summary>
    public string prefabId = "";
    public CostData? price;
}

/// <summary>Factors on an item's net worth; 1 changes nothing.</summary>
public class GalleryNetworthMultipliers
{
    public List<RarityPercent> rarity = [];
    public float collection = 1;
    public float big5 = 1;
}

public class RarityPercent
{
    public Rarity rarity;
    public float multiplier = 1;
}
