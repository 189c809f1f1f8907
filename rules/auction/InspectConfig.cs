namespace Vantor.SettingsData;

/// <summary>Settings for inspecting the items in a storage unit before the bidding.</summary>
public class InspectConfig
{
    /// <summary>Items up to this price are described as cheap.</summary>
    public int lowPriceValue;

    /// <summary>Items from this price on are described as expensive.</summary>
    public int highPriceValue;
    public float durationInSeconds;
    public float pauseAfterInspectInSeconds;

    /// <summary>The rules for describing an item. The first rule that applies to the item is used.</summary>
    public InspectRule[] rules = [];
    public float minEstimationVariation;
    public float maxEstimationVariation;
    public RarityTime[] rarityTimes = [];

    /// <summary>True if items can still be inspected during the bidding.</summary>
    public bool enableDuringAuction;

    /// <summary>True if several items can be inspected at the same time.</summary>
    public bool enableSimultaneousItems;

    /// <summary>Returns how many seconds it takes to inspect an item of this rarity.</summary>
    public float GetTimeToInspectItem(Rarity rarity) => Array.Find(rarityTimes, entry => entry.rarity == rarity)?.seconds ?? 0;
}

/// <summary>A rule for describing items: the property that an item must have, and several texts, of which one is shown at random.</summary>
public class InspectRule
{
    public InspectRuleType type;
    public string[] localizationKeys = [];
}

public class RarityTime
{
    public Rarity rarity;
    public float seconds;
}
