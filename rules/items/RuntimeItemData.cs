namespace Vantor.RuntimeData;

/// <summary>A single item, for example in a player's inventory or at an auction.</summary>
public class RuntimeItemData : ICopy<RuntimeItemData>
{
    public string playerItemId = "";

    /// <summary>The id of the item's kind in the settings.</summary>
    public string itemConfigId = "";
    public DateTime acquisitionDate;
    public ItemState state;
    public AppraisalStatus appraisalStatus = AppraisalStatus.NONE;

    /// <summary>The price for which this item can be sold in its current state.</summary>
    public int price;

    /// <summary>The item's net worth, or 0 if it hasn't been calculated yet.</summary>
    public int networth;
    public bool isTrash;
    public bool isBox;
    public bool isNew;
    public bool leagueUsed;

    /// <summary>The estimated price that the player sees when inspecting the item.</summary>
    [JsonIgnore]
    public int? estimatedPrice;

    /// <summary>The settings of the item's kind. <see cref="DatabaseItemsScriptable" /> sets them.</summary>
    [JsonIgnore]
    public SettingsItemScriptable? itemConfig;

    /// <summary>True if the item is packed in a box in the storage unit, false if it isn't. If this is null, it is decided at random.</summary>
    [JsonIgnore]
    public bool? isPackedInBox;

    /// <summary>True if the game has placed this item in a storage unit especially for a new player.</summary>
    [JsonIgnore]
    public bool ftueItem;

    /// <summary>Copies all values from another item, except for leagueUsed.</summary>
    public void UpdateValues(RuntimeItemData newItem)
    {
        // an item from the server isn't linked to its settings yet
        itemConfig = newItem.itemConfig ?? itemConfig;
        playerItemId = newItem.playerItemId;
        itemConfigId = newItem.itemConfigId;
        price = newItem.price;
        state = newItem.state;
        acquisitionDate = newItem.acquisitionDate;
        isBox = newItem.isBox;
        isTrash = newItem.isTrash;
        isNew = newItem.isNew;
        estimatedPrice = newItem.estimatedPrice;
        networth = newItem.networth;
        appraisalStatus = newItem.appraisalStatus;
    }

    public RuntimeItemData Copy()
    {
        var copy = new RuntimeItemData();
        copy.UpdateValues(this);
        return copy;
    }

    public bool IsNewExtraordinaryItem() => !isTrash && !isBox && isNew && itemConfig?.Data.rarity > Rarity.UNCOMMON;

    /// <summary>Returns the price that the player is told as an estimate. It is chosen at random in the first call, and then stays the same.</summary>
    public int GetEstimatedPrice(float minVariation, float maxVariation, Random random)
    {
        if (estimatedPrice is null)
        {
            var variation = minVariation + (maxVariation - minVariation) * random.NextSingle();
            estimatedPrice = (int)(price * variation);
        }

        return estimatedPrice.Value;
    }

    public int GetPrice(bool useFullPrice) => useFullPrice ? itemConfig!.Data.price : price;

    public FrameType GetFrameType() => itemConfig?.Data.GetFrameType() ?? FrameType.NONE;

    /// <summary>Returns the item's appraisal status. If it has none yet, it gets the usual one for its kind, and its price is updated.</summary>
    public AppraisalStatus GetAppraisalStatus(EconomyConfigData economy)
    {
        if (appraisalStatus == AppraisalStatus.NONE && itemConfig is not null)
        {
            appraisalStatus = ItemValueCalculator.GetAppraisalStatusItem(itemConfig.Data);
            price = ItemValueCalculator.CalcPriceItem(itemConfig.Data, state, appraisalStatus, economy);
        }

        return appraisalStatus;
    }

    /// <summary>Returns the item's net worth. It is calculated in the first call.</summary>
    public int GetNetworth(EconomyConfigData economy)
    {
        if (networth == 0)
            networth = ItemValueCalculator.CalcNetworthItem(itemConfig?.Data, state, GetAppraisalStatus(economy), economy);
        return networth;
    }
}
