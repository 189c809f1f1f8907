using Vantor.Analytics.UserProperties;

namespace Vantor.Analytics;

/// <summary>Creates the analytics components. They are active from the start of the game to its end.</summary>
public static class AnalyticsSystemFactory
{
    public static void AddAnalyticsToCurrentWorld()
    {
        var root = new SceneObject("analytics");
        root.Add<DeepLinkHandlerController>();
        root.Add<StatusTrackingManager>();
        root.Add<UAAnalyticsManager>();
        root.Add<VirtualTransactionManager>();
        var propertiesController = root.Add<AnalyticsPropertiesController>();
        var userProperties = root.Add<UserPropertiesManager>(manager => manager.userPropertiesProviders = AddPropertiesProviders(root));
        root.Add<AnalyticsManager>(manager =>
        {
            manager.userProperties = userProperties;
            manager.analyticsPropertiesController = propertiesController;
            manager.iapValidator = root.Add<HvIAPValidator>();
            manager.analyticsProviders = AddEventProviders(root);
        });
        root.Add<AnalyticsEventsListener>();
    }

    /// <summary>Adds the components that send the player's properties, one for each service.</summary>
    static BaseUserPropertiesProvider[] AddPropertiesProviders(SceneObject root) =>
    [
        root.Add<FirebaseUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Firebase),
        root.Add<SingularUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Singular),
    ];

    /// <summary>Adds the components that send events, one for each service, and decides which events each service gets.</summary>
    static BaseAnalyticsProvider[] AddEventProviders(SceneObject root)
    {
        const AnalyticsScope allScopes = (AnalyticsScope)~0;
        const AnalyticsScope attributionScopes = AnalyticsScope.REVENUE_IAP | AnalyticsScope.REVENUE_ADS | AnalyticsScope.UA;
        return
        [
            root.Add<FirebaseAnalyticsProvider>(static provider => provider.consumedScopes = allScopes),
            root.Add<SingularAnalyticsProvider>(static provider => provider.consumedScopes = attributionScopes),
            root.Add<FacebookAnalyticsProvider>(static provider => provider.consumedScopes = AnalyticsScope.REVENUE_IAP),
        ];
    }
}
