using System.Diagnostics;

namespace Vantor.Server;

/// <summary>The machine's clock. While that names a day on which there was no game yet, as after a flat battery, time goes on from the last moment that was right.</summary>
sealed class SoundClock(TimeProvider machine, DateTime? lastSave) : TimeProvider
{
    static readonly DateTime firstDay = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>When the machine began to run, by the last moment that was right.</summary>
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
