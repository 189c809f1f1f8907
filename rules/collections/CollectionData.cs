namespace Vantor.SettingsData;

/// <summary>One collection.</summary>
public class CollectionData
{
    /// <summary>Also the id of its statue.</summary>
    public string collectionId = "";
    public CollectionSlotData[] slotsData = [];

    /// <summary>What completing it gives.</summary>
    public RewardValueData[] rewardsData = [];
    public CollectionType collectionType;

    /// <summary>The tab within its kind's tab; empty for the main one.</summary>
    public string? collectionSubType;

    /// <summary>The place within its tab.</summary>
    public int collectionOrder;

    /// <summary>What the first, second and third completion are worth.</summary>
    public Dictionary<StatuesLevel, int> networthPerLevel = [];
    public Rarity rarity;
}
