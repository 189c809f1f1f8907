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

        // the blocks that the next line can belong to, from the model to the lines below the previous line
        var openBlocks = new Stack<(int Indent, List<ModelFileLine> Lines)>();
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
            while (openBlocks.Count > 0 && openBlocks.Peek().Indent >= indent)
                openBlocks.Pop();

            var location = $"{fileName}:{lineNumber}";
            if (openBlocks.Count == 0)
            {
                var model = ParseFirstLineOfModel(location, words);
                models.Add(model);
                openBlocks.Push((indent, model.Lines));
                continue;
            }

            try
            {
                var line = ParseLine(location, words);
                openBlocks.Peek().Lines.Add(line);
                openBlocks.Push((indent, line.Children));
            }
            catch (ModelException fault)
            {
                models[^1].ErrorMessages.Add(fault.Message);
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

    /// <summary>Reads the kind of line, its name or colour, its numbers and its options, as in "cyl gold .05 .05 along z".</summary>
    static ModelFileLine ParseLine(string location, List<string> words)
    {
        var kind = words[0];
        var index = 1;
        var name = "";
        if (words.Count > 1 && IsName(words[1]))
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
            if (letter == '"')
                isQuoted = !isQuoted;

            var isEndOfWord = !isQuoted && letter is ' ' or '\t' or '"';
            if (isEndOfWord)
            {
                // an empty text becomes a space
                if (letter == '"' && word.Length == 1)
                    word.Append(' ');
                EndWord();
                continue;
            }

            word.Append(letter);
            var isAlone = word.Length == 1 && (index + 1 == line.Length || line[index + 1] == ' ');
            if (letter == '#' && isAlone && !isQuoted)
                return words;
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
}
