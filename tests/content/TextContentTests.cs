using System.Text.RegularExpressions;

namespace Tests.Content;

public sealed partial class TextContentTests
{
    static readonly string textsFolder = ContentFolder.GetSubfolderPath("texts");

    [Fact]
    public void Every_text_stands_once_in_each_language_with_the_same_placeholders()
    {
        var faults = new List<string>();
        var tables = StringTables.Languages.SelectMany(static language => Directory.EnumerateFiles(Path.Combine(textsFolder, language), "*.json"))
            .Select(static path => Path.GetFileName(path).Split('.')[0]).Distinct();
        foreach (var table in tables)
        {
            var texts = StringTables.Languages.Select(language => Read(table, language)).ToArray();
            foreach (var key in texts.SelectMany(static language => language.Select(static text => text.Key)).Distinct())
            {
                var same = texts.Select(language => language[key].ToArray()).ToArray();
                if (!same.All(static language => language is [{ Length: > 0 }]) || !same.All(language => Places(language[0]).SetEquals(Places(same[0][0]))))
                    faults.Add($"{table}: {key}");
            }
        }

        Assert.Empty(faults);

        // returns a lookup, because a dictionary would silently keep only one of two texts with the same key
        static ILookup<string, string> Read(string table, string language) => StringTables.GetTableFiles(table, language)
            .SelectMany(static path => JsonDocument.Parse(File.ReadAllText(path)).RootElement.EnumerateObject())
            .ToLookup(static text => text.Name, static text => text.Value.GetString()!);

        static HashSet<string> Places(string text) => [.. Placeholder().Matches(text).Select(static match => match.Value)];
    }

    [GeneratedRegex(@"\{\w+|<sprite=\d+>")]
    private static partial Regex Placeholder();
}
