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

    public bool IsEnable() => collectionType != CollectionType.NONE;

    public bool HasReward() => rewardsData is { Length: > 0 };

    public List<string> GetItems() => [.. slotsData.Select(static slot => slot.itemConfigId)];

    public bool CheckCollectionNeedItemByItemConfigId(string itemConfigId) => GetSlotByItem(itemConfigId) is not null;

    public CollectionSlotData? GetSlotByItem(string itemConfigId) => Array.Find(slotsData, slot => slot.itemConfigId == itemConfigId);

    public string? GetSlotItemIdConfig(int slotNumber) => Array.Find(slotsData, slot => slot.slotNumber == slotNumber)?.itemConfigId;

    public int GetMaxPossibleNetworth() => networthPerLevel.GetValueOrDefault(StatuesLevel.GOLD);

    /// <summary>What so many completions are worth.</summary>
    public int GetNetworthForCompletions(int completions) => completions < 1 ? 0 : networthPerLevel.GetValueOrDefault((StatuesLevel)(completions - 1));

    /// <summary>How often its kind can be completed; what counts for a player is his record's.</summary>
    public int GetMaxCompletionAmount() => collectionType == CollectionType.NORMAL ? 3 : 1;

    /// <summary>Completions that raise the statue to a level.</summary>
    public int GetCompletionsToUnlockStatue(StatuesLevel statueLevel) => (int)statueLevel + (collectionType == CollectionType.NORMAL ? 1 : -1);

    public int GetSumItemsPrice() => slotsData.Sum(static slot => slot.itemConfig?.Data.price ?? 0);

    public void FillItemConfigs(DatabaseItemsScriptable databaseItems)
    {
        foreach (var slot in slotsData)
            slot.itemConfig = databaseItems.GetItemById(slot.itemConfigId);
    }
}
