namespace Vantor;

/// <summary>Asks for the reward of a pin's hunt.</summary>
public sealed class CollectScavengeRequest
{
    public string pinConfigId = "";
    public bool watchedAd;
}

/// <summary>Buys the way into a pin.</summary>
public sealed class PurchaseMapPinRequest
{
    public string pinConfigId = "";
}

/// <summary>The pin as it stands after the reward was collected.</summary>
public sealed class ResponsePostCollectScavenge : GameResponseBase
{
    public MapPinStateData? playerPinData;
}

/// <summary>The pin as it stands after the purchase.</summary>
public sealed class ResponsePostPurchaseMapPin : GameResponseBase
{
    public MapPinStateData? playerPinData;
}
