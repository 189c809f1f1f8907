using Vantor.Analytics.UserProperties;

namespace Vantor.Analytics;

/// <summary>Creates the analytics components. They are active from the start of the game to its end.</summary>
public static class AnalyticsSystems
{
    public static void Build()
    {
        var home = new SceneObject("analytics");
        home.Add<DeepLinkHandlerController>();
        home.Add<StatusTrackingManager>();
        home.Add<UAAnalyticsManager>();
        home.Add<VirtualTransactionManager>();
        var properties = home.Add<AnalyticsPropertiesController>();
        var user = home.Add<UserPropertiesManager>(user => user.userPropertiesProviders =
        [
            home.Add<FirebaseUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Firebase),
            home.Add<SingularUserPropertiesProvider>(static provider => provider.consumedScopes = UserPropertiesScope.Singular),
        ]);
        home.Add<AnalyticsManager>(manager =>
        {
            (manager.userProperties, manager.analyticsPropertiesController, manager.iapValidator) = (user, properties, home.Add<HvIAPValidator>());
            manager.analyticsProviders =
            [
                home.Add<FirebaseAnalyticsProvider>(static provider => provider.consumedScopes = (AnalyticsScope)~0),
                home.Add<SingularAnalyticsProvider>(static provider => provider.consumedScopes =
                    AnalyticsScope.REVENUE_IAP | AnalyticsScope.REVENUE_ADS | AnalyticsScope.UA),
                home.Add<FacebookAnalyticsProvider>(static provider => provider.consumedScopes = AnalyticsScope.REVENUE_IAP),
            ];
        });
        home.Add<AnalyticsEventsListener>();
    }
}
