namespace Vantor.SettingsData;

/// <summary>The settings of one collection.</summary>
public class CollectionData
{
    /// <summary>The id of the collection. Its statue has the same id.</summary>
    public string collectionId = "";
    public CollectionSlotData[] slotsData = [];

    /// <summary>The rewards for completing the collection.</summary>
    public RewardValueData[] rewardsData = [];
    public CollectionType collectionType;

    /// <summary>The name of the sub-tab on which the collection is shown. It is null or empty for the tab's main page.</summary>
    public string? collectionSubType;

    /// <summary>The position of the collection on its tab.</summary>
    public int collectionOrder;

    /// <summary>The collection's net worth after the first, second and third completion.</summary>
    public Dictionary<StatuesLevel, int> networthPerLevel = [];
    public Rarity rarity;

    public bool IsEnable() => collectionType != CollectionType.NONE;

    public bool HasReward() => rewardsData is { Length: > 0 };

    public List<string> GetItems() => [.. slotsData.Select(static slot => slot.itemConfigId)];

    public bool CheckCollectionNeedItemByItemConfigId(string itemConfigId) => GetSlotByItem(itemConfigId) is not null;

    public CollectionSlotData? GetSlotByItem(string itemConfigId) => Array.Find(slotsData, slot => slot.itemConfigId == itemConfigId);

    public string? GetSlotItemIdConfig(int slotNumber) => Array.Find(slotsData, slot => slot.slotNumber == slotNumber)?.itemConfigId;

    public int GetMaxPossibleNetworth() => networthPerLevel.GetValueOrDefault(StatuesLevel.GOLD);

    /// <summary>Returns the collection's net worth after this many completions.</summary>
    public int GetNetworthForCompletions(int completions) => completions < 1 ? 0 : networthPerLevel.GetValueOrDefault((StatuesLevel)(completions - 1));

    /// <summary>Returns how often a collection of this type can usually be completed.
    /// For the collection of a player, use <see cref="CollectionSaveData.GetMaxCompletionAmount" />.</summary>
    public int GetMaxCompletionAmount() => collectionType == CollectionType.NORMAL ? 3 : 1;

    /// <summary>Returns how often the collection must be completed until its statue has this level.</summary>
    public int GetCompletionsToUnlockStatue(StatuesLevel statueLevel) => (int)statueLevel + (collectionType == CollectionType.NORMAL ? 1 : -1);

    public int GetSumItemsPrice() => slotsData.Sum(static slot => slot.itemConfig?.Data.price ?? 0);

    public void FillItemConfigs(DatabaseItemsScriptable databaseItems)
    {
        foreach (var slot in slotsData)
            slot.itemConfig = databaseItems.GetItemById(slot.itemConfigId);
    }
}
