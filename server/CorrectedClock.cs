using System.Diagnostics;

namespace Vantor.Server;

/// <summary>The system clock, corrected when it is obviously wrong. If it shows a date before 2026, for example after a flat battery, this clock continues from
/// the last plausible time instead.</summary>
sealed class CorrectedClock(TimeProvider systemClock, DateTime? lastSaveTime) : TimeProvider
{
    static readonly DateTime firstDay = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>The time when the machine was switched on, in ticks. It is calculated from the last plausible time.</summary>
    long start = (lastSaveTime ?? firstDay).Ticks - RunningTime;

    static long RunningTime => Stopwatch.GetElapsedTime(0).Ticks;

    public override DateTimeOffset GetUtcNow()
    {
        var now = systemClock.GetUtcNow();
        if (now < firstDay)
            return new(Volatile.Read(ref start) + RunningTime, TimeSpan.Zero);
        Volatile.Write(ref start, now.UtcTicks - RunningTime);
        return now;
    }
}
