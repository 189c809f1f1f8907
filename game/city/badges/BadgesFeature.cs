namespace Vantor;

/// <summary>Registers the badges over buildings and the arrows at the edge of the screen that point to them.</summary>
public sealed class BadgesFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystems.Add<CityCalls>(world);
        CitySystems.Add<CallArrows>(world);
        CitySystems.Add<BuildMissionMark>(world);
        Register(world, "", static _ => { }, EndpointType.ByPath);
        foreach (var badge in Kinds.Make<BuildingBadge>())
            Register(world, badge.Building, badge.AddTests, badge.Reload);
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
            panel.Appearing();
            return panel;
        });

    /// <summary>Arrows to badges outside the screen. They are shown only on the city's own pages.</summary>
    sealed class CallArrows : Component
    {
        SceneObject arrows = null!;

        protected override void OnCreated()
        {
            arrows = Canvas.Create("arrows to calls", -40, Object).Object;
            arrows.Add<NotificationIndicatorController>(controller => (controller.content, controller.maxNumberOfNotifications) = (arrows.Child("edge").Filling(), CityCalls.Most));
        }

        protected override void OnStep()
        {
            var pages = Containers.Get<RuntimePagesScriptable>().Data;
            arrows.Children[0].SetActive(CityPages.IsTown(pages.currentPage) && !pages.HasPopupOpen);
        }
    }
}
