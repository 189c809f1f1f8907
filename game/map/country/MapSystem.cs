using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Adds the world map to the city scene. The landscape is built only when the player opens the map for the first time.</summary>
public sealed class MapSystem : Component
{
    const float CloudsClose = 0.5f;

    SceneObject country = null!;
    MapCameraControllerNew mapCamera = null!;
    bool isBuilt;

    protected override void OnCreated()
    {
        var map = new SceneObject("map");
        map.Add<CityBuildingRootTag>();
        country = new SceneObject("country", map);
        country.SetActive(false);
        var pins = new SceneObject("pins", country);
        mapCamera = BuildCamera(country);
        var trail = MapTrail.Build(country);
        new SceneObject("controller", map).Add<MapController>(controller =>
        {
            controller.mapContent = pins;
            controller.mapLabels = MapLabels.Build(country);
            controller.pinTemplates = GameplayPins.Templates;
            controller.trailLineCreator = trail;
            // seconds; long enough for the player to see the pins' animations
            controller.enablePinsFeedbackTime = controller.upgradePinFeedbackTime = 1.1f;
            controller.enablePinsCameraTransitionTime = controller.upgradePinCameraTransitionTime = 1;
            controller.triggerMapCamera = Way(controller.Object);
            controller.triggerMapCameraTransition = Way(controller.Object);
            controller.triggerMapPage = Page(controller.Object, MapPages.Map);
            controller.triggerHideAllPage = Page(controller.Object, CityPages.Transition);
        });
        if (QATools.QAToolsRequests.IsStaff)
            GetMapPositionTool.Build(country);
        Object.Ended += map.Destroy;
    }

    static DoTriggerCameraWithPage Way(SceneObject owner) => owner.Add<DoTriggerCameraWithPage>(static trigger =>
    {
        trigger.cameraType = MyCameraType.MAP;
        trigger.page = CityPages.Transition;
        trigger.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
        trigger.transitionTime = CloudsClose;
    });

    static UIDoTriggerPageComponent Page(SceneObject owner, string page) => owner.Add<UIDoTriggerPageComponent>(one => one.targetPage = page);

    static MapCameraControllerNew BuildCamera(SceneObject map)
    {
        var target = new SceneObject("camera target", map);
        var eye = new SceneObject("camera", target).Add<VirtualCamera>(static camera => camera.Near = 8);
        return target.Add<MapCameraControllerNew>(camera =>
        {
            camera.cameraTarget = target;
            camera.cameraZoomControl = eye;
            camera.moveSensibility = 150;
            camera.zoomSensibility = -200;
        });
    }

    protected override void OnStarted()
    {
        if (Get<CameraManager>() is not { } manager)
            return;
        var view = new CameraEvent { offsetExtension = mapCamera.cameraZoomControl };
        view.OnActiveCameraEvent.Add(Show);
        manager.cameraDictionary[MyCameraType.MAP] = view;
    }

    void Show(bool isShown)
    {
        if (isShown && !isBuilt)
        {
            isBuilt = true;
            using var _ = World.Build();
            MapCountry.Build(new SceneObject("land", country), mapCamera.cameraTarget);
        }
        country.SetActive(isShown);
        World.Cameras.Cut();
        if (!isShown)
            MapAir.ReturnToTown();
    }
}
