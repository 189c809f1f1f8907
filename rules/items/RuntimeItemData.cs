namespace Vantor.RuntimeData;

/// <summary>One item: of a player, of a unit, or only shown.</summary>
public class RuntimeItemData : ICopy<RuntimeItemData>
{
    public string playerItemId = "";

    /// <summary>Its kind.</summary>
    public string itemConfigId = "";
    public DateTime acquisitionDate;
    public ItemState state;
    public AppraisalStatus appraisalStatus = AppraisalStatus.NONE;

    /// <summary>What this one sells for, as it is.</summary>
    public int price;

    /// <summary>0 until it has been computed.</summary>
    public int networth;
    public bool isTrash;
    public bool isBox;
    public bool isNew;
    public bool leagueUsed;

    /// <summary>What the player is told while inspecting a unit; drawn once.</summary>
    [JsonIgnore] public int? estimatedPrice;

    /// <summary>Its kind's settings, linked by the items database.</summary>
    [JsonIgnore] public SettingsItemScriptable? itemConfig;

    /// <summary>It lies in a box, or it doesn't; none when chance decides.</summary>
    [JsonIgnore] public bool? isPacked;

    /// <summary>Placed by the first-time experience.</summary>
    [JsonIgnore] public bool ftueItem;

    /// <summary>Takes over another item's values; whether the league used it stays.</summary>
    public void UpdateValues(RuntimeItemData newItem)
    {
        itemConfig = newItem.itemConfig ?? itemConfig;
        (playerItemId, itemConfigId, price, state) = (newItem.playerItemId, newItem.itemConfigId, newItem.price, newItem.state);
        (acquisitionDate, isBox, isTrash, isNew) = (newItem.acquisitionDate, newItem.isBox, newItem.isTrash, newItem.isNew);
        (estimatedPrice, networth, appraisalStatus) = (newItem.estimatedPrice, newItem.networth, newItem.appraisalStatus);
    }

    public RuntimeItemData Copy()
    {
        var copy = new RuntimeItemData();
        copy.UpdateValues(this);
        return copy;
    }

    public bool IsNewExtraordinaryItem() => !isTrash && !isBox && isNew && itemConfig?.Data.rarity > Rarity.UNCOMMON;

    /// <summary>The same estimate for the item's whole life.</summary>
    public int GetEstimatedPrice(float minVariation, float maxVariation, Random chance) =>
        estimatedPrice ??= (int)(price * (minVariation + (maxVariation - minVariation) * chance.NextSingle()));

    public int GetPrice(bool useFullPrice) => useFullPrice ? itemConfig!.Data.price : price;

    public FrameType GetFrameType() => itemConfig?.Data.GetFrameType() ?? FrameType.NONE;

    /// <summary>What is known of its worth; of an item that nobody has looked at, its kind tells, and its price follows.</summary>
    public AppraisalStatus GetAppraisalStatus(EconomyConfigData economy)
    {
        if (appraisalStatus == AppraisalStatus.NONE && itemConfig is { Data: var kind })
        {
            appraisalStatus = ItemValue.GetAppraisalStatusItem(kind);
            price = ItemValue.CalcPriceItem(kind, state, appraisalStatus, economy);
        }
        return appraisalStatus;
    }

    public int GetNetworth(EconomyConfigData economy) =>
        networth != 0 ? networth : networth = ItemValue.CalcNetworthItem(itemConfig?.Data, state, GetAppraisalStatus(economy), economy);
}
