namespace Vantor.Analytics.UserProperties;

/// <summary>The services that receive a property; no bit means all.</summary>
[Flags]
public enum UserPropertiesScope
{
    AlwaysSend = 0,
    Firebase = 1,
    CRM = 2,
    Singular = 4,
    Other = 8,
}

/// <summary>Something that the analytics services know of the player.</summary>
public class UserProperty
{
    public const int MAX_PROPERTY_NAME_LENGTH = 24;

    public UserPropertiesTypes propertyType;

    /// <summary>Sent at the start, before any record.</summary>
    public bool isNecessaryOnInit;
    public bool isCumulative;
    public string propertyName = "";
    public UserPropertiesScope scope;

    /// <summary>A text, a number or a flag; none until somebody knows it.</summary>
    public object? value;

    public void CheckPropertyName() => propertyName = propertyName[..Math.Min(propertyName.Length, MAX_PROPERTY_NAME_LENGTH)];
}
