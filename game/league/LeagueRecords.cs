namespace Vantor.Analytics.List;

public static class RankingVisited
{
    public const string ANALYTIC_NAME = "ranking_visited";

    public static AnalyticsData GetAnalytics(bool clickedChangeName) =>
        new(ANALYTIC_NAME, new AnalyticsParameters().AddEventTime().With("clicked_on_change_name", clickedChangeName));
}

public static class LevelUp
{
    public const string ANALYTIC_NAME = "level_up";

    public static AnalyticsData GetAnalytics(int level) => new(ANALYTIC_NAME, new AnalyticsParameters().With("level", level).AddEventTime());
}

public static class LevelUp_NoParameter
{
    public static AnalyticsData GetAnalytics(int level) => new("level_up_number_" + level.ToString(CultureInfo.InvariantCulture));
}

public static class JoinedLeague
{
    public const string ANALYTIC_NAME = "joined_league";

    /// <param name="modifier">This week's bonus; null if there is none.</param>
    public static AnalyticsData GetAnalytics(string division, SeasonModifierData? modifier)
    {
        var bonusType = modifier?.type ?? LeagueModifier.NONE;
        return new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("division", division)
            .With("boost", $"{bonusType}_{modifier?.subType}"));
    }
}

public static class LeagueEnded
{
    public const string ANALYTIC_NAME = "league_ended";

    public static AnalyticsData GetAnalytics(OnLeagueCollectReward ended)
    {
        var parameters = new AnalyticsParameters()
            .AddEventTime()
            .With("division", ended.division)
            .With("position", ended.position)
            .With("status", GetStatusName(ended.allocation))
            .With("score", ended.score);

        // the items with which the player took part; an empty slot has an empty id
        for (var index = 0; index < ended.slots.Count; index++)
        {
            var item = ended.slots[index].item;
            var hasItem = item is { itemConfigId.Length: > 0 };
            var itemId = hasItem ? AnalyticsHelper.GetItemCod(item!) : "";
            parameters.With($"item_id{index + 1}", itemId);
        }

        return new(ANALYTIC_NAME, parameters);
    }

    static string GetStatusName(PlayerLeagueAllocation allocation) => allocation switch
    {
        PlayerLeagueAllocation.STAY => "maintained",
        PlayerLeagueAllocation.UP => "promoted",
        PlayerLeagueAllocation.DOWN => "relegated",
        _ => "none",
    };
}
