namespace Vantor.Ads;

/// <summary>An ad that was seen, and what it has earned.</summary>
public record AdInfo(
    string AdPlatform, string ImpressionId, string AdAuctionId, string AdInstanceName, string AdFormat, string NetworkName, string Placement,
    double Revenue, double ECPM, string CreativeIdentifier, string Currency, string MetaMediation);

/// <summary>An ad was seen, and somebody pays for it.</summary>
public sealed record OnAdRevenuePaid(AdType Type, AdInfo Ad) : GameEvent;
