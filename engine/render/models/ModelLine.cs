namespace Engine;

/// <summary>One line of a model's text: what it makes, its numbers, its options in their order, and the lines indented below it.</summary>
sealed record ModelLine(string Place, string Kind, string Name, float[] Numbers, ModelOption[] Options)
{
    public List<ModelLine> Children { get; } = [];

    public string? Word(string option)
    {
        foreach (var one in Options)
            if (one.Name == option)
                return one.Word;
        return null;
    }

    public bool Has(string option) => Word(option) is not null;

    public float Number(string option, float otherwise, int index = 0)
    {
        foreach (var one in Options)
            if (one.Name == option)
                return index < one.Numbers.Length ? one.Numbers[index] : one.Numbers.Length > 0 && index > 0 ? one.Numbers[^1] : otherwise;
        return otherwise;
    }

    public ModelException Fault(string what) => new($"{Place}: {what}");
}

/// <summary>An option behind a line: "at 0 1 0", "mirror x" or "wall=roof".</summary>
sealed record ModelOption(string Name, float[] Numbers, string Word);
