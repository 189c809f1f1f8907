using System.Text.RegularExpressions;

namespace Vantor;

/// <summary>Finds forbidden words in texts that players write. In a forbidden word, "*" stands for any number of characters, and "?" for exactly one.
/// A "*" at the beginning has no effect. Only whole words are found. Upper and lower case are treated the same.</summary>
public class Censor(IEnumerable<string> censoredWords)
{
    public List<string> CensoredWords { get; } = [.. censoredWords];

    Regex[]? patterns;

    Regex[] Patterns => patterns ??=
        [.. CensoredWords.Select(static word => new Regex(ToRegexPattern(word), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant))];

    public bool IsMatch(string text) => Patterns.Any(pattern => pattern.IsMatch(text));

    /// <summary>Replaces each character of a forbidden word with a star.</summary>
    public string CensorText(string text) =>
        Patterns.Aggregate(text, static (text, pattern) => pattern.Replace(text, static match => new string('*', match.Length)));

    /// <summary>Converts a word with the placeholders "*" and "?" to a regular expression.</summary>
    static string ToRegexPattern(string word)
    {
        var wordWithoutFirstStar = word.StartsWith('*') ? word[1..] : word;
        var pattern = Regex.Escape(wordWithoutFirstStar).Replace(@"\*", ".*?").Replace(@"\?", ".");
        return $@"\b{pattern}\b";
    }
}
