namespace Vantor;

public static class LevelUpRequests
{
    /// <param name="viewAd">An advertisement was watched to the end.</param>
    public static Task<WebResult<LevelUpResponse>> PostCollectLevelUpReward(bool viewAd) =>
        new PostAPIWebRequest(EndpointType.PostCollectLevelUpReward) { Body = new CollectLevelRewardRequest { viewAd = viewAd } }.Request<LevelUpResponse>();
}
