namespace Vantor;

/// <summary>Sends the requests for the net worth ranking and for the rewards of net worth levels.</summary>
public static class RankingRequests
{
    public static Task<WebResult<RankingNetworthResponse>> GetRankingGlobal() =>
        new GetAPIWebRequest(EndpointType.GetRankingGlobal).Request<RankingNetworthResponse>();

    /// <summary>Collects the mystery box of a net worth level and updates the list of collected levels. Returns null if the request failed.</summary>
    public static async Task<CollectMilestonesResponse?> PostCollectMilestone(int milestoneLevel)
    {
        var request = new PostAPIWebRequest(EndpointType.PostCollectMilestone)
        {
            Body = new CollectNetworthRewardRequest { milestoneLevel = milestoneLevel },
        };
        var result = await request.Request<CollectMilestonesResponse>();
        if (!result.TryGetResponse(out var response) || response.playerMilestones is null)
            return null;

        GameData.Player.playerMilestones.collectedLevels = response.playerMilestones.collectedLevels;
        return response;
    }
}
