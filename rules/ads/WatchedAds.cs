namespace Vantor.RuntimeData;

/// <summary>The ads that a player has watched lately, by the places that offered them.</summary>
[PlayerRecord("WatchedAds", JoinsAnswers = true)]
public sealed class WatchedAds
{
    public List<RewardedAdState> places = [];
}
