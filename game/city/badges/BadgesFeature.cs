namespace Vantor;

/// <summary>Registers the badges over buildings and the arrows at the edge of the screen that point to them.</summary>
public sealed class BadgesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityBadgeManager>(world);
        CitySystems.Add<BadgeArrows>(world);
        CitySystems.Add<BuildMissionMarker>(world);
        Register(world, "", static _ => { }, EndpointType.ByPath);
        foreach (var badge in Kinds.CreateAll<BuildingBadge>())
            Register(world, badge.BuildingName, badge.AddChecks, badge.ReloadEndpoint);
    }

    static void Register(World world, string building, Action<SceneObject> addTests, EndpointType reload) =>
        world.Assets.RegisterTemplate(string.Format(UIBuildingView.NORMAL_BUILDING_VIEW_FORMAT, HelperConvertAndFormat.ToCapitalization(building)), parent =>
        {
            var panel = parent!.Child("what waits inside");
            addTests(panel);
            panel.Add<UpgradeBuildingNotificationsTriggerComponent>();
            panel.Add<BuildingNotificationsTriggerComponent>(badge =>
            {
                badge.buildingBaseNotificationComponent = [.. panel.GetAllInBranch<BuildingBaseNotificationComponent>()];
                if (reload != EndpointType.ByPath)
                    badge.buildingLoadAgain = panel.Add<BuildingLoadAgainEndpoint>(one => one.endpointToReload = reload);
            });
            panel.AddPopTransition();
            return panel;
        });

    /// <summary>Arrows to badges outside the screen. They are shown only on the city's own pages.</summary>
    sealed class BadgeArrows : Component
    {
        SceneObject arrows = null!;

        protected override void OnCreated()
        {
            arrows = Canvas.Create("arrows to calls", -40, Object).Object;
            arrows.Add<NotificationIndicatorController>(controller =>
                (controller.content, controller.maxNumberOfNotifications) = (arrows.Child("edge").FillParent(), CityBadgeManager.MaxLargeBadges));
        }

        protected override void OnStep()
        {
            var pages = DataContainers.Get<RuntimePagesScriptable>().Data;
            arrows.Children[0].SetActive(CityPages.IsCityMainPage(pages.currentPage) && !pages.HasPopupOpen);
        }
    }
}
