using System.Text.RegularExpressions;

namespace Vantor;

/// <summary>Finds words that players may not write. In a word "*" stands for any run of characters and "?" for one;
/// words count whole, in any letter case.</summary>
public class Censor(IEnumerable<string> censoredWords)
{
    public List<string> CensoredWords { get; } = [.. censoredWords];

    Regex[]? patterns;

    Regex[] Patterns => patterns ??=
        [.. CensoredWords.Select(static word => new Regex(ToRegexPattern(word), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant))];

    public bool IsMatch(string text) => Patterns.Any(pattern => pattern.IsMatch(text));

    /// <summary>The text with a star for every character of a forbidden word.</summary>
    public string CensorText(string text) =>
        Patterns.Aggregate(text, static (text, pattern) => pattern.Replace(text, static match => new string('*', match.Length)));

    static string ToRegexPattern(string word)
    {
        const string run = ".*?";
        var pattern = Regex.Escape(word).Replace(@"\*", run).Replace(@"\?", ".");
        if (pattern.StartsWith(run, StringComparison.Ordinal))
            pattern = @"(^\b)*?" + pattern[run.Length..];
        return $@"\b{pattern}\b";
    }
}
