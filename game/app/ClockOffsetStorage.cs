namespace Vantor.App;

/// <summary>
/// Stores in a player's data folder how far the game's clock is ahead of the system clock. The next start of the game continues from that time.
/// </summary>
public static class ClockOffsetStorage
{
    /// <summary>Returns the time to which the game's clock is set for a new sample player: the start of the next league week if no league week is running,
    /// otherwise the current time.</summary>
    /// <returns>The time in the format of the --until switch, or an empty string for the current time.</returns>
    public static string GetStartDayAndTimeForSamplePlayer(DateTime systemTime)
    {
        var isBetweenLeagueWeeks = systemTime is { DayOfWeek: DayOfWeek.Sunday, Hour: >= 18 } or { DayOfWeek: DayOfWeek.Monday, Hour: < 10 };
        return isBetweenLeagueWeeks ? "Mon 10:05" : "";
    }

    /// <summary>Returns how far the game's clock will be ahead of the system clock after it has moved by some days, and then to a certain time.</summary>
    /// <param name="advanceToDayAndTime">The time to which the clock moves, such as "Mon 10:05". Empty to move it only by the days.</param>
    /// <returns>Null if the text describes no time in the future.</returns>
    public static TimeSpan? CalculateNewClockOffset(string dataFolder, double daysToAdd, string advanceToDayAndTime, DateTime systemTime)
    {
        try
        {
            var offset = ReadOffset(dataFolder) + TimeSpan.FromDays(daysToAdd);
            if (advanceToDayAndTime.Length == 0)
                return offset;

            var gameTime = systemTime + offset;
            var newGameTime = OffsetClock.ParseNextOccurrence(advanceToDayAndTime, gameTime);
            return newGameTime - systemTime;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // the game reports this error when it opens the same folder afterwards
            return TimeSpan.Zero;
        }
    }

    /// <summary>
    /// Stores a new offset of the game's clock if it is larger than the stored one. Call this only after this process has locked the folder, because another
    /// process of the game may be using it.
    /// </summary>
    public static void SaveClockOffset(string dataFolder, TimeSpan offset)
    {
        try
        {
            // never makes the offset smaller, so that the game's clock doesn't go back
            if (offset <= ReadOffset(dataFolder))
                return;

            var text = offset.ToString("c", CultureInfo.InvariantCulture);
            AtomicFile.Write(GetOffsetFile(dataFolder), Encoding.UTF8.GetBytes(text));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, GetOffsetFile(dataFolder));
        }
    }

    /// <summary>Returns the stored offset, or zero if none is stored.</summary>
    static TimeSpan ReadOffset(string folder)
    {
        var text = AtomicFile.ReadTextIfExists(GetOffsetFile(folder));
        return TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var offset) ? offset : TimeSpan.Zero;
    }

    static string GetOffsetFile(string folder) => Path.Combine(folder, "ahead.txt");
}
