namespace Vantor;

/// <summary>A clock that is a fixed time ahead of the computer's clock. It is used to try out later days.</summary>
public sealed class OffsetClock(TimeSpan offset) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + offset;

    /// <summary>Returns the next time (UTC) that a text such as "Sun 17:59" or "2040-02-29 23:59" describes, or null if there is none.</summary>
    public static DateTime? ParseNextOccurrence(string weekdayOrDateAndTime, DateTime now)
    {
        if (DateTime.TryParseExact(weekdayOrDateAndTime, "yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date))
            return date > now ? date : null;
        if (weekdayOrDateAndTime.Split(' ') is not [var day, var time]
            || !TimeOnly.TryParseExact(time, "HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var hour))
            return null;

        var days = Enumerable.Range(0, 8).Select(days => now.Date.AddDays(days) + hour.ToTimeSpan());
        return days.Cast<DateTime?>().FirstOrDefault(next => next > now
            && next.Value.DayOfWeek.ToString().StartsWith(day, StringComparison.OrdinalIgnoreCase) && day.Length >= 3);
    }
}
