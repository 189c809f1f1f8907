namespace Vantor.App;

/// <summary>Stores how far the clock of a data folder is ahead of the system clock. Without this, the next start would turn the player's clock back.</summary>
public static class FolderClockOffset
{
    /// <summary>
    /// Returns the moment at which a sample player should start. A sample player takes part in a running league week, so between two weeks he starts with the
    /// next one.
    /// </summary>
    /// <returns>The moment in the format of --until, or an empty string for now.</returns>
    public static string GetSampleStart(DateTime machineTime) =>
        machineTime is { DayOfWeek: DayOfWeek.Sunday, Hour: >= 18 } or { DayOfWeek: DayOfWeek.Monday, Hour: < 10 } ? "Mon 10:05" : "";

    /// <summary>
    /// Returns how far the clock is ahead after adding <paramref name="days"/> and then moving on to the next moment that <paramref name="until"/> describes.
    /// Returns null if there is none.
    /// </summary>
    public static TimeSpan? GetOffset(string folder, double days, string until, DateTime machineTime)
    {
        try
        {
            var ahead = Read(folder) + TimeSpan.FromDays(days);
            return until.Length == 0 ? ahead : OffsetClock.FindNext(until, machineTime + ahead) - machineTime;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // the start will fail to open the same folder and report the error
            return TimeSpan.Zero;
        }
    }

    /// <summary>Stores the time. Call it only while this game has the folder locked, because another game may be running there.</summary>
    public static void Save(string folder, TimeSpan ahead)
    {
        try
        {
            if (ahead > Read(folder))
                AtomicFile.Write(GetFile(folder), Encoding.UTF8.GetBytes(ahead.ToString("c", CultureInfo.InvariantCulture)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageException.FromException(failure, GetFile(folder));
        }
    }

    static TimeSpan Read(string folder) =>
        TimeSpan.TryParse(AtomicFile.ReadText(GetFile(folder)), CultureInfo.InvariantCulture, out var ahead) ? ahead : default;

    static string GetFile(string folder) => Path.Combine(folder, "ahead.txt");
}
