using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>
/// Registers 3D rooms, which the player sees instead of the city after entering a building. Each room is a scene with its own light, camera and pages.
/// </summary>
public static class RoomRegistry
{
    /// <summary>Registers a building's 3D room and the page that is shown in it.</summary>
    /// <param name="buildRoom">Creates the room's 3D content below the given object.</param>
    /// <param name="buildMenu">Creates the page on the given canvas. It is loaded before it is shown. If that fails, the player returns to the city.</param>
    /// <param name="variant">Distinguishes buildings of the same type, such as "aircraft". For the type NONE, this is the building's id without "_path", such
    /// as "lighthouse".</param>
    public static void RegisterRoom<TRoom, TMenu>(World world, BuildingType type, Lighting lighting,
        Func<SceneObject, TRoom> buildRoom, Func<SceneObject, TRoom, TMenu> buildMenu, string variant = "")
        where TRoom : Component where TMenu : BaseBuildingMenu
    {
        var pageName = BuildingPageRegistry.GetPageName(type, variant);
        var sceneName = GetSceneName(type, variant);
        TRoom? room = null;
        RegisterScene(world, sceneName, lighting, parent => room = buildRoom(parent));

        // there are two pages with this name: the one in the city loads the room's scene, and then opens the one in that scene
        ScenePages.AddPage(world, new(pageName, canvas => AddRedirectPage(canvas, sceneName, pageName)));
        ScenePages.AddPage(world, new(pageName, BuildPageInRoom) { SceneName = sceneName, KeepsTopBar = true });

        UIBasePage BuildPageInRoom(SceneObject canvas)
        {
            // the scene has already built the room, because it creates its pages last
            var menu = buildMenu(canvas, room!);
            menu.SetBuilding(type, variant);
            return AddRoomPage(menu, sceneName);
        }
    }

    /// <summary>Adds a page component to the menu of a 3D room. When the player leaves this page, the game replaces the room's scene by the city.</summary>
    static RoomPage AddRoomPage(BaseBuildingMenu menu, string roomSceneName)
    {
        menu.fromOutCity = true;
        menu.SetUnload(roomSceneName);
        return BuildingPageRegistry.AddPageComponent<RoomPage>(menu);
    }

    /// <summary>Adds a page without any content to the city. Opening this page loads another scene behind an animation of closing gates.</summary>
    public static UIBasePage AddRedirectPage(SceneObject canvas, string targetScene, string targetPage) =>
        canvas.AddChild(targetScene).Add<CustomUIPageAnotherScene>(page =>
        {
            page.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Page;
            page.targetPage = targetPage;
            page.sceneName = targetScene;
            page.unloadSceneNames = [GameSceneNames.City];
            page.hasDelay = true;
            page.loadingScreenType = LoadingScreenType.GATE_TRANSITION;
        });

    /// <summary>Registers a 3D scene that the player sees instead of the city, such as the gallery. Its pages are registered separately.</summary>
    public static void RegisterScene(World world, string sceneName, Lighting lighting, Action<SceneObject> buildContent)
    {
        world.Scenes.Register(sceneName, _ => BuildScene());

        void BuildScene()
        {
            var room = new SceneObject(sceneName);
            room.Add<SceneLighting>(sceneLighting => sceneLighting.LightingWhileEnabled = lighting);
            buildContent(room);

            // this component creates the scene's registered pages. They use the content, so they come last
            room.Add<ScenePages>(pages =>
            {
                pages.sceneName = sceneName;
                pages.isSceneInsideBuilding = true;
            });
        }
    }

    /// <summary>Returns the name of the scene with the building's 3D room.</summary>
    public static string GetSceneName(BuildingType type, string variant = "") => BuildingPageRegistry.GetPageName(type, variant) + "_ROOM";

    /// <summary>Adds a 3D model to a room.</summary>
    public static ModelView AddModel(this SceneObject room, string modelName, Vector3 position = default) =>
        new SceneObject(modelName, room) { LocalPosition = position }.Add<ModelView>(view => view.ModelName = modelName);

    /// <summary>Adds a camera to a room. It stands at one point and looks at another.</summary>
    public static VirtualCamera AddCamera(this SceneObject room, Vector3 position, Vector3 target, float fieldOfView = 36)
    {
        var cameraObject = new SceneObject("camera", room) { LocalPosition = position, LocalRotation = Maths.DirectionToRotation(target - position) };
        return cameraObject.Add<VirtualCamera>(camera =>
        {
            camera.VerticalFieldOfViewDegrees = fieldOfView;
            camera.NearDistance = 0.2f;
        });
    }
}
