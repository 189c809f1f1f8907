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
        var properties = root.Add<AnalyticsPropertiesController>();
        var userProperties = root.Add<UserPropertiesManager>(userProperties => userProperties.userPropertiesProviders =
        [
            root.Add<FirebaseUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Firebase),
            root.Add<SingularUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Singular),
        ]);
        root.Add<AnalyticsManager>(manager =>
        {
            (manager.userProperties, manager.analyticsPropertiesController, manager.iapValidator) = (userProperties, properties, root.Add<HvIAPValidator>());
            manager.analyticsProviders =
            [
                root.Add<FirebaseAnalyticsProvider>(static provider => provider.consumedScopes = (AnalyticsScope)~0),
                root.Add<SingularAnalyticsProvider>(static provider => provider.consumedScopes =
                    AnalyticsScope.REVENUE_IAP | AnalyticsScope.REVENUE_ADS | AnalyticsScope.UA),
                root.Add<FacebookAnalyticsProvider>(static provider => provider.consumedScopes = AnalyticsScope.REVENUE_IAP),
            ];
        });
        root.Add<AnalyticsEventsListener>();
    }
}
