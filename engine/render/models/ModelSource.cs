namespace Engine;

/// <summary>The text of a model, split into lines.</summary>
/// <param name="Like">The name of the model whose lines come before its own; null for none.</param>
sealed record ModelSource(string Name, string Place, string? Like = null)
{
    public List<ModelLine> Lines { get; init; } = [];
    public List<string> Faults { get; init; } = [];
}
