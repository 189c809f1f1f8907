namespace Engine;

/// <summary>Splits the text of model files into lines and options. Their meaning is checked later, when the model is built.</summary>
static class ModelParser
{
    // options that only numbers can follow, as in "at 0 1 0"
    static readonly HashSet<string> numericOptions =
    [
        "at", "x", "y", "z", "turn", "scale", "bevel", "taper", "lean", "sides", "row", "steps", "around",
        "sway", "swing", "uneven", "mid", "flat", "smooth", "closed", "lying",
    ];

    // options that need a word after their name, as in "mirror x"
    static readonly HashSet<string> wordOptions = ["mirror", "along", "when", "unless"];

    /// <summary>Returns the models in a file. A faulty line is recorded in its model and doesn't affect others.</summary>
    public static List<ModelSource> ParseModels(string fileName, string fileText)
    {
        var models = new List<ModelSource>();

        // the lines to which the next line can belong, from the first line of the model to the previous line
        var possibleParents = new Stack<(int Indent, List<ModelFileLine> Children)>();
        var lineNumber = 0;
        foreach (var fileLine in fileText.EnumerateLines())
        {
            lineNumber++;
            var content = fileLine.TrimStart();
            var words = SplitIntoWords(content);
            if (words.Count == 0)
                continue;

            // a line belongs to the next line above it that is less indented
            var indent = fileLine.Length - content.Length;
            while (possibleParents.Count > 0 && possibleParents.Peek().Indent >= indent)
                possibleParents.Pop();

            var location = $"{fileName}:{lineNumber}";
            if (possibleParents.Count == 0)
            {
                var model = ParseFirstLineOfModel(location, words);
                models.Add(model);
                possibleParents.Push((indent, model.Lines));
            }
            else if (TryParseLine(location, words, models[^1]) is { } line)
            {
                possibleParents.Peek().Children.Add(line);
                possibleParents.Push((indent, line.Children));
            }
        }

        return models;
    }

    /// <summary>Reads a line such as "model radio_large like radio". Returns a model without a name if the line is faulty.</summary>
    static ModelSource ParseFirstLineOfModel(string location, List<string> words)
    {
        if (words is ["model", var modelName])
            return new ModelSource(modelName, location);
        if (words is ["model", var derivedModelName, "like", var baseModelName])
            return new ModelSource(derivedModelName, location, baseModelName);

        var error = $"{location}: \"{words[0]}\" stands outside of a model; one begins with \"model NAME\"";
        return new ModelSource("", location) { ErrorMessages = [error] };
    }

    /// <summary>Parses a line of a model. If the line is faulty, adds an error message to the model and returns null.</summary>
    static ModelFileLine? TryParseLine(string location, List<string> words, ModelSource model)
    {
        try
        {
            return ParseLine(location, words);
        }
        catch (ModelException fault)
        {
            model.ErrorMessages.Add(fault.Message);
            return null;
        }
    }

    /// <summary>Reads the kind of line, its name or colour, its numbers and its options, as in "cyl gold .05 .05 along z".</summary>
    static ModelFileLine ParseLine(string location, List<string> words)
    {
        var kind = words[0];
        var index = 1;
        var name = "";

        // a part always has a name, which can also be that of an option, as in "part swing"
        if (words.Count > 1 && (kind == "part" || IsName(words[1])))
        {
            name = words[1];
            index++;
        }

        var numbers = ReadNumbers(words, ref index);
        var options = new List<ModelOption>();
        while (index < words.Count)
            options.Add(ReadOption(location, words, ref index));
        return new ModelFileLine(location, kind, name, numbers, [.. options]);
    }

    static bool IsName(string word)
    {
        var isOption = numericOptions.Contains(word) || wordOptions.Contains(word) || word.Contains('=');
        return !isOption && !IsNumber(word, out _);
    }

    /// <summary>Reads the option that begins at <paramref name="index"/>, and moves the index behind it.</summary>
    static ModelOption ReadOption(string location, List<string> words, ref int index)
    {
        var word = words[index];
        index++;

        // a text in quotes
        if (word[0] == '"')
            return new ModelOption("text", Numbers: [], Word: word[1..]);

        // a colour or a way, as in "wall=roof"; the "=" in the name distinguishes a colour called "mirror" from the option "mirror"
        var equalsIndex = word.IndexOf('=');
        if (equalsIndex > 0)
            return new ModelOption("=" + word[..equalsIndex], Numbers: [], Word: word[(equalsIndex + 1)..]);

        var needsWord = wordOptions.Contains(word);
        if (!needsWord && !numericOptions.Contains(word))
            throw new ModelException($"{location}: there is no option \"{word}\"");

        var wordOfOption = "";
        if (needsWord)
        {
            if (index == words.Count)
                throw new ModelException($"{location}: \"{word}\" needs a word behind it");
            wordOfOption = words[index];
            index++;
        }

        return new ModelOption(word, ReadNumbers(words, ref index), wordOfOption);
    }

    /// <summary>Reads all numbers from <paramref name="index"/> up to the next word that is no number, and moves the index there.</summary>
    static float[] ReadNumbers(List<string> words, ref int index)
    {
        var numbers = new List<float>();
        for (; index < words.Count && IsNumber(words[index], out var number); index++)
            numbers.Add(number);
        return [.. numbers];
    }

    static bool IsNumber(string word, out float number) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    /// <summary>Splits a line into words at its spaces. A text in quotes becomes a single word, which begins with a quote to mark it as text. A "#" that stands
    /// alone begins a comment.</summary>
    static List<string> SplitIntoWords(ReadOnlySpan<char> line)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var isQuoted = false;
        for (var index = 0; index < line.Length; index++)
        {
            var letter = line[index];
            switch (letter)
            {
                case '"' when !isQuoted:
                    isQuoted = true;
                    word.Append(letter);
                    break;
                case '"':
                    // an empty text becomes a space
                    if (word.Length == 1)
                        word.Append(' ');
                    isQuoted = false;
                    EndWord();
                    break;
                case ' ' or '\t' when !isQuoted:
                    EndWord();
                    break;
                case '#' when !isQuoted && word.Length == 0 && IsEndOfWord(line, index + 1):
                    return words;
                default:
                    word.Append(letter);
                    break;
            }
        }

        EndWord();
        return words;

        void EndWord()
        {
            if (word.Length > 0)
                words.Add(word.ToString());
            word.Clear();
        }
    }

    static bool IsEndOfWord(ReadOnlySpan<char> line, int index) => index == line.Length || line[index] == ' ';
}
