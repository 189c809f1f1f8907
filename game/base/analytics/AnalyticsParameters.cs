namespace Vantor.Analytics;

/// <summary>The parameters of an analytics event, in the order in which they were added. Numbers are written the same way in every language.</summary>
public sealed class AnalyticsParameters : Dictionary<string, string?>
{
    public AnalyticsParameters With(string key, string? value)
    {
        Add(key, value);
        return this;
    }

    public AnalyticsParameters With(string key, long value) => With(key, value.ToString(CultureInfo.InvariantCulture));

    public AnalyticsParameters With(string key, double value) => With(key, value.ToString(CultureInfo.InvariantCulture));

    public AnalyticsParameters With(string key, decimal value) => With(key, value.ToString(CultureInfo.InvariantCulture));

    public AnalyticsParameters With(string key, bool value) => With(key, value ? bool.TrueString : bool.FalseString);

    public AnalyticsParameters With(string key, Enum value) => With(key, value.ToString());
}
