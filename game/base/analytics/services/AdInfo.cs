namespace Vantor.Ads;

/// <summary>An ad that the player has seen, and its revenue.</summary>
public record AdInfo(
    string AdPlatform, string ImpressionId, string AdAuctionId, string AdInstanceName, string AdFormat, string NetworkName, string Placement,
    double Revenue, double ECPM, string CreativeIdentifier, string Currency, string MetaMediation);

/// <summary>Sent when the player has seen an ad that brings revenue.</summary>
public sealed record OnAdRevenuePaid(AdType Type, AdInfo Ad) : GameEvent;
