namespace Engine;

/// <summary>A line in a model file: the kind of thing that it adds, its numbers, its options in their order, and the lines that are indented below
/// it.</summary>
sealed record ModelLine(string Location, string Kind, string Name, float[] Numbers, ModelOption[] Options)
{
    public List<ModelLine> Children { get; } = [];

    public string? FindOptionText(string option)
    {
        foreach (var one in Options)
            if (one.Name == option)
                return one.Word;
        return null;
    }

    public bool HasOption(string option) => FindOptionText(option) is not null;

    public float GetOptionNumber(string option, float fallback, int index = 0)
    {
        foreach (var one in Options)
            if (one.Name == option)
                return index < one.Numbers.Length ? one.Numbers[index] : one.Numbers.Length > 0 && index > 0 ? one.Numbers[^1] : fallback;
        return fallback;
    }

    public ModelException CreateException(string message) => new($"{Location}: {message}");
}

/// <summary>An option in a line, such as "at 0 1 0", "mirror x" or "wall=roof".</summary>
sealed record ModelOption(string Name, float[] Numbers, string Word);
