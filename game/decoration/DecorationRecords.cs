namespace Vantor.Analytics.List;

public static class SquareStatuePlacedOrRemoved
{
    public const string ANALYTIC_NAME = "statue_placed_removed";

    public static AnalyticsData GetAnalytics(SquareStatueSaveData statue, BuildingSaveData square, bool isAdded, bool hadOtherStatue) =>
        new(ANALYTIC_NAME, new AnalyticsParameters()
            .AddEventTime()
            .With("square_name", square.GetBuildingData()!.id)
            .With("statue_name", statue.settingsStatueBuildingScriptable!.Data.id)
            .With("statue_level", statue.level)
            .With("statue_added", isAdded)
            .With("square_was_empty", !hadOtherStatue));
}

public static class SquareStatueCollect
{
    public const string ANALYTIC_NAME = "square_collected";

    public static AnalyticsData GetAnalytics(string playerId, double secondsToCollect) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("player_id", playerId)
        .With("time_to_collect", secondsToCollect));
}

public static class SkinBought
{
    public const string ANALYTIC_NAME = "skin_purchased";

    public static AnalyticsData GetAnalytics(SettingsSkinData skin) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .AddEventTime()
        .With("type_skin", skin.type)
        .With("sub_type_skin", skin.subType)
        .With("skin_id", skin.id));
}
