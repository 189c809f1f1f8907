namespace Vantor.Analytics.UserProperties;

/// <summary>The services that receive a property. No flag means all of them.</summary>
[Flags]
public enum UserPropertiesScope
{
    AlwaysSend = 0,
    Firebase = 1,
    CRM = 2,
    Singular = 4,
    Other = 8,
}

/// <summary>A property of the player that analytics services receive, such as the level.</summary>
public class UserProperty
{
    public const int MAX_PROPERTY_NAME_LENGTH = 24;

    public UserPropertiesTypes propertyType;

    /// <summary>True if the property is sent when the game starts, before any event.</summary>
    public bool isNecessaryOnInit;
    public bool isCumulative;
    public string propertyName = "";
    public UserPropertiesScope scope;

    /// <summary>A text, a number or a flag. Null until the value is known.</summary>
    public object? value;

    /// <summary>Shortens the name to the length that the services accept.</summary>
    public void CheckPropertyName() => propertyName = propertyName[..Math.Min(propertyName.Length, MAX_PROPERTY_NAME_LENGTH)];
}
