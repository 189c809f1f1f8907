namespace Vantor.Analytics.List;

public static class KdSession
{
    public const string ANALYTIC_NAME = "kd_session_start";

    public static AnalyticsData GetAnalytics(string sessionId, string userSegment, bool requestSucceeded) => new(ANALYTIC_NAME, new AnalyticsParameters()
        .With("kd_session_id", sessionId)
        .With("kd_user_segment", userSegment)
        .With("kd_request_succeeded", requestSucceeded));
}

public static class KdRemoteApplied
{
    public const string ANALYTIC_NAME = "kd_remote_applied";

    public static AnalyticsData GetAnalytics(string userSegment) => new(ANALYTIC_NAME, new AnalyticsParameters().With("kd_user_segment", userSegment));
}

public static class KdUserGroupAssigned
{
    public const string ANALYTIC_NAME = "kd_user_group_assigned";

    public static AnalyticsData GetAnalytics(string group) => new(ANALYTIC_NAME, new AnalyticsParameters().With("kd_user_group", group));
}

public static class KdGamePause
{
    public const string ANALYTIC_NAME = "kd_game_pause";

    public static AnalyticsData GetAnalytics() => new(ANALYTIC_NAME);
}

public static class KdGameResume
{
    public const string ANALYTIC_NAME = "kd_game_resume";

    public static AnalyticsData GetAnalytics() => new(ANALYTIC_NAME);
}

public static class KdGameQuit
{
    public const string ANALYTIC_NAME = "kd_game_quit";

    public static AnalyticsData GetAnalytics() => new(ANALYTIC_NAME);
}
