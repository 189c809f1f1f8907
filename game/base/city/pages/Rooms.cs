using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>
/// 3D rooms that replace the city while the player is in them. The city stays loaded, but inactive. Each room is a scene with its own light, camera and pages.
/// </summary>
public static class Rooms
{
    /// <summary>Registers the room inside a building, with its page.</summary>
    /// <param name="build">Builds the content of the room below the given object.</param>
    /// <param name="menu">Builds the page on the given canvas, hidden. It is loaded before it is shown. If loading fails, the player returns to the
    /// city.</param>
    /// <param name="variant">Distinguishes buildings of the same type, such as "aircraft". For the type NONE, the name of the building path.</param>
    public static void Add<TRoom, TMenu>(World world, BuildingType type, Lighting lighting,
        Func<SceneObject, TRoom> build, Func<SceneObject, TRoom, TMenu> menu, string variant = "")
        where TRoom : Component where TMenu : BaseBuildingMenu
    {
        var (page, scene) = (BuildingInteriors.GetPageName(type, variant), GetSceneName(type, variant));
        TRoom? room = null;
        Register(world, scene, lighting, home => room = build(home));
        ScenePages.Add(world, new(page, canvas => AddEntrancePage(canvas, scene, page)));
        ScenePages.Add(world, new(page, canvas =>
        {
            var inside = menu(canvas, room!);
            inside.SetBuilding(type, variant);
            inside.fromOutCity = true;
            inside.SetUnload(scene);
            return BuildingInteriors.CreatePage<RoomPage>(inside);
        })
        {
            Scene = scene,
            KeepsTopBar = true,
        });
    }

    /// <summary>Adds a page to the city that closes the gates and opens another scene.</summary>
    public static UIBasePage AddEntrancePage(SceneObject canvas, string scene, string page) => canvas.Child(scene).Add<CustomUIPageAnotherScene>(entrance =>
    {
        entrance.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Page;
        entrance.targetPage = page;
        entrance.sceneName = scene;
        entrance.unloadSceneNames = [GameScenes.City];
        entrance.hasDelay = true;
        entrance.loadingScreenType = LoadingScreenType.GATE_TRANSITION;
    });

    /// <summary>Registers a scene without a page that opens it. Called directly for scenes that aren't inside a building, such as the map.</summary>
    public static void Register(World world, string scene, Lighting lighting, Action<SceneObject> build) => world.Scenes.Register(scene, _ =>
    {
        var room = new SceneObject(scene);
        room.Add<SceneLighting>(air => air.Lighting = lighting);
        build(room);
        room.Add<ScenePages>(pages =>
        {
            pages.sceneName = scene;
            pages.isRoom = true;
        });
    });

    /// <summary>Returns the name of the scene inside a building.</summary>
    public static string GetSceneName(BuildingType type, string variant = "") => BuildingInteriors.GetPageName(type, variant) + "_ROOM";

    /// <summary>Adds a model to a room.</summary>
    public static ModelView AddModel(this SceneObject room, string model, Vector3 place = default) =>
        new SceneObject(model, room) { LocalPosition = place }.Add<ModelView>(view => view.ModelName = model);

    /// <summary>Adds a camera to a room that looks from one point at another.</summary>
    public static VirtualCamera AddCamera(this SceneObject room, Vector3 from, Vector3 at, float fieldOfView = 36)
    {
        var eye = new SceneObject("camera", room) { LocalPosition = from, LocalRotation = Maths.LookAlong(at - from) };
        return eye.Add<VirtualCamera>(camera =>
        {
            camera.FieldOfView = fieldOfView;
            camera.Near = 0.2f;
        });
    }
}
