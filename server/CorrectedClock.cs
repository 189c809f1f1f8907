using System.Diagnostics;

namespace Vantor.Server;

/// <summary>The system clock, corrected when it is obviously wrong. If it shows a date before 2026, as after a flat battery, time continues from the last
/// plausible time.</summary>
sealed class CorrectedClock(TimeProvider machine, DateTime? lastSave) : TimeProvider
{
    static readonly DateTime firstDay = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>When the machine was switched on, in ticks, calculated from the last plausible time.</summary>
    long start = (lastSave ?? firstDay).Ticks - RunningTime;

    static long RunningTime => Stopwatch.GetElapsedTime(0).Ticks;

    public override DateTimeOffset GetUtcNow()
    {
        var now = machine.GetUtcNow();
        if (now < firstDay)
            return new(Volatile.Read(ref start) + RunningTime, TimeSpan.Zero);
        Volatile.Write(ref start, now.UtcTicks - RunningTime);
        return now;
    }
}
