namespace Vantor;

/// <summary>Converts the sub-types of prices, rewards and requirements, which are stored as text.</summary>
public static class SubTypeParser
{
    /// <summary>Converts a sub-type to a currency. For items, boxes and skins, the text is an id, and the result is ITEM, MYSTERY_BOX or SKIN.</summary>
    public static CurrencyType GetCurrencyTypeFromString(EnumType kind, string? subType) => kind switch
    {
        EnumType.ITEM => CurrencyType.ITEM,
        EnumType.MYSTERY_BOX => CurrencyType.MYSTERY_BOX,
        EnumType.SKIN => CurrencyType.SKIN,
        _ => Member<CurrencyType>(subType),
    };

    /// <summary>Converts the sub-type of a requirement. For building levels, the text is the id of a building path, and the result is NONE.</summary>
    public static RequirementsType GetRequirementsTypeFromString(EnumType kind, string? subType) =>
        kind == EnumType.BUILDING_MAJOR_LEVEL ? RequirementsType.NONE : Member<RequirementsType>(subType);

    static T Member<T>(string? name) where T : struct, Enum =>
        Enum.TryParse<T>(name, out var member) && Enum.IsDefined(member) ? member : default;

    internal static int ParseInteger(string value) => int.Parse(value, CultureInfo.InvariantCulture);

    /// <summary>Converts a text to a date. If it contains a time zone, the result is in UTC. Otherwise, the time isn't changed.</summary>
    internal static DateTime ParseDate(string value) => DateTime.Parse(value, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);
}
