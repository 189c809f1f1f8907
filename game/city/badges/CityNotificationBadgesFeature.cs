namespace Vantor;

/// <summary>Registers the badges over buildings and the arrows at the edge of the screen that point to them.</summary>
public sealed class CityNotificationBadgesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<LargeBadgeSelector>(world);
        CitySystemRegistry.RegisterSystem<BadgeArrowSystem>(world);
        CitySystemRegistry.RegisterSystem<BuildMissionPinSystem>(world);
        RegisterBadge(world, "", static _ => { }, EndpointType.ByPath);
        foreach (var badge in ImplementationFinder.CreateAll<BuildingBadge>())
            RegisterBadge(world, badge.BuildingIdPrefix, badge.AddBadgeVisibilityChecks, badge.BuildingDataEndpoint);
    }

    static void RegisterBadge(World world, string buildingName, Action<SceneObject> addChecks, EndpointType reloadEndpoint) =>
        world.Assets.RegisterTemplate(string.Format(UIBuildingView.NORMAL_BUILDING_VIEW_FORMAT,
            HelperConvertAndFormat.ToCapitalization(buildingName)), parent =>
            {
                var panel = parent!.AddChild("what waits inside");
                addChecks(panel);
                panel.Add<UpgradeBuildingNotificationsTriggerComponent>();
                panel.Add<BuildingNotificationsTriggerComponent>(badge =>
                {
                    badge.buildingBaseNotificationComponent = [.. panel.GetAllInBranch<BuildingBaseNotificationComponent>()];
                    if (reloadEndpoint != EndpointType.ByPath)
                        badge.buildingLoadAgain = panel.Add<BuildingLoadAgainEndpoint>(one => one.endpointToReload = reloadEndpoint);
                });
                panel.AddScaleAndFadeTransition();
                return panel;
            });

    /// <summary>Shows the arrows that point to badges outside the screen, but only while the city's main page is open.</summary>
    sealed class BadgeArrowSystem : Component
    {
        SceneObject arrows = null!;

        protected override void OnCreated()
        {
            arrows = Canvas.Create("arrows to calls", -40, Object).Object;
            arrows.Add<NotificationIndicatorController>(controller =>
                (controller.content, controller.maxNumberOfNotifications) = (arrows.AddChild("edge").FillParent(), LargeBadgeSelector.MaxLargeBadges));
        }

        protected override void OnStep()
        {
            var pages = GameData.Pages;
            arrows.Children[0].SetActive(CityPages.IsCityMainPage(pages.currentPage) && !pages.HasPopupOpen);
        }
    }
}
