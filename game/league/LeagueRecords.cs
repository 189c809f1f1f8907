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

    public static AnalyticsData GetAnalytics(string division, SeasonModifierData? modifier) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("division", division)
        .With("boost", $"{modifier?.type ?? LeagueModifier.NONE}_{modifier?.subType}"));
}

public static class LeagueEnded
{
    public const string ANALYTIC_NAME = "league_ended";

    public static AnalyticsData GetAnalytics(OnLeagueCollectReward ended)
    {
        var data = new AnalyticsParameters()
            .AddEventTime()
            .With("division", ended.division)
            .With("position", ended.position)
            .With("status", ended.allocation switch
            {
                PlayerLeagueAllocation.STAY => "maintained",
                PlayerLeagueAllocation.UP => "promoted",
                PlayerLeagueAllocation.DOWN => "relegated",
                _ => "none",
            })
            .With("score", ended.score);
        foreach (var (index, slot) in ended.slots.Index())
            data.With($"item_id{index + 1}", slot.item is { itemConfigId.Length: > 0 } item ? AnalyticsHelper.GetItemCod(item) : "");
        return new(ANALYTIC_NAME, data);
    }
}
