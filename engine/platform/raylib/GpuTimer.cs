namespace Engine.Platform;

/// <summary>A timer that measures how long the graphics card takes for a frame, without ever waiting for the result.</summary>
sealed unsafe class GpuTimer
{
    // results arrive a few frames later, so several measurements run at the same time
    const int Count = 4;

    readonly int[] queries = new int[Count];
    readonly bool canTell;
    int asked, answered;
    bool isOpen;

    public GpuTimer()
    {
        int bits;
        Gl.QueryFacts(Gl.TimeElapsed, Gl.QueryBits, &bits);
        canTell = bits > 0;
        fixed (int* ids = queries)
            Gl.GenQueries(Count, ids);
        Milliseconds = canTell ? 0 : null;
    }

    /// <summary>Milliseconds for the last finished frame; null if the graphics card can't measure it.</summary>
    public double? Milliseconds { get; private set; }

    public void Begin()
    {
        isOpen = canTell && asked - answered < Count;
        if (isOpen)
            Gl.BeginQuery(Gl.TimeElapsed, queries[asked % Count]);
    }

    public void End()
    {
        if (isOpen)
        {
            Gl.EndQuery(Gl.TimeElapsed);
            asked++;
        }
        isOpen = false;
        while (answered < asked)
        {
            ulong value;
            Gl.QueryValue(queries[answered % Count], Gl.QueryIsDone, &value);
            if (value == 0)
                return;
            Gl.QueryValue(queries[answered++ % Count], Gl.QueryResult, &value);
            Milliseconds = value / 1e6;
        }
    }
}
