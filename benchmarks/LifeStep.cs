namespace Bench;

/// <summary>Something that a new player does as soon as he can. A class that knows such steps states them as <c>Steps</c>, and they are found by themselves.</summary>
/// <param name="Order">The lowest comes first; what nobody needs to do at once has a high one.</param>
/// <param name="Try">False when there was nothing to do.</param>
sealed record LifeStep(int Order, Func<Life, bool> Try)
{
    /// <summary>Done as well each time that he comes home with finds.</summary>
    public bool IsForFinds { get; init; }
}
