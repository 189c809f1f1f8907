namespace Vantor;

/// <summary>Sends the requests of the season pass to the server.</summary>
public static class SeasonPassRequests
{
    public static Task<WebResult<SeasonPassResponse>> GetSeasonPassRequest() => new GetAPIWebRequest(EndpointType.GetSeasonPass).Request<SeasonPassResponse>();

    public static Task<WebResult<SeasonPassResponse>> PostCollectMilestoneRequest(string seasonId, int level, bool premium) =>
        new PostAPIWebRequest(EndpointType.PostCollectMilestoneSeasonPass)
        {
            canFail = true,
            canFailAutoRetriesCount = 2,
            Body = new CollectSeasonRewardRequest { seasonId = seasonId, level = level, premium = premium },
        }.Request<SeasonPassResponse>();

    public static Task<WebResult<SeasonPassResponse>> PostCollectRelicPointsRequest(string seasonId, string itemConfigId) =>
        new PostAPIWebRequest(EndpointType.PostCollectRelicPointsSeasonPass)
        {
            canFail = true,
            canFailAutoRetriesCount = 2,
            Body = new CollectRelicPointsRequest { seasonId = seasonId, itemConfigId = itemConfigId },
        }.Request<SeasonPassResponse>();

    /// <summary>Collects the rewards that the player earned in a past season but didn't collect.</summary>
    public static Task<WebResult<SeasonPassResponse>> CollectOldSeasonRewards(string seasonId)
    {
        // decides what the response changes in the player's data
        var responseSettings = new GameUpdateSettings();

        // the popup with the rewards opens the mystery boxes itself, and applies the delayed changes when it is closed
        responseSettings.RemoveGameUpdate(GameUpdateType.MysteryBox);
        responseSettings.DelayUpdates(GameUpdateType.Inventory, GameUpdateType.Wallet, GameUpdateType.Skins);
        return new PostAPIWebRequest(EndpointType.PostSeasonPassCollectOldSeason)
        {
            Body = new CollectOldSeasonRewardsRequest { seasonId = seasonId },
            gameUpdateSettings = responseSettings,
        }.Request<SeasonPassResponse>();
    }
}
