namespace Vantor.SettingsData;

/// <summary>Settings for the boxes in which some items of a storage unit are packed.</summary>
public class SettingsBoxesData : BaseData
{
    /// <summary>The highest price of an item in a junk box.</summary>
    public int junkMaxPrice;

    /// <summary>The kinds of boxes. If the server decides which items are packed, each of them gets the first kind that accepts it.</summary>
    public List<SettingsBoxData> boxes = [];

    /// <summary>Checks whether an item can be packed in a box of this kind.</summary>
    public bool CanContainItem(BoxType box, ItemData item, int price) => box switch
    {
        BoxType.NONE => false,
        BoxType.COLLECTION => item.HasCollection(),
        BoxType.JUNK => item.rarity == Rarity.COMMON && price <= junkMaxPrice,
        BoxType.JUNK_JACKPOT => item.rarity == Rarity.LEGENDARY,
        BoxType.AUTOMOBILES_AND_VEHICLES => item.IsFramePart(),
        _ => item.category == box.ToString().ToLowerInvariant(),
    };
}

/// <summary>How many boxes of one kind a storage unit can have, and how many items are in each.</summary>
public class SettingsBoxData
{
    public BoxType boxType;
    public int maxBoxes;
    public int minItems;
    public int maxItems;
    public float probabilityPerBox;
}
