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
        int bits;
        Gl.QueryFacts(Gl.TimeElapsed, Gl.QueryBits, &bits);
        isSupported = bits > 0;
        fixed (int* ids = queries)
            Gl.GenQueries(QueryCount, ids);
        Milliseconds = isSupported ? 0 : null;
    }

    /// <summary>Milliseconds for the last finished frame; null if the graphics card can't measure it.</summary>
    public double? Milliseconds { get; private set; }

    public void Begin()
    {
        isMeasuring = isSupported && startedCount - finishedCount < QueryCount;
        if (isMeasuring)
            Gl.BeginQuery(Gl.TimeElapsed, queries[startedCount % QueryCount]);
    }

    public void End()
    {
        if (isMeasuring)
        {
            Gl.EndQuery(Gl.TimeElapsed);
            startedCount++;
        }

        isMeasuring = false;
        while (finishedCount < startedCount)
        {
            ulong value;
            Gl.QueryValue(queries[finishedCount % QueryCount], Gl.QueryIsDone, &value);
            if (value == 0)
                return;

            Gl.QueryValue(queries[finishedCount++ % QueryCount], Gl.QueryResult, &value);
            Milliseconds = value / 1e6;
        }
    }
}
