namespace Engine;

/// <summary>A line in a model file: the kind of thing that it adds, its numbers, its options in their order, and the lines that are indented below
/// it.</summary>
sealed record ModelFileLine(string Location, string Kind, string Name, float[] Numbers, ModelOption[] Options)
{
    public List<ModelFileLine> Children { get; } = [];

    /// <summary>Returns the first option with this name, or null.</summary>
    public ModelOption? FindOption(string optionName)
    {
        foreach (var option in Options)
            if (option.Name == optionName)
                return option;
        return null;
    }

    /// <summary>Returns the word or text of an option: "" if it has none, and null if the line doesn't have this option.</summary>
    public string? FindOptionText(string optionName) => FindOption(optionName)?.Word;

    public bool HasOption(string optionName) => FindOption(optionName) is not null;

    /// <summary>Returns one of the numbers of an option, or its last one if there are fewer. Returns the fallback if the option is missing or has no
    /// numbers.</summary>
    public float GetNumericOptionValue(string optionName, float fallback, int valueIndex = 0)
    {
        var option = FindOption(optionName);
        if (option is null || option.Numbers.Length == 0)
            return fallback;

        var lastIndex = option.Numbers.Length - 1;
        return option.Numbers[Math.Min(valueIndex, lastIndex)];
    }

    public ModelException CreateException(string message) => new($"{Location}: {message}");
}

/// <summary>An option in a line of a model file, such as "at 0 1 0", "mirror x" or "wall=roof".</summary>
sealed record ModelOption(string Name, float[] Numbers, string Word);
