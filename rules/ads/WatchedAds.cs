namespace Vantor.RuntimeData;

/// <summary>How many ads a player has watched, for each place in the game that offers them.</summary>
[PlayerRecord("WatchedAds", IsSentWithAnswers = true)]
public sealed class WatchedAds
{
    public List<RewardedAdState> places = [];
}
