namespace Vantor;

/// <summary>The texts about monuments, statue squares and skins.</summary>
public static class DecorationTexts
{
    public const string Table = "DecorationLocalization";

    public static LocalizedText Of(string key) => new(Table, key);

    public static string Get(string key) => StringTables.Get(Table, key);

    /// <summary>Formats a duration as hours if it is a whole number of hours, otherwise as minutes.</summary>
    public static string FormatDuration(int minutes) => minutes % 60 == 0 ? $"{minutes / 60}h" : $"{minutes}m";
}
