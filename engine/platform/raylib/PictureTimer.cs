namespace Engine.Platform;

/// <summary>Asks the graphics card how long it takes for a picture, and never waits for the answer.</summary>
sealed unsafe class PictureTimer
{
    // the card works a few pictures behind
    const int Count = 4;

    readonly int[] queries = new int[Count];
    readonly bool canTell;
    int asked, answered;
    bool isOpen;

    public PictureTimer()
    {
        int bits;
        Gl.QueryFacts(Gl.TimeElapsed, Gl.QueryBits, &bits);
        canTell = bits > 0;
        fixed (int* ids = queries)
            Gl.GenQueries(Count, ids);
        Milliseconds = canTell ? 0 : null;
    }

    /// <summary>Of the last picture that is done; null when the card can't tell.</summary>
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
