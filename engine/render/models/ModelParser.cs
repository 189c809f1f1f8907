namespace Engine;

/// <summary>Splits the text of model files into lines and options. Their meaning is checked later, when the model is built.</summary>
static class ModelParser
{
    // for each option: 1 if it needs a word after its name, as in "mirror x"; 0 if only numbers can follow, as in "at 0 1 0"
    static readonly Dictionary<string, int> options = new()
    {
        ["at"] = 0,
        ["x"] = 0,
        ["y"] = 0,
        ["z"] = 0,
        ["turn"] = 0,
        ["scale"] = 0,
        ["bevel"] = 0,
        ["taper"] = 0,
        ["lean"] = 0,
        ["sides"] = 0,
        ["row"] = 0,
        ["steps"] = 0,
        ["around"] = 0,
        ["sway"] = 0,
        ["swing"] = 0,
        ["uneven"] = 0,
        ["mid"] = 0,
        ["flat"] = 0,
        ["smooth"] = 0,
        ["closed"] = 0,
        ["lying"] = 0,
        ["mirror"] = 1,
        ["along"] = 1,
        ["when"] = 1,
        ["unless"] = 1,
    };

    /// <summary>Returns the models in a file. A faulty line is recorded in its model and doesn't affect others.</summary>
    public static List<ModelSource> ParseModels(string fileName, string fileText)
    {
        var models = new List<ModelSource>();
        var open = new Stack<(int Indent, List<ModelFileLine> Lines)>();
        var number = 0;
        foreach (var raw in fileText.EnumerateLines())
        {
            number++;
            var content = raw.TrimStart();
            var words = Split(content);
            if (words.Count == 0)
                continue;
            var location = $"{fileName}:{number}";
            var indent = raw.Length - content.Length;
            while (open.Count > 0 && open.Peek().Indent >= indent)
                open.Pop();
            if (open.Count == 0)
            {
                var isModel = words is ["model", _] or ["model", _, "like", _];
                var model = new ModelSource(isModel ? words[1] : "", location, words.Count == 4 ? words[3] : null);
                if (!isModel)
                    model.ErrorMessages.Add($"{location}: \"{words[0]}\" stands outside of a model; one begins with \"model NAME\"");
                models.Add(model);
                open.Push((indent, model.Lines));
                continue;
            }

            var lines = open.Peek().Lines;
            try
            {
                var line = ParseLine(location, words);
                lines.Add(line);
                open.Push((indent, line.Children));
            }
            catch (ModelException fault)
            {
                models[^1].ErrorMessages.Add(fault.Message);
            }
        }

        return models;
    }

    static ModelFileLine ParseLine(string location, List<string> words)
    {
        var at = 1;
        var name = "";
        if (at < words.Count && !IsNumber(words[at], out _) && !options.ContainsKey(words[at]) && !words[at].Contains('='))
            name = words[at++];
        var numbers = ReadNumbers(words, ref at);
        var found = new List<ModelOption>();
        while (at < words.Count)
        {
            var word = words[at++];
            if (word[0] == '"')
            {
                found.Add(new ModelOption("text", [], word[1..]));
                continue;
            }

            if (word.IndexOf('=') is > 0 and var sign)
            {
                found.Add(new ModelOption("=" + word[..sign], [], word[(sign + 1)..]));
                continue;
            }

            if (!options.TryGetValue(word, out var extra))
                throw new ModelException($"{location}: there is no option \"{word}\"");
            if (extra > 0 && at >= words.Count)
                throw new ModelException($"{location}: \"{word}\" needs a word behind it");
            var argument = extra > 0 ? words[at++] : "";
            found.Add(new ModelOption(word, ReadNumbers(words, ref at), argument));
        }

        return new ModelFileLine(location, words[0], name, numbers, [.. found]);
    }

    static float[] ReadNumbers(List<string> words, ref int at)
    {
        var start = at;
        while (at < words.Count && IsNumber(words[at], out _))
            at++;
        var numbers = new float[at - start];
        for (var index = 0; index < numbers.Length; index++)
            IsNumber(words[start + index], out numbers[index]);
        return numbers;
    }

    static bool IsNumber(string word, out float number) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);

    /// <summary>Splits a line into words at its spaces. A text in quotes becomes a single word, which begins with a quote to mark it as text. A "#" that stands
    /// alone begins a comment.</summary>
    static List<string> Split(ReadOnlySpan<char> line)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var isQuoted = false;
        for (var index = 0; index < line.Length; index++)
        {
            var letter = line[index];
            if (letter == '"')
            {
                isQuoted = !isQuoted;
                if (!isQuoted && word.Length == 1)
                    word.Append(' ');
            }

            if (isQuoted || letter is not (' ' or '\t' or '"'))
                word.Append(letter);
            else if (word.Length > 0)
            {
                words.Add(word.ToString());
                word.Clear();
            }

            if (!isQuoted && word.Length == 1 && letter == '#' && (index + 1 == line.Length || line[index + 1] == ' '))
                return words;
        }

        if (word.Length > 0)
            words.Add(word.ToString());
        return words;
    }
}
