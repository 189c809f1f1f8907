namespace Engine;

/// <summary>A clock that stands still until <see cref="Advance"/> moves it forward, for tests and tools.</summary>
/// <param name="start">The first date and time; null for a Monday morning.</param>
/// <param name="localTimeZone">The time zone of the local time; null for the time zone of the computer.</param>
public sealed class ManualClock(DateTimeOffset? start = null, TimeZoneInfo? localTimeZone = null) : TimeProvider
{
    readonly DateTimeOffset start = start ?? new DateTimeOffset(2026, 1, 5, 9, 0, 0, TimeSpan.Zero);
    readonly List<Timer> timers = [];

    /// <summary>The time that has passed since the start. Other threads may read it at any time.</summary>
    long elapsedTicks;

    public override TimeZoneInfo LocalTimeZone => localTimeZone ?? base.LocalTimeZone;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => Interlocked.Read(ref elapsedTicks);

    public override DateTimeOffset GetUtcNow() => start + AddedToUtcNow + TimeSpan.FromTicks(GetTimestamp());

    /// <summary>How far the date and time are set forward, or back if negative. Changing this doesn't run any timers.</summary>
    public TimeSpan AddedToUtcNow { get; set; }

    /// <summary>The number of timers that are still running.</summary>
    public int ActiveTimerCount
    {
        get
        {
            lock (timers)
                return timers.Count(static timer => timer.Due != Timer.Never);
        }
    }

    /// <summary>Lets time pass, and runs the timers that become due, in their order.</summary>
    public void Advance(TimeSpan duration)
    {
        var end = GetTimestamp() + duration.Ticks;
        while (true)
        {
            Timer? nextTimer;
            lock (timers)
            {
                nextTimer = timers.Where(timer => timer.Due <= end).MinBy(static timer => timer.Due);
                if (nextTimer is null)
                    break;

                // the clock shows the time at which the timer is due, but never goes back
                var newTime = Math.Max(GetTimestamp(), nextTimer.Due);
                Interlocked.Exchange(ref elapsedTicks, newTime);
                nextTimer.Reschedule();
            }

            // outside the lock, so that other threads can use the clock meanwhile
            nextTimer.Call();
        }

        Interlocked.Exchange(ref elapsedTicks, end);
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
        public const long Never = long.MaxValue;

        /// <summary>The time between two calls; zero or negative if the timer runs only once.</summary>
        TimeSpan period;

        /// <summary>The timestamp of the next call, or <see cref="Never"/>.</summary>
        public long Due { get; private set; } = Never;

        public bool Change(TimeSpan dueTime, TimeSpan newPeriod)
        {
            period = newPeriod;

            // a negative time stops the timer
            Due = dueTime < TimeSpan.Zero ? Never : clock.GetTimestamp() + dueTime.Ticks;
            return true;
        }

        /// <summary>Sets the time of the next call, after the timer has become due.</summary>
        public void Reschedule() => Due = period > TimeSpan.Zero ? Due + period.Ticks : Never;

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
