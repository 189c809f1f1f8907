namespace Engine;

/// <summary>A clock that stands still until <see cref="Advance"/> moves it forward, for tests and tools.</summary>
/// <param name="localTimeZone">The time zone of the local time; null for the time zone of the computer.</param>
public sealed class ManualClock(DateTimeOffset? start = null, TimeZoneInfo? localTimeZone = null) : TimeProvider
{
    readonly DateTimeOffset start = start ?? new DateTimeOffset(2026, 1, 5, 9, 0, 0, TimeSpan.Zero);
    readonly List<Timer> timers = [];
    long ticks;

    public override TimeZoneInfo LocalTimeZone => localTimeZone ?? base.LocalTimeZone;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Interlocked.Read(ref ticks);

    public override DateTimeOffset GetUtcNow() => start + AddedToUtcNow + TimeSpan.FromTicks(GetTimestamp());

    /// <summary>How far the date and time are set forward, or back if negative. Changing this doesn't run any timers.</summary>
    public TimeSpan AddedToUtcNow { get; set; }

    /// <summary>The number of timers that are still running.</summary>
    public int ActiveTimerCount
    {
        get
        {
            lock (timers)
                return timers.Count(static timer => timer.Due < long.MaxValue);
        }
    }

    /// <summary>Lets time pass, and runs the timers that become due, in their order.</summary>
    public void Advance(TimeSpan duration)
    {
        var end = GetTimestamp() + duration.Ticks;
        while (true)
        {
            Timer? next;
            lock (timers)
            {
                next = timers.Where(timer => timer.Due <= end).MinBy(timer => timer.Due);
                if (next is null)
                    break;
                Interlocked.Exchange(ref ticks, Math.Max(GetTimestamp(), next.Due));
                next.Reschedule();
            }

            next.Call();
        }

        Interlocked.Exchange(ref ticks, end);
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, callback, state);
        timer.Change(dueTime, period);
        lock (timers)
            timers.Add(timer);
        return timer;
    }

    sealed class Timer(ManualClock clock, TimerCallback callback, object? state) : ITimer
    {
        TimeSpan period;

        public long Due { get; private set; } = long.MaxValue;

        public bool Change(TimeSpan dueTime, TimeSpan newPeriod)
        {
            period = newPeriod;
            Due = dueTime < TimeSpan.Zero ? long.MaxValue : clock.GetTimestamp() + dueTime.Ticks;
            return true;
        }

        public void Reschedule() => Due = period > TimeSpan.Zero ? Due + period.Ticks : long.MaxValue;

        public void Call() => callback(state);

        public void Dispose()
        {
            lock (clock.timers)
                clock.timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
