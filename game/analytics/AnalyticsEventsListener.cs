namespace Vantor.Analytics;

/// <summary>Runs all analytics reporters while it is enabled.</summary>
public class AnalyticsEventsListener : Component
{
    readonly AnalyticsReporter[] reporters = ImplementationFinder.CreateAll<AnalyticsReporter>();

    protected override void OnEnabled() => Array.ForEach(reporters, static reporter => reporter.StartReporting());

    protected override void OnDisabled() => Array.ForEach(reporters, static reporter => reporter.StopReporting());
}
