namespace Engine.Platform;

/// <summary>A timer that measures how long the graphics card takes for a frame, without ever waiting for the result.</summary>
sealed unsafe class GpuTimer
{
    // results arrive a few frames later, so several measurements run at the same time
    const int QueryCount = 4;

    readonly int[] queries = new int[QueryCount];
    readonly bool isSupported;
    int startedCount, finishedCount;
    bool isMeasuring;

    public GpuTimer()
    {
        // a graphics card that can't measure the time has a counter without any bits
        int counterBits;
        Gl.QueryFacts(Gl.TimeElapsed, Gl.QueryBits, &counterBits);
        isSupported = counterBits > 0;
        Milliseconds = isSupported ? 0 : null;

        fixed (int* ids = queries)
            Gl.GenQueries(QueryCount, ids);
    }

    /// <summary>Milliseconds for the last finished frame; null if the graphics card can't measure it.</summary>
    public double? Milliseconds { get; private set; }

    /// <summary>Starts to measure a frame, unless the results of too many earlier frames are still missing.</summary>
    public void Begin()
    {
        isMeasuring = isSupported && startedCount - finishedCount < QueryCount;
        if (isMeasuring)
            Gl.BeginQuery(Gl.TimeElapsed, queries[startedCount % QueryCount]);
    }

    /// <summary>Ends the measurement of a frame, and reads the results that have arrived meanwhile.</summary>
    public void End()
    {
        if (isMeasuring)
        {
            Gl.EndQuery(Gl.TimeElapsed);
            startedCount++;
            isMeasuring = false;
        }

        while (finishedCount < startedCount && TryReadResult(queries[finishedCount % QueryCount], out var nanoseconds))
        {
            Milliseconds = nanoseconds / 1e6;
            finishedCount++;
        }
    }

    static bool TryReadResult(int query, out ulong nanoseconds)
    {
        ulong isDone, result;
        nanoseconds = 0;
        Gl.QueryValue(query, Gl.QueryIsDone, &isDone);
        if (isDone == 0)
            return false;

        Gl.QueryValue(query, Gl.QueryResult, &result);
        nanoseconds = result;
        return true;
    }
}
