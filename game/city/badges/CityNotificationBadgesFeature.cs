namespace Vantor;

/// <summary>Registers the badges over buildings, and the indicators at the edge of the screen that point to badges outside the screen.</summary>
public sealed class CityNotificationBadgesFeature : IFeature
{
    /// <summary>Stands for a building whose data is never reloaded.</summary>
    const EndpointType NoReload = EndpointType.ByPath;

    /// <summary>Draws the indicators above the signs in the city, and below all pages.</summary>
    const int IndicatorSortOrder = -40;

    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<LargeBadgeSelector>(world);
        CitySystemRegistry.RegisterSystem<BadgeIndicatorSystem>(world);
        CitySystemRegistry.RegisterSystem<BuildMissionPinSystem>(world);

        RegisterDefaultBadge(world);
        foreach (var badge in ImplementationFinder.CreateAll<BuildingBadge>())
            RegisterBadge(world, badge.BuildingIdPrefix, badge.AddBadgeVisibilityChecks, badge.BuildingDataEndpoint);
    }

    /// <summary>Registers the badge for buildings that have no badge of their own. Like all badges, it shows when an upgrade is possible.</summary>
    static void RegisterDefaultBadge(World world) => RegisterBadge(world, buildingName: "", addChecks: static _ => { }, reloadEndpoint: NoReload);

    static void RegisterBadge(World world, string buildingName, Action<SceneObject> addChecks, EndpointType reloadEndpoint)
    {
        var templateName = string.Format(UIBuildingView.NORMAL_BUILDING_VIEW_FORMAT, HelperConvertAndFormat.ToCapitalization(buildingName));
        world.Assets.RegisterTemplate(templateName, parent => BuildBadge(parent!, addChecks, reloadEndpoint));
    }

    /// <summary>Builds the badge of a building. It is visible while the building needs the player's attention.</summary>
    /// <param name="addChecks">Adds the components that check whether the building needs the player's attention, the most urgent first.</param>
    /// <param name="reloadEndpoint">Request that reloads the building's data when something new is due.</param>
    static SceneObject BuildBadge(SceneObject parent, Action<SceneObject> addChecks, EndpointType reloadEndpoint)
    {
        var badge = parent.AddChild("building badge");
        var attentionChecks = AddAllChecks(badge, addChecks);

        // this component shows the badge while at least one of the checks succeeds
        badge.Add<BuildingNotificationsTriggerComponent>(badgeController =>
        {
            badgeController.buildingBaseNotificationComponent = attentionChecks;
            badgeController.buildingLoadAgain = AddDataReloader(badge, reloadEndpoint);
        });
        badge.AddScaleAndFadeTransition();
        return badge;
    }

    /// <summary>Adds the component that reloads the building's data when something new is due. Returns null if the data is never reloaded.</summary>
    static BuildingLoadAgainEndpoint? AddDataReloader(SceneObject badge, EndpointType endpoint) =>
        endpoint == NoReload ? null : badge.Add<BuildingLoadAgainEndpoint>(reloader => reloader.endpointToReload = endpoint);

    /// <summary>Adds the building's own checks and, as the least urgent one, the check for a possible upgrade. Returns all of them.</summary>
    static BuildingBaseNotificationComponent[] AddAllChecks(SceneObject badge, Action<SceneObject> addOwnChecks)
    {
        addOwnChecks(badge);
        badge.Add<UpgradeBuildingNotificationsTriggerComponent>();
        return [.. badge.GetAllInBranch<BuildingBaseNotificationComponent>()];
    }

    /// <summary>Shows the indicators that point to badges outside the screen, but only while the city's main page is open.</summary>
    sealed class BadgeIndicatorSystem : Component
    {
        SceneObject indicatorParent = null!;

        protected override void OnCreated()
        {
            var canvas = Canvas.Create("badge indicators", IndicatorSortOrder, Object).Object;
            indicatorParent = canvas.AddChild("indicators").FillParent();
            canvas.Add<NotificationIndicatorController>(controller =>
            {
                controller.content = indicatorParent;

                // each large badge can have an indicator
                controller.maxNumberOfNotifications = LargeBadgeSelector.MaxLargeBadges;
            });
        }

        protected override void OnStep()
        {
            var pages = GameData.Pages;
            indicatorParent.SetActive(CityPages.IsCityMainPage(pages.currentPage) && !pages.HasPopupOpen);
        }
    }
}
