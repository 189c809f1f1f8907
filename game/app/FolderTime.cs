namespace Vantor.App;

/// <summary>How far the time in which a folder's player lives is ahead of the machine's. The folder remembers it: else the next start would turn his clock back.</summary>
public static class FolderTime
{
    /// <summary>Prepared players are in the middle of a week of the league. Who begins between two of them begins with the next.</summary>
    /// <returns>Empty for now.</returns>
    public static string FindStart(DateTime machineTime) =>
        machineTime is { DayOfWeek: DayOfWeek.Sunday, Hour: >= 18 } or { DayOfWeek: DayOfWeek.Monday, Hour: < 10 } ? "Mon 10:05" : "";

    /// <summary>How far the player is ahead after these days, and then at this moment; null for a moment that never comes.</summary>
    public static TimeSpan? FindAhead(string folder, double days, string until, DateTime machineTime)
    {
        try
        {
            var ahead = Read(folder) + TimeSpan.FromDays(days);
            return until.Length == 0 ? ahead : MovedClock.FindNext(until, machineTime + ahead) - machineTime;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // the start finds the same folder closed, and says so
            return TimeSpan.Zero;
        }
    }

    /// <summary>Remembers it. Only who has the folder to himself may do so: a start beside an open game moves nothing.</summary>
    public static void Keep(string folder, TimeSpan ahead)
    {
        try
        {
            if (ahead > Read(folder))
                WholeFile.Write(PlaceIn(folder), Encoding.UTF8.GetBytes(ahead.ToString("c", CultureInfo.InvariantCulture)));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw StorageFault.Of(failure, PlaceIn(folder));
        }
    }

    static TimeSpan Read(string folder) => TimeSpan.TryParse(WholeFile.ReadText(PlaceIn(folder)), CultureInfo.InvariantCulture, out var ahead) ? ahead : default;

    static string PlaceIn(string folder) => Path.Combine(folder, "ahead.txt");
}
