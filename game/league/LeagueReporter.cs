using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports new player levels, visits to the ranking, and results in the league.</summary>
public sealed class LeagueReporter : AnalyticsReporter
{
    protected override void SubscribeToEvents()
    {
        AddEventReport<TriggerLevelUpFeedback>(OnPlayerLevelUp);
        AddEventReport<OnRankingFinished>(OnRankingFinished);
        AddEventReport<OnRegisteredLeague>(OnRegisteredLeague);
        AddEventReport<OnLeagueCollectReward>(OnLeagueCollectReward);
    }

    static void OnPlayerLevelUp(TriggerLevelUpFeedback levelUp)
    {
        Report(LevelUp.GetAnalytics(levelUp.levelUpData.newLevel));
        Report(LevelUp_NoParameter.GetAnalytics(levelUp.levelUpData.newLevel));
    }

    static void OnRankingFinished(OnRankingFinished visit) => Report(RankingVisited.GetAnalytics(visit.clickedChangeName));

    static void OnRegisteredLeague(OnRegisteredLeague joined) => Report(JoinedLeague.GetAnalytics(joined.division, joined.seasonModifier));

    static void OnLeagueCollectReward(OnLeagueCollectReward ended) => Report(LeagueEnded.GetAnalytics(ended));
}
