namespace Engine;

/// <summary>The lines that describe a model in its file.</summary>
/// <param name="BaseModelName">The name of the model whose lines this model inherits; null for none.</param>
sealed record ModelSource(string Name, string Location, string? BaseModelName = null)
{
    public List<ModelFileLine> Lines { get; init; } = [];
    public List<string> ErrorMessages { get; init; } = [];
}
