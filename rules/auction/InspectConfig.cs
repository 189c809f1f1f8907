namespace Vantor.SettingsData;

/// <summary>What a player learns of a unit before the bidding.</summary>
public class InspectConfig
{
    /// <summary>Prices up to here are low.</summary>
    public int lowPriceValue;

    /// <summary>Prices from here on are high.</summary>
    public int highPriceValue;
    public float durationInSeconds;
    public float pauseAfterInspectInSeconds;

    /// <summary>The first one that fits an item says what is told of it.</summary>
    public InspectRule[] rules = [];
    public float minEstimationVariation;
    public float maxEstimationVariation;
    public RarityTime[] rarityTimes = [];

    /// <summary>Items can still be inspected while the bidding runs.</summary>
    public bool enableDuringAuction;

    /// <summary>Several items can be inspected at once.</summary>
    public bool enableSimultaneousItems;

    /// <summary>Seconds that it takes to look at an item of a rarity.</summary>
    public float GetTimeToInspectItem(Rarity rarity) => Array.Find(rarityTimes, entry => entry.rarity == rarity)?.seconds ?? 0;
}

/// <summary>Texts for the items to which it applies; one is drawn.</summary>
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
