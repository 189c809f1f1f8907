namespace Vantor.App;

/// <summary>How far the time in which a folder's player lives is ahead of the machine's. The folder remembers it: else the next start would turn his clock back.</summary>
public static class FolderTime
{
    /// <summary>Prepared players are in the middle of a week of the league. Who begins between two of them begins with the next.</summary>
    /// <returns>Empty for now.</returns>
    public static string FindStart(DateTime machineTime) =>
        machineTime is { DayOfWeek: DayOfWeek.Sunday, Hour: >= 18 } or { DayOfWeek: DayOfWeek.Monday, Hour: < 10 } ? "Mon 10:05" : "";

    /// <summary>Lets days pass, then the time until a moment, and ends with how far the player is ahead now; null for a moment that never comes.</summary>
    public static TimeSpan? Move(string folder, double days, string until, DateTime machineTime)
    {
        var file = Path.Combine(folder, "ahead.txt");
        try
        {
            _ = TimeSpan.TryParse(WholeFile.ReadText(file), CultureInfo.InvariantCulture, out var before);
            var ahead = before + TimeSpan.FromDays(days);
            if (until.Length > 0)
            {
                if (MovedClock.FindNext(until, machineTime + ahead) is not { } moment)
                    return null;
                ahead = moment - machineTime;
            }
            if (ahead != before)
                WholeFile.Write(file, Encoding.UTF8.GetBytes(ahead.ToString("c", CultureInfo.InvariantCulture)));
            return ahead;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // the start finds the same folder closed, and says so
            return TimeSpan.Zero;
        }
    }
}
