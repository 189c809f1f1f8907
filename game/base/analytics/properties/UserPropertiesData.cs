using Vantor.Analytics.UserProperties;
using static Vantor.UserPropertiesTypes;

namespace Vantor;

/// <summary>The properties of the player that analytics services receive.</summary>
public class UserPropertiesData
{
    static readonly UserPropertiesTypes[]
        sentAtStart = [USER_ID, VENDOR_ID, INSTALL_ID, INSTALL_DATE, SESSION_ID, EXPERIMENT_SEGMENT, GAME_VERSION, SYSTEM_LANGUAGE, ACCEPT_PUSH],
        unusedTypes = [OS, GAME_LANGUAGE, CUMULATIVE_INTERSTITIAL, CUMULATIVE_MINUTES_PLAYED];

    public readonly List<UserProperty> properties = [.. Enum.GetValues<UserPropertiesTypes>().Except(unusedTypes).Select(static type => new UserProperty
    {
        propertyType = type,
        isNecessaryOnInit = sentAtStart.Contains(type),
        isCumulative = type.ToString().StartsWith("CUMULATIVE", StringComparison.Ordinal),
        propertyName = type switch
        {
            USER_ID => "kd_user_id",
            CUMULATIVE_ADS_IMPRESSIONS => "ads_impressions",
            CURRENT_OCCUPIED_STORAGE_SLOTS => "occupied_slots",
            _ => type.ToString().ToLowerInvariant(),
        },
    })];

    UserProperty? FindProperty(UserPropertiesTypes type)
    {
        foreach (var property in properties)
            if (property.propertyType == type)
                return property;
        return null;
    }

    public void SetValue(UserPropertiesTypes type, string value) => FindProperty(type)?.value = value;

    /// <summary>Sets a number or a flag. These values are set very often, so an unchanged one isn't stored as a new object.</summary>
    public void SetValue<T>(UserPropertiesTypes type, T value) where T : struct, IEquatable<T>
    {
        var property = FindProperty(type);
        if (property is null)
            return;

        var isUnchanged = property.value is T currentValue && currentValue.Equals(value);
        if (!isUnchanged)
            property.value = value;
    }

    /// <param name="onlyOnInit">True returns only the properties that are sent when the game starts.</param>
    public List<UserProperty> GetProperties(bool onlyOnInit) => properties.FindAll(property => property.isNecessaryOnInit || !onlyOnInit);
}

public class RuntimeUserPropertiesScriptable : RuntimeScriptable<UserPropertiesData>
{
    /// <summary>Keeps the properties when the game restarts, because the player, the device and the session stay the same.</summary>
    public override void ResetScriptable() { }
}
