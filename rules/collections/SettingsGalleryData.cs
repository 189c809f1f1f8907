namespace Vantor.SettingsData;

/// <summary>The settings of the rooms in a gallery, and the factors for the net worth of the items in them.</summary>
public class SettingsGalleryData : BaseData
{
    public List<SettingsGalleryRoomData> rooms = [];
    public GalleryNetworthMultipliers networthMultipliers = new();

    public SettingsGalleryRoomData? GetRoom(int roomNumber) => rooms.Find(room => room.roomNumber == roomNumber);

    /// <summary>Returns the factor for the net worth of items of this rarity. It is 1 if the rarity has none.</summary>
    public float GetMultiplierForRarity(Rarity rarity) => networthMultipliers.rarity.Find(entry => entry.rarity == rarity)?.multiplier ?? 1;

    /// <summary>Returns the factor for an item's net worth in a gallery.
    /// It starts at 1, and is higher for rare items, collection items and big-five items.</summary>
    public float CalculateMultiplier(ItemData item)
    {
        var rarityBonus = GetMultiplierForRarity(item.rarity) - 1;
        var collectionBonus = item.HasCollection() ? networthMultipliers.collection - 1 : 0;
        var big5Bonus = item.IsBig5() ? networthMultipliers.big5 - 1 : 0;
        return 1 + rarityBonus + collectionBonus + big5Bonus;
    }

    /// <summary>Returns the net worth that an item has in a gallery, or 0 if its settings are missing.</summary>
    /// <param name="nwBenefit">The factor by which the gallery's building raises the net worth.</param>
    public long CalculateItemNetworth(RuntimeItemData item, float nwBenefit)
    {
        if (item.itemConfig is null)
            return 0;

        var multiplier = CalculateMultiplier(item.itemConfig.Data);
        return (long)MathF.Ceiling(multiplier * item.networth * nwBenefit);
    }
}

public class SettingsGalleryRoomData
{
    public int roomNumber;

    /// <summary>The maximum number of items in the room.</summary>
    public int slotSize;
    public int spaceSize;

    /// <summary>The id of the room's model.</summary>
    public string prefabId = "";
    public CostData? price;
}

/// <summary>The factors for the net worth of items in a gallery. 1 means no change.</summary>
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
