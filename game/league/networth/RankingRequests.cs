namespace Vantor;

/// <summary>Asks the server who is how rich, and for the boxes of net worth.</summary>
public static class RankingRequests
{
    public static Task<WebResult<RankingNetworthResponse>> GetRankingGlobal() => new GetAPIWebRequest(EndpointType.GetRankingGlobal).Request<RankingNetworthResponse>();

    /// <summary>Collects the box of a level; the player's record knows it afterwards. None when that failed.</summary>
    public static async Task<CollectMilestonesResponse?> PostCollectMilestone(int milestoneLevel)
    {
        var answer = await new PostAPIWebRequest(EndpointType.PostCollectMilestone) { Body = new CollectMilestonesRequest { milestoneLevel = milestoneLevel } }.Request<CollectMilestonesResponse>();
        if (answer is not { isSuccess: true, Result: { playerMilestones: { } collected } result })
            return null;
        Containers.Get<RuntimePlayerDataScriptable>().Data.playerMilestones.collectedLevels = collected.collectedLevels;
        return result;
    }
}
