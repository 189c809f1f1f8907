namespace Vantor.Analytics.List
{
    public static class InGameReview
    {
        public const string ANALYTIC_NAME = "game_review";

        public static AnalyticsData GetAnalytics() => new(ANALYTIC_NAME, new AnalyticsParameters().AddEventTime());
    }
}

namespace Vantor.Analytics
{
    /// <summary>Reports that the player has rated the game.</summary>
    public sealed class GameReviewReporter : AnalyticsReporter
    {
        protected override void SubscribeToEvents() => AddEventReport<OnGameReview>(static _ => Report(List.InGameReview.GetAnalytics()));
    }
}
