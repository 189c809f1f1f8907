namespace Tests.Rules.Shared;

public sealed class OffsetClockTests
{
    /// <summary>The current time is Sunday, 2030-05-05 12:00. The result is null for invalid text and for a date that isn't in the future.</summary>
    [Theory]
    [InlineData("Sun 17:59", "2030-05-05 17:59")]
    [InlineData("Sun 12:00", "2030-05-12 12:00")]
    [InlineData("sat 00:00", "2030-05-11 00:00")]
    [InlineData("2040-02-29 23:59", "2040-02-29 23:59")]
    [InlineData("2030-05-05 12:00", null)]
    [InlineData("Sun", null)]
    [InlineData("S 17:59", null)]
    [InlineData("Sun 25:00", null)]
    public void Weekday_and_time_are_parsed_as_their_next_occurrence(string text, string? expectedTime)
    {
        var sundayNoon = new DateTime(2030, 5, 5, 12, 0, 0, DateTimeKind.Utc);
        var time = OffsetClock.ParseNextOccurrence(text, sundayNoon);
        Assert.Equal(expectedTime, time?.ToString("yyyy-MM-dd HH:mm"));
    }
}
