namespace Vantor.SettingsData;

/// <summary>The boxes in which a unit's items may be packed.</summary>
public class SettingsBoxesData : BaseData
{
    /// <summary>The highest price of what goes into a box of junk.</summary>
    public int junkMaxPrice;

    /// <summary>In the order in which they are tried.</summary>
    public List<SettingsBoxData> boxes = [];

    /// <summary>Whether a kind of box takes an item.</summary>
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

/// <summary>How many boxes of one kind a unit may have, and what is in them.</summary>
public class SettingsBoxData
{
    public BoxType boxType;
    public int maxBoxes;
    public int minItems;
    public int maxItems;
    public float probabilityPerBox;
}
