namespace Vantor.Analytics;

/// <summary>Turns what the features tell into records, as long as it is enabled.</summary>
public class AnalyticsEventsListener : Component
{
    readonly AnalyticsReporter[] reporters = Kinds.Make<AnalyticsReporter>();

    protected override void OnEnabled() => Array.ForEach(reporters, static reporter => reporter.Start());

    protected override void OnDisabled() => Array.ForEach(reporters, static reporter => reporter.Stop());
}
