namespace Vantor;

/// <summary>Reads the sub-types of costs, rewards and requirements, which travel as texts.</summary>
public static class SubTypes
{
    /// <summary>An item, box or skin is named by its id; everything else by its currency.</summary>
    public static CurrencyType GetCurrencyTypeFromString(EnumType kind, string? subType) => kind switch
    {
        EnumType.ITEM => CurrencyType.ITEM,
        EnumType.MYSTERY_BOX => CurrencyType.MYSTERY_BOX,
        EnumType.SKIN => CurrencyType.SKIN,
        _ => Member<CurrencyType>(subType),
    };

    /// <summary>A level of a building is named by the building's path; everything else by what is looked at.</summary>
    public static RequirementsType GetRequirementsTypeFromString(EnumType kind, string? subType) =>
        kind == EnumType.BUILDING_MAJOR_LEVEL ? RequirementsType.NONE : Member<RequirementsType>(subType);

    static T Member<T>(string? name) where T : struct, Enum =>
        Enum.TryParse<T>(name, out var member) && Enum.IsDefined(member) ? member : default;

    internal static int Integer(string value) => int.Parse(value, CultureInfo.InvariantCulture);

    /// <summary>A time with a zone becomes universal time; one without stays as it is.</summary>
    internal static DateTime Date(string value) => DateTime.Parse(value, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);
}
