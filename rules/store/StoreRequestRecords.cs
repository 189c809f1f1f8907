namespace Vantor;

/// <summary>Buys a product of the store.</summary>
public class SendPurchaseRequest
{
    /// <summary>The name of the platform's store.</summary>
    public string store = "";
    public string gameProductId = "";

    /// <summary>The proof of a payment with real money. It is empty for all other payments.</summary>
    public string receipt = "";

    /// <summary>Information about the buyer for the server's log.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public ExtraLogInfo? extraLogInfo;

    /// <summary>The building to which the product belongs, or null if it belongs to none.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public BuildingPurchaseParameters? buildingInfo;
}

/// <summary>The building, and the slot in it, for which a product is bought.</summary>
public class BuildingPurchaseParameters
{
    public string playerBuildingId = "";
    public int slotNumber;

    /// <summary>The kind of vehicle, if this is a vehicle hall.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public FrameType? assembleType;
}

/// <summary>Pays hard currency (gems) for a material that the player lacks.</summary>
public sealed class ConvertCurrencyRequest
{
    public CurrencyType currencySubType;
    public int amount;
}

/// <summary>The rewards that the support team has given to a player.</summary>
public sealed class ResponseGetSupportRefunds : GameResponseBase
{
    public RefundGroup[] rewardList = [];
}

public sealed class RefundGroup
{
    /// <summary>The key of the message that the player sees with the rewards. If it is null or empty, the standard message is used.</summary>
    public string? messageId;
    public RewardValueDataWithString[] rewardsData = [];
}
