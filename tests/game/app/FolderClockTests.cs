namespace Tests.Game.App;

public sealed class FolderClockTests : DataFolderTest
{
    [Fact]
    public void Stored_clock_offset_never_decreases_between_starts()
    {
        var now = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        Assert.Equal(TimeSpan.Zero, ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, 0, "", now));
        Assert.Equal(TimeSpan.FromDays(3.5), Start(3.5, ""));
        Assert.Equal(TimeSpan.FromDays(3.5), ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, 0, "", now.AddDays(1)));
        Assert.Equal(TimeSpan.FromDays(5.5), Start(0, "Tue 00:00"));
        Assert.Null(ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, 0, "2030-05-02 12:00", now));
        using (new FileStream(Path.Combine(DataFolderPath, "open"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Start(1, "", canOpen: false);
        Assert.Equal(TimeSpan.FromDays(5.5), ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, 0, "", now));

        TimeSpan Start(double daysAhead, string until, bool canOpen = true)
        {
            var ahead = ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, daysAhead, until, now)!.Value;
            using var world = new World(new ManualClock());
            using var start = GameStartUp.ConfigureAndStart(DataFolderPath, clockOffset: ahead);
            Assert.Equal(canOpen, start.StartError is null);
            return ahead;
        }
    }

    [Theory]
    [InlineData("2030-05-05 17:59", "")]
    [InlineData("2030-05-05 18:00", "Mon 10:05")]
    [InlineData("2030-05-06 09:59", "Mon 10:05")]
    [InlineData("2030-05-06 10:00", "")]
    public void Sample_player_starts_in_the_next_league_week_if_none_is_running(string now, string expectedStart) =>
        Assert.Equal(expectedStart, ClockOffsetStorage.GetStartDayAndTimeForSamplePlayer(DateTime.Parse(now, CultureInfo.InvariantCulture)));
}
