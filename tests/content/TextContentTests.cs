using System.Text.RegularExpressions;

namespace Tests.Content;

public sealed partial class TextContentTests
{
    static readonly string textsFolder = ContentFolder.GetSubfolderPath("texts");

    [Fact]
    public void Every_text_stands_once_in_each_language_with_the_same_placeholders()
    {
        var faults = new List<string>();
        var files = StringTables.Languages.SelectMany(static language => Directory.EnumerateFiles(Path.Combine(textsFolder, language), "*.json"));

        // a table can consist of several files, such as "Name.json" and "Name.other.json"
        var tables = files.Select(static path => Path.GetFileName(path).Split('.')[0]).Distinct();
        foreach (var table in tables)
        {
            var textsOfLanguages = StringTables.Languages.Select(language => ReadTexts(table, language)).ToArray();
            var keys = textsOfLanguages.SelectMany(static texts => texts.Select(static text => text.Key)).Distinct();
            faults.AddRange(keys.Where(key => !IsTranslated(key, textsOfLanguages)).Select(key => $"{table}: {key}"));
        }

        Assert.Empty(faults);
    }

    /// <summary>Reads a table of one language. Returns a lookup, because a dictionary would silently keep only one of two texts with the same key.</summary>
    static ILookup<string, string> ReadTexts(string table, string language) => StringTables.GetTableFiles(table, language)
        .SelectMany(static path => JsonDocument.Parse(File.ReadAllText(path)).RootElement.EnumerateObject())
        .ToLookup(static text => text.Name, static text => text.Value.GetString()!);

    /// <summary>Returns whether each language has exactly one text for this key, and all these texts have the same placeholders.</summary>
    static bool IsTranslated(string key, ILookup<string, string>[] textsOfLanguages)
    {
        var translations = new List<string>();
        foreach (var texts in textsOfLanguages)
        {
            var textsWithKey = texts[key].ToArray();
            if (textsWithKey.Length != 1 || textsWithKey[0].Length == 0)
                return false;

            translations.Add(textsWithKey[0]);
        }

        var placeholders = FindPlaceholders(translations[0]);
        return translations.TrueForAll(translation => FindPlaceholders(translation).SetEquals(placeholders));
    }

    static HashSet<string> FindPlaceholders(string text) => [.. Placeholder().Matches(text).Select(static match => match.Value)];

    [GeneratedRegex(@"\{\w+|<sprite=\d+>")]
    private static partial Regex Placeholder();
}
