namespace Engine;

/// <summary>A line in a model file: the kind of thing that it adds, its numbers, its options in their order, and the lines that are indented below
/// it.</summary>
sealed record ModelFileLine(string Location, string Kind, string Name, float[] Numbers, ModelOption[] Options)
{
    public List<ModelFileLine> Children { get; } = [];

    public string? FindOptionText(string optionName)
    {
        foreach (var one in Options)
            if (one.Name == optionName)
                return one.Word;
        return null;
    }

    public bool HasOption(string optionName) => FindOptionText(optionName) is not null;

    public float GetNumericOptionValue(string optionName, float fallback, int valueIndex = 0)
    {
        foreach (var one in Options)
            if (one.Name == optionName)
                return valueIndex < one.Numbers.Length ? one.Numbers[valueIndex] : one.Numbers.Length > 0 && valueIndex > 0 ? one.Numbers[^1] : fallback;
        return fallback;
    }

    public ModelException CreateException(string message) => new($"{Location}: {message}");
}

/// <summary>An option in a line of a model file, such as "at 0 1 0", "mirror x" or "wall=roof".</summary>
sealed record ModelOption(string Name, float[] Numbers, string Word);
