namespace Vantor.RuntimeData;

/// <summary>A player's counts of watched ads, one entry for each place in the game that offers them.</summary>
[PlayerRecord("WatchedAds", IsSentWithAnswers = true)]
public sealed class WatchedAds
{
    public List<RewardedAdState> places = [];
}
