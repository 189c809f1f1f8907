namespace Tests.Game.App;

public sealed class FolderClockTests : DataFolderTest
{
    [Fact]
    public void Stored_clock_offset_never_decreases_between_starts()
    {
        // the computer's clock shows Wednesday noon. Without a stored offset, the game's clock shows the same
        Assert.Equal(TimeSpan.Zero, CalculateOffset());

        // moves the game's clock forward by three and a half days, to the beginning of Sunday
        var offsetToSunday = CalculateOffset(daysToAdd: 3.5);
        Assert.Equal(TimeSpan.FromDays(3.5), offsetToSunday);
        Assert.True(TryStart(offsetToSunday));

        // a start on the next day must use the stored offset again
        Assert.Equal(offsetToSunday, CalculateOffset(daysLater: 1));

        // moves the game's clock from Sunday to Tuesday
        var offsetToTuesday = CalculateOffset(until: "Tue 00:00");
        Assert.Equal(TimeSpan.FromDays(3.5 + 2), offsetToTuesday);
        Assert.True(TryStart(offsetToTuesday));

        // a time that has already passed on the game's clock is refused
        const string thursday = "2030-05-02 12:00";
        Assert.Null(CalculateOffset(until: thursday));

        // while another process uses the folder, the game can't start, and must not store a new offset
        using (new FileStream(Path.Combine(DataFolderPath, "open"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.False(TryStart(CalculateOffset(daysToAdd: 1)));
        Assert.Equal(offsetToTuesday, CalculateOffset());
    }

    /// <summary>Returns how far the game's clock will be ahead at its next start. The switches --days and --until can increase this offset.</summary>
    /// <param name="daysLater">Days since Wednesday noon on the computer's clock.</param>
    TimeSpan? CalculateOffset(double daysToAdd = 0, string until = "", int daysLater = 0)
    {
        var wednesdayNoon = new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc);
        return ClockOffsetStorage.CalculateNewClockOffset(DataFolderPath, daysToAdd, until, systemTime: wednesdayNoon.AddDays(daysLater));
    }

    /// <summary>Starts the game, which stores the offset in the folder. Returns false if the game can't open the folder.</summary>
    bool TryStart(TimeSpan? offset)
    {
        using var world = new World(new ManualClock());
        using var start = GameStartUp.ConfigureAndStart(DataFolderPath, clockOffset: offset!.Value);
        return start.StartError is null;
    }

    [Theory]
    [InlineData("2030-05-05 17:59", "")]
    [InlineData("2030-05-05 18:00", "Mon 10:05")]
    [InlineData("2030-05-06 09:59", "Mon 10:05")]
    [InlineData("2030-05-06 10:00", "")]
    public void Sample_player_starts_in_the_next_league_week_if_none_is_running(string now, string expectedStart) =>
        Assert.Equal(expectedStart, ClockOffsetStorage.GetStartDayAndTimeForSamplePlayer(DateTime.Parse(now, CultureInfo.InvariantCulture)));
}
