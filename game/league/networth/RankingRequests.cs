namespace Vantor;

/// <summary>Sends the requests for the net worth ranking and for the rewards of net worth levels.</summary>
public static class RankingRequests
{
    public static Task<WebResult<RankingNetworthResponse>> GetRankingGlobal() =>
        new GetAPIWebRequest(EndpointType.GetRankingGlobal).Request<RankingNetworthResponse>();

    /// <summary>Collects the mystery box of a net worth level and updates the list of collected levels. Returns null if the request failed.</summary>
    public static async Task<CollectMilestonesResponse?> PostCollectMilestone(int milestoneLevel)
    {
        var answer = await new PostAPIWebRequest(EndpointType.PostCollectMilestone)
        {
            Body = new CollectNetworthRewardRequest { milestoneLevel = milestoneLevel },
        }
            .Request<CollectMilestonesResponse>();
        if (answer is not { isSuccess: true, Result: { playerMilestones: { } collected } result })
            return null;

        GameData.Player.playerMilestones.collectedLevels = collected.collectedLevels;
        return result;
    }
}
