namespace Vantor.Analytics.UserProperties;

/// <summary>Sends the player's properties to one analytics service.</summary>
public abstract class BaseUserPropertiesProvider : Component
{
    public UserPropertiesScope consumedScopes;

    protected static PlatformServices Services => World.Current.GetSingleton<PlatformServices>();

    public virtual void SetInitializationProperties(Dictionary<string, object?> properties) => SetProperties(properties);

    public abstract void SetProperties(Dictionary<string, object?> properties);

    public bool CanSetPropertyByScope(UserPropertiesScope scope) => scope == UserPropertiesScope.AlwaysSend || scope.HasFlag(consumedScopes);

    /// <summary>Returns the names and values of those properties that are intended for this service.</summary>
    public Dictionary<string, object?> GetFilteredScopeProperties(IEnumerable<UserProperty> properties)
    {
        var filtered = new Dictionary<string, object?>();
        foreach (var property in properties)
            if (CanSetPropertyByScope(property.scope))
                filtered[property.propertyName] = property.value;
        return filtered;
    }
}

public class FirebaseUserPropertiesProvider : BaseUserPropertiesProvider
{
    public override void SetProperties(Dictionary<string, object?> properties) => Services.EventAnalytics.SetUserProperties(properties);
}

public class SingularUserPropertiesProvider : BaseUserPropertiesProvider
{
    public const string USER_ID_KEY = "kd_user_id";

    public override void SetProperties(Dictionary<string, object?> properties)
    {
        foreach (var (name, value) in properties)
        {
            var text = Convert.ToString(value, CultureInfo.InvariantCulture);
            if (string.IsNullOrEmpty(text))
                continue;

            if (name == USER_ID_KEY)
                Services.Attribution.SetCustomUserId(text);
            Services.Attribution.SetGlobalProperty(name, text);
        }
    }
}
