using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Adds the world map to the city's scene. Its landscape is only built when the player opens the map for the first time.</summary>
public sealed class WorldMapSystem : Component
{
    const float CloudTransitionSeconds = 0.5f;

    SceneObject mapRoot = null!;
    MapCameraControllerNew mapCamera = null!;
    bool isBuilt;

    protected override void OnCreated()
    {
        // the map is deactivated with the city while the player is in another scene, and destroyed with this system
        var map = new SceneObject("map");
        map.Add<CityBuildingRootTag>();
        Object.Destroyed += map.Destroy;

        // contains everything that is only visible while the player looks at the map
        mapRoot = new SceneObject("country", map);
        mapRoot.SetActive(false);
        var pinContainer = new SceneObject("pins", mapRoot);
        mapCamera = BuildCamera(mapRoot);
        var trailLine = MapHighwayBuilder.BuildHighwayAndTrailLine(mapRoot);
        BuildController(map, pinContainer, trailLine);

        if (QATools.QAToolsRequests.IsStaff)
            GetMapPositionTool.Build(mapRoot);
    }

    void BuildController(SceneObject map, SceneObject pinContainer, TrailLineCreator trailLine) =>
        new SceneObject("controller", map).Add<MapController>(controller =>
        {
            controller.mapContent = pinContainer;
            controller.mapLabels = MapSignLabels.Build(mapRoot);
            controller.pinTemplates = MapPinFactory.PinTemplates;
            controller.trailLineCreator = trailLine;

            // long enough for the player to notice the new pins
            controller.enablePinsFeedbackTime = 1.1f;
            AddCameraAndPageTriggers(controller);
        });

    /// <summary>Adds the components with which the controller switches to the map's camera and opens pages.</summary>
    static void AddCameraAndPageTriggers(MapController controller)
    {
        // one opens the map, the other one the map with the panel of a pin. Each has a callback of its own
        controller.triggerMapCamera = AddMapCameraTrigger(controller.Object);
        controller.triggerMapCameraTransition = AddMapCameraTrigger(controller.Object);

        // the map's buttons are a part of its page, so an empty page hides them
        controller.triggerMapPage = AddPageTrigger(controller.Object, MapPageNames.Map);
        controller.triggerHideAllPage = AddPageTrigger(controller.Object, CityPages.EmptyPage);
    }

    static DoTriggerCameraWithPage AddMapCameraTrigger(SceneObject owner) => owner.Add<DoTriggerCameraWithPage>(static trigger =>
    {
        trigger.cameraType = MyCameraType.MAP;
        trigger.page = CityPages.EmptyPage;
        trigger.loadingScreenTransition = LoadingScreenType.CLOUNDS_TRANSITION;
        trigger.transitionTime = CloudTransitionSeconds;
    });

    static UIDoTriggerPageComponent AddPageTrigger(SceneObject owner, string page) => owner.Add<UIDoTriggerPageComponent>(trigger => trigger.targetPage = page);

    static MapCameraControllerNew BuildCamera(SceneObject map)
    {
        var target = new SceneObject("camera target", map);
        var eye = new SceneObject("camera", target).Add<VirtualCamera>(static camera => camera.NearDistance = 8);
        return target.Add<MapCameraControllerNew>(camera =>
        {
            camera.cameraTarget = target;
            camera.cameraZoomControl = eye;

            // how far the view moves when a finger drags across the whole screen
            camera.moveSensibility = 150;

            // how much the camera's distance changes when two fingers spread across the whole screen: it comes nearer
            camera.zoomSensibility = -200;
        });
    }

    /// <summary>Adds the map to the views between which the camera manager can switch.</summary>
    protected override void OnStarted()
    {
        var cameraManager = Get<CameraManager>();
        if (cameraManager is not null)
            cameraManager.cameraDictionary[MyCameraType.MAP] = CreateMapView();
    }

    /// <summary>Describes the map for the camera manager, which calls <see cref="SetMapShown"/> when it switches to the map or to another view.</summary>
    CameraEvent CreateMapView()
    {
        var shiftableCamera = mapCamera.cameraZoomControl;
        var mapView = new CameraEvent { offsetExtension = shiftableCamera };
        mapView.OnActiveCameraEvent.Add(SetMapShown);
        return mapView;
    }

    /// <summary>Shows or hides the map when the camera changes. Builds the landscape when the map is shown for the first time.</summary>
    void SetMapShown(bool isShown)
    {
        if (isShown && !isBuilt)
            BuildLandscape();
        mapRoot.SetActive(isShown);

        // shows the new view at once. Otherwise, the camera would move slowly from the city to the map, or back
        World.Cameras.EndBlend();

        // the map has stopped this sound when it was shown
        if (!isShown)
            MapAmbientSound.PlayCitySound();
    }

    void BuildLandscape()
    {
        isBuilt = true;

        // the components of the landscape begin to work when all of it exists
        using var _ = World.DelayComponentCreation();
        MapLandscapeBuilder.BuildLandscape(new SceneObject("land", mapRoot), mapCamera.cameraTarget);
    }
}
