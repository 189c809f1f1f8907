namespace Vantor;

/// <summary>Requests the reward for a pin's scavenge hunt.</summary>
public sealed class CollectScavengeRequest
{
    public string pinConfigId = "";
    public bool watchedAd;
}

/// <summary>Buys access to a pin.</summary>
public sealed class PurchaseMapPinRequest
{
    public string pinConfigId = "";
}

/// <summary>Contains the new state of the pin.</summary>
public sealed class ResponsePostCollectScavenge : GameResponseBase
{
    public MapPinStateData? playerPinData;
}

/// <summary>Contains the new state of the pin.</summary>
public sealed class ResponsePostPurchaseMapPin : GameResponseBase
{
    public MapPinStateData? playerPinData;
}
