namespace Vantor.RuntimeData;

/// <summary>How many ads a player has watched, for each place in the game that offers them.</summary>
[PlayerRecord("WatchedAds", IsSentWithResponses = true)]
public sealed class WatchedAdsRecord
{
    public List<RewardedAdState> places = [];
}
