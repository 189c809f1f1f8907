namespace Vantor;

/// <summary>Sends the request that collects a mission's reward to the server.</summary>
public static class MissionRequests
{
    /// <summary>Collects the reward of a mission. The response also contains the next mission.</summary>
    /// <param name="saveForLater">True to apply the changes in the response only when <see cref="TriggerCheckAndUpdate"/> is sent.</param>
    public static Task<WebResult<GameResponseBase>> PostCollectMissionReward(int chapterOrder, int missionOrder, bool watchedAd, bool saveForLater)
    {
        var updates = new GameUpdateSettings();
        if (saveForLater)
        {
            GameUpdateType[] allUpdateTypes = [.. updates.gameUpdateDictionary.Keys];
            updates.DelayUpdates(allUpdateTypes);
        }

        var request = new PostAPIWebRequest(EndpointType.PostCollectMissionReward)
        {
            canFail = true,
            canFailAutoRetriesCount = 5,
            gameUpdateSettings = updates,
            Body = new CollectMissionRewardRequest { chapterOrder = chapterOrder, missionOrder = missionOrder, watchedAd = watchedAd },
        };
        return request.Request<GameResponseBase>();
    }
}
