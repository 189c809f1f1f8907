namespace Vantor.Analytics.UserProperties;

/// <summary>Sends the player's properties to the analytics services before the first event, and later those that have changed.</summary>
public class UserPropertiesManager : Component
{
    /// <summary>Seconds until this component is initialised. The player's properties are sent to the analytics services for the first time after half of this
    /// time.</summary>
    public float delayBeforeInitializationPropertiesSend = 10;
    public float delayBetweenUpdates = 15;
    public BaseUserPropertiesProvider[] userPropertiesProviders = [];

    /// <summary>The values that were sent last, in the order of the player's properties.</summary>
    readonly List<object?> lastSentProperties = [];
    readonly TaskCompletionSource initializedTCS = new();
    float delayTimer = 10;

    static UserPropertiesData Properties => GameData.Get<RuntimeUserPropertiesScriptable>().Data;

    public Task AwaitInitialization() => initializedTCS.Task;

    public bool IsInitialized() => initializedTCS.Task.IsCompleted;

    protected override void OnStarted() => StartRoutine(InitializeProperties());

    IEnumerator InitializeProperties()
    {
        yield return new WaitRealSeconds(delayBeforeInitializationPropertiesSend / 2);
        FillDefaultProperties();
        SendInitializationProperties();
        yield return new WaitRealSeconds(delayBeforeInitializationPropertiesSend / 2);
        initializedTCS.SetResult();
    }

    static void FillDefaultProperties()
    {
        Properties.SetValue(UserPropertiesTypes.ACCEPT_PUSH, GameData.PlayerConfigs.acceptPushNotifications);
        Properties.SetValue(UserPropertiesTypes.GAME_VERSION, Constants.VERSION);
        Properties.SetValue(UserPropertiesTypes.SYSTEM_LANGUAGE, CultureInfo.InstalledUICulture.EnglishName);
        Properties.SetValue(UserPropertiesTypes.EXPERIMENT_SEGMENT, HvTestABTool.GetFirstSegment());
    }

    void SendInitializationProperties()
    {
        foreach (var provider in userPropertiesProviders)
            provider.SetInitializationProperties(provider.GetFilteredScopeProperties(Properties.GetProperties(onlyOnInit: true)));
    }

    protected override void OnStep()
    {
        delayTimer -= World.Time.DeltaSeconds;
        if (delayTimer > 0)
            return;

        delayTimer = delayBetweenUpdates;
        SendUpdatedProperties();
    }

    void SendUpdatedProperties()
    {
        var changedProperties = TakeChangedProperties();
        if (changedProperties is null)
            return;

        foreach (var provider in userPropertiesProviders)
            provider.SetProperties(provider.GetFilteredScopeProperties(changedProperties));
    }

    /// <summary>Returns the properties that have changed since the last call, or null if there are none.</summary>
    List<UserProperty>? TakeChangedProperties()
    {
        var properties = Properties.properties;

        // new properties are always added at the end of the list, and were never sent
        while (lastSentProperties.Count < properties.Count)
            lastSentProperties.Add(null);

        // stays null if nothing has changed, so that quiet frames allocate nothing
        List<UserProperty>? changedProperties = null;
        for (var index = 0; index < properties.Count; index++)
        {
            var value = properties[index].value;
            if (!Equals(value, lastSentProperties[index]))
            {
                lastSentProperties[index] = value;
                changedProperties ??= [];
                changedProperties.Add(properties[index]);
            }
        }

        return changedProperties;
    }
}
