namespace Tests.Game.App;

public sealed class FolderClockTests : DataFolderTest
{
    [Fact]
    public void Stored_clock_offset_never_decreases_between_starts()
    {
        // the computer's clock shows Wednesday noon; without a stored offset, the game's clock shows the same
        var now = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        Assert.Equal(TimeSpan.Zero, CalculateOffset());

        // moves the game's clock forward to Sunday 00:00
        var untilSunday = TimeSpan.FromDays(3.5);
        var offset = StartAndStoreOffset(CalculateOffset(daysToAdd: 3.5));
        Assert.Equal(untilSunday, offset);

        // a start on the next day must use the stored offset again
        var offsetOnNextDay = ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, daysToAdd: 0, advanceToDayAndTime: "", now.AddDays(1));
        Assert.Equal(untilSunday, offsetOnNextDay);

        // moves the game's clock from Sunday to Tuesday
        var untilTuesday = untilSunday + TimeSpan.FromDays(2);
        offset = StartAndStoreOffset(CalculateOffset(until: "Tue 00:00"));
        Assert.Equal(untilTuesday, offset);

        // a time that has already passed on the game's clock is refused
        Assert.Null(CalculateOffset(until: "2030-05-02 12:00"));

        // while another process uses the folder, the game can't start, and must not store a new offset
        using (new FileStream(Path.Combine(DataFolderPath, "open"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            StartAndStoreOffset(CalculateOffset(daysToAdd: 1), canOpen: false);
        Assert.Equal(untilTuesday, CalculateOffset());

        // calculates the offset for the next start of the game, which the switches --days and --until can increase
        TimeSpan? CalculateOffset(double daysToAdd = 0, string until = "") =>
            ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, daysToAdd, until, now);
    }

    /// <summary>Starts the game, which stores the offset in the folder. Returns the same offset.</summary>
    /// <param name="canOpen">Whether the game can open the folder. If not, it must report an error.</param>
    TimeSpan? StartAndStoreOffset(TimeSpan? offset, bool canOpen = true)
    {
        using var world = new World(new ManualClock());
        using var start = GameStartUp.ConfigureAndStart(DataFolderPath, clockOffset: offset!.Value);
        Assert.Equal(canOpen, start.StartError is null);
        return offset;
    }

    [Theory]
    [InlineData("2030-05-05 17:59", "")]
    [InlineData("2030-05-05 18:00", "Mon 10:05")]
    [InlineData("2030-05-06 09:59", "Mon 10:05")]
    [InlineData("2030-05-06 10:00", "")]
    public void Sample_player_starts_in_the_next_league_week_if_none_is_running(string now, string expectedStart) =>
        Assert.Equal(expectedStart, ClockOffsetStorage.GetStartDayAndTimeForSamplePlayer(DateTime.Parse(now, CultureInfo.InvariantCulture)));
}
