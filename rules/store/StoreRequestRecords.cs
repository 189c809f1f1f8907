namespace Vantor;

/// <summary>Buys a product of the store.</summary>
public class SendPurchaseRequest
{
    /// <summary>The platform's store.</summary>
    public string store = "";
    public string gameProductId = "";

    /// <summary>Proves a payment with real money; empty for all others.</summary>
    public string receipt = "";

    /// <summary>Who buys, for the server's log.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public ExtraLogInfo? extraLogInfo;

    /// <summary>For what belongs to one building.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public BuildingPurchaseParameters? buildingInfo;
}

/// <summary>The building for which something is bought.</summary>
public class BuildingPurchaseParameters
{
    public string playerBuildingId = "";
    public int slotNumber;

    /// <summary>For an assembly building, what it builds.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public FrameType? assembleType;
}

/// <summary>Changes gems into a material that is missing.</summary>
public sealed class ConvertCurrencyRequest
{
    public CurrencyType currencySubType;
    public int amount;
}

/// <summary>What the support has put aside for a player.</summary>
public sealed class ResponseGetSupportRefunds : GameResponseBase
{
    public RefundGroup[] rewardList = [];
}

public sealed class RefundGroup
{
    /// <summary>The text that goes with it; the usual one when empty.</summary>
    public string? messageId;
    public RewardValueDataWithString[] rewardsData = [];
}
