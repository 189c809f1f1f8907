namespace Vantor;

/// <summary>The texts about monuments, statue squares and skins.</summary>
public static class DecorationTexts
{
    public const string TableName = "DecorationLocalization";

    public static LocalizedText GetLocalizedText(string key) => new(TableName, key);

    public static string GetText(string key) => StringTables.Get(TableName, key);

    /// <summary>Formats a duration as hours if it is a whole number of hours, otherwise as minutes.</summary>
    public static string FormatDuration(int minutes)
    {
        var isWholeHours = minutes % 60 == 0;
        return isWholeHours ? $"{minutes / 60}h" : $"{minutes}m";
    }
}
