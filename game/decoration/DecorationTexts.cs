namespace Vantor;

/// <summary>The words of monuments, squares and skins that belong to no table with a fixed name.</summary>
public static class DecorationTexts
{
    public const string Table = "DecorationLocalization";

    public static LocalizedText Of(string key) => new(Table, key);

    public static string Get(string key) => StringTables.Get(Table, key);

    /// <summary>In whole hours where it can be.</summary>
    public static string Duration(int minutes) => minutes % 60 == 0 ? $"{minutes / 60}h" : $"{minutes}m";
}
