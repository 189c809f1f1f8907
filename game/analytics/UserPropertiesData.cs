namespace Vantor;

/// <summary>What the analytics services know of the player.</summary>
public class UserPropertiesData
{
    public readonly Dictionary<UserPropertiesTypes, string> values = [];

    public void SetValue(UserPropertiesTypes property, string value) => values[property] = value;
}

public class RuntimeUserPropertiesScriptable : RuntimeScriptable<UserPropertiesData>;
