namespace Engine;

/// <summary>A model as its author wrote it.</summary>
sealed record ModelSource(string Name, string Place)
{
    public List<ModelLine> Lines { get; } = [];
    public List<string> Faults { get; } = [];
}
