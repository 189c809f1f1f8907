namespace Vantor;

/// <summary>Sends the requests for the daily gifts to the server.</summary>
public static class DailyRewardsRequests
{
    public static Task<WebResult<ResponseDailyRewardGetInfo>> GetDailyRewards() =>
        new GetAPIWebRequest(EndpointType.GetDailyRewardsInfo).Request<ResponseDailyRewardGetInfo>();

    public static Task<WebResult<ResponseDailyRewardGetInfo>> PostCollectReward(int day, bool watchedAd) =>
        new PostAPIWebRequest(EndpointType.PostDailyRewardsCollect) { Body = new CollectDailyRewardRequest { day = day, watchedAd = watchedAd } }
            .Request<ResponseDailyRewardGetInfo>();
}
