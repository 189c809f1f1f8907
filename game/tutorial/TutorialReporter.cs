namespace Vantor.Analytics.List
{
    public static class TutorialStep
    {
        public const string ANALYTIC_NAME = "tutorial_step";

        public static AnalyticsData GetAnalytics(OnCompletedTutorialStep step) => new(ANALYTIC_NAME, new AnalyticsParameters()
            .With("tutorial_name", step.tutorialId.tutorialStageType)
            .With("step_name", step.indexStepName)
            .With("step_number", step.indexStep)
            .With("global_number", step.globalIndexStep)
            .With("onboarding_version", step.onboardingVersion)
            .With("optional", step.canSkip));
    }
}

namespace Vantor.Analytics
{
    /// <summary>Sends an analytics event for each completed tutorial step. The events show at which steps new players stop.</summary>
    public sealed class TutorialReporter : AnalyticsReporter
    {
        protected override void SubscribeToEvents() => AddEventReport<OnCompletedTutorialStep>(static step => Report(List.TutorialStep.GetAnalytics(step)));
    }
}
