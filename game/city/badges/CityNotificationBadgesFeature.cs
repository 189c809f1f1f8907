namespace Vantor;

/// <summary>Registers the badges over buildings and the arrows at the edge of the screen that point to them.</summary>
public sealed class CityNotificationBadgesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<LargeBadgeSelector>(world);
        CitySystemRegistry.RegisterSystem<BadgeArrowSystem>(world);
        CitySystemRegistry.RegisterSystem<BuildMissionPinSystem>(world);
        // the badge for all buildings that have no badge of their own
        RegisterBadge(world, buildingName: "", addChecks: static _ => { }, reloadEndpoint: EndpointType.ByPath);
        foreach (var badge in ImplementationFinder.CreateAll<BuildingBadge>())
            RegisterBadge(world, badge.BuildingIdPrefix, badge.AddBadgeVisibilityChecks, badge.BuildingDataEndpoint);
    }

    static void RegisterBadge(World world, string buildingName, Action<SceneObject> addChecks, EndpointType reloadEndpoint)
    {
        var templateName = string.Format(UIBuildingView.NORMAL_BUILDING_VIEW_FORMAT, HelperConvertAndFormat.ToCapitalization(buildingName));
        world.Assets.RegisterTemplate(templateName, parent => BuildBadge(parent!, addChecks, reloadEndpoint));
    }

    /// <param name="addChecks">Adds the components that check whether the building needs the player's attention, the most urgent first.</param>
    /// <param name="reloadEndpoint">Request that reloads the building's data when something new is due; ByPath if the data is never reloaded.</param>
    static SceneObject BuildBadge(SceneObject parent, Action<SceneObject> addChecks, EndpointType reloadEndpoint)
    {
        var panel = parent.AddChild("what waits inside");
        addChecks(panel);
        // comes last, because a possible upgrade is the least urgent reason for a badge
        panel.Add<UpgradeBuildingNotificationsTriggerComponent>();
        panel.Add<BuildingNotificationsTriggerComponent>(badge =>
        {
            badge.buildingBaseNotificationComponent = [.. panel.GetAllInBranch<BuildingBaseNotificationComponent>()];
            if (reloadEndpoint != EndpointType.ByPath)
                badge.buildingLoadAgain = panel.Add<BuildingLoadAgainEndpoint>(reload => reload.endpointToReload = reloadEndpoint);
        });
        panel.AddScaleAndFadeTransition();
        return panel;
    }

    /// <summary>Shows the arrows that point to badges outside the screen, but only while the city's main page is open.</summary>
    sealed class BadgeArrowSystem : Component
    {
        SceneObject arrowParent = null!;

        protected override void OnCreated()
        {
            var arrows = Canvas.Create("arrows to calls", -40, Object).Object;
            arrowParent = arrows.AddChild("edge").FillParent();
            arrows.Add<NotificationIndicatorController>(controller =>
            {
                controller.content = arrowParent;
                controller.maxNumberOfNotifications = LargeBadgeSelector.MaxLargeBadges;
            });
        }

        protected override void OnStep()
        {
            var pages = GameData.Pages;
            arrowParent.SetActive(CityPages.IsCityMainPage(pages.currentPage) && !pages.HasPopupOpen);
        }
    }
}
