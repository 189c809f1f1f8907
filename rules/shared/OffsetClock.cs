namespace Vantor;

/// <summary>A clock that is a fixed time ahead of the computer's clock. It is used to try out later days.</summary>
public sealed class OffsetClock(TimeSpan offset) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + offset;

    /// <summary>Returns the next time (UTC) that a text such as "Sun 17:59" or "2040-02-29 23:59" describes, or null if there is none.</summary>
    public static DateTime? ParseNextOccurrence(string weekdayOrDateAndTime, DateTime now)
    {
        var isDate = DateTime.TryParseExact(weekdayOrDateAndTime, "yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date);
        if (isDate)
            return date > now ? date : null;
        return ParseNextWeekday(weekdayOrDateAndTime, now);
    }

    /// <summary>Returns the next time that a text such as "Sun 17:59" describes, or null if the text is invalid.
    /// The name of the day needs at least three letters.</summary>
    static DateTime? ParseNextWeekday(string weekdayAndTime, DateTime now)
    {
        if (weekdayAndTime.Split(' ') is not [{ Length: >= 3 } weekday, var timeText])
            return null;
        if (!TimeOnly.TryParseExact(timeText, "HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var time))
            return null;

        // today's weekday comes again after 7 days, in case the time has already passed today
        for (var daysLater = 0; daysLater <= 7; daysLater++)
        {
            var moment = now.Date.AddDays(daysLater) + time.ToTimeSpan();
            var isRightWeekday = $"{moment.DayOfWeek}".StartsWith(weekday, StringComparison.OrdinalIgnoreCase);
            if (isRightWeekday && moment > now)
                return moment;
        }

        return null;
    }
}
