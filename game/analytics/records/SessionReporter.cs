using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports when sessions start, pause and end.</summary>
public sealed class SessionReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<OnNewSessionID>(OnNewSession);
        AddEventReport<OnGameConfigsRetrieved>(GameRemoteConfigsApplied);
        AddEventReport<OnUserAssignedToGroups>(UserAssignedToGroups);
        AddEventReport<OnSessionStateChanged>(OnSessionStateChanged);
    }

    static void OnNewSession(OnNewSessionID session) =>
        Report(KdSession.GetAnalytics(session.newID, HvTestABTool.GetFirstSegment(), HvTestABTool.requestSucceeded));

    static void GameRemoteConfigsApplied(OnGameConfigsRetrieved _) => Report(KdRemoteApplied.GetAnalytics(HvTestABTool.GetFirstSegment()));

    static void UserAssignedToGroups(OnUserAssignedToGroups assigned) => Report(assigned.groups.Select(KdUserGroupAssigned.GetAnalytics));

    static void OnSessionStateChanged(OnSessionStateChanged session) => Report(session.eventTrackingType switch
    {
        SessionEventTrackingType.Pause => KdGamePause.GetAnalytics(),
        SessionEventTrackingType.Resume => KdGameResume.GetAnalytics(),
        SessionEventTrackingType.Quit => KdGameQuit.GetAnalytics(),
        _ => throw new ArgumentOutOfRangeException(nameof(session), session.eventTrackingType, null),
    });
}
