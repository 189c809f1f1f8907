namespace Vantor;

public static class LevelUpRequests
{
    /// <param name="viewAd">True if the player has watched an ad to double the rewards.</param>
    public static Task<WebResult<LevelUpResponse>> PostCollectLevelUpReward(bool viewAd) =>
        new PostAPIWebRequest(EndpointType.PostCollectLevelUpReward) { Body = new CollectLevelRewardRequest { viewAd = viewAd } }.Request<LevelUpResponse>();
}
