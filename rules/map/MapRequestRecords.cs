namespace Vantor;

/// <summary>Collects the reward of the scavenge hunt at a pin of the map.</summary>
public sealed class CollectScavengeHuntRewardRequest
{
    public string pinConfigId = "";
    public bool watchedAd;
}

/// <summary>Buys access to a pin of the map.</summary>
public sealed class BuyMapPinAccessRequest
{
    public string pinConfigId = "";
}

/// <summary>The answer to collecting the reward of a scavenge hunt, with the new state of the pin.</summary>
public sealed class ResponsePostCollectScavenge : GameResponseBase
{
    public MapPinStateData? playerPinData;
}

/// <summary>The answer to buying access to a pin of the map, with the new state of the pin.</summary>
public sealed class ResponsePostPurchaseMapPin : GameResponseBase
{
    public MapPinStateData? playerPinData;
}
