using Vantor.Analytics.List;

namespace Vantor.Analytics;

/// <summary>Reports new player levels, visits to the ranking, and results in the league.</summary>
public sealed class LeagueReporter : AnalyticsReporter
{
    protected override void Subscribe()
    {
        On<TriggerLevelUpFeedback>(OnPlayerLevelUp);
        On<OnRankingFinished>(OnRankingFinished);
        On<OnRegisteredLeague>(OnRegisteredLeague);
        On<OnLeagueCollectReward>(OnLeagueCollectReward);
    }

    static void OnPlayerLevelUp(TriggerLevelUpFeedback risen)
    {
        Tell(LevelUp.GetAnalytics(risen.levelUpData.newLevel));
        Tell(LevelUp_NoParameter.GetAnalytics(risen.levelUpData.newLevel));
    }

    static void OnRankingFinished(OnRankingFinished visit) => Tell(RankingVisited.GetAnalytics(visit.clickedChangeName));

    static void OnRegisteredLeague(OnRegisteredLeague joined) => Tell(JoinedLeague.GetAnalytics(joined.division, joined.seasonModifier));

    static void OnLeagueCollectReward(OnLeagueCollectReward ended) => Tell(LeagueEnded.GetAnalytics(ended));
}
