using System.Diagnostics;

namespace Vantor.Server;

/// <summary>The system clock, corrected when it is obviously wrong. If the system clock shows a date before 2026, for example after a flat battery, this clock
/// continues from the last plausible time instead.</summary>
sealed class CorrectedSystemClock(TimeProvider systemClock, DateTime? lastSaveTime) : TimeProvider
{
    static readonly DateTime earliestPlausibleTime = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>The time when the machine was switched on, in ticks. At first, it is an estimate, which assumes that no time has passed since the last
    /// save. Several requests may use it at the same time.</summary>
    long bootTicks = (lastSaveTime ?? earliestPlausibleTime).Ticks - TicksSinceBoot;

    /// <summary>The time since the machine was switched on, in ticks. It is right even if the system clock is wrong.</summary>
    static long TicksSinceBoot => Stopwatch.GetElapsedTime(0).Ticks;

    public override DateTimeOffset GetUtcNow()
    {
        var systemTime = systemClock.GetUtcNow();
        var isPlausible = systemTime >= earliestPlausibleTime;
        if (isPlausible)
        {
            // the next times can be calculated from this value if the system clock becomes wrong
            Volatile.Write(ref bootTicks, systemTime.UtcTicks - TicksSinceBoot);
            return systemTime;
        }

        var estimatedTicks = Volatile.Read(ref bootTicks) + TicksSinceBoot;
        return new(estimatedTicks, TimeSpan.Zero);
    }
}
