namespace Vantor;

/// <summary>Converts the sub-types of prices, rewards and requirements from the text in the settings to enum members.</summary>
public static class SubTypeParser
{
    /// <summary>Converts the sub-type of a price or reward to a currency. The id of an item, mystery box or skin becomes ITEM, MYSTERY_BOX or SKIN.</summary>
    public static CurrencyType GetCurrencyTypeFromString(EnumType costOrRewardType, string? costOrRewardSubType) => costOrRewardType switch
    {
        EnumType.ITEM => CurrencyType.ITEM,
        EnumType.MYSTERY_BOX => CurrencyType.MYSTERY_BOX,
        EnumType.SKIN => CurrencyType.SKIN,
        _ => ParseMember<CurrencyType>(costOrRewardSubType),
    };

    /// <summary>Converts the sub-type of a requirement. If a building level is required, the text is the id of the building, and the result is NONE.</summary>
    public static RequirementsType GetRequirementsTypeFromString(EnumType requirementType, string? requirementSubType) =>
        requirementType == EnumType.BUILDING_MAJOR_LEVEL ? RequirementsType.NONE : ParseMember<RequirementsType>(requirementSubType);

    static T ParseMember<T>(string? name) where T : struct, Enum =>
        Enum.TryParse<T>(name, out var member) && Enum.IsDefined(member) ? member : default;

    internal static int ParseInteger(string value) => int.Parse(value, CultureInfo.InvariantCulture);

    /// <summary>Converts a text to a date. If the text contains a time zone, the result is in UTC. Otherwise, the time stays as it is written.</summary>
    internal static DateTime ParseDate(string value) => DateTime.Parse(value, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal);
}
