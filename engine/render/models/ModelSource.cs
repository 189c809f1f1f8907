namespace Engine;

/// <summary>A model as its author wrote it.</summary>
/// <param name="Like">The model whose lines come before its own.</param>
sealed record ModelSource(string Name, string Place, string? Like = null)
{
    public List<ModelLine> Lines { get; init; } = [];
    public List<string> Faults { get; init; } = [];
}
