using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>3D rooms that are shown instead of the city, whose town rests meanwhile: nothing of it is drawn or tapped. A room is a scene
/// with its own light, air, camera and pages, and one way leads in and back, behind the gates.</summary>
public static class Rooms
{
    /// <summary>The inside of a building as a room. Whoever enters the building comes to its page there.</summary>
    /// <param name="build">Builds what stands in the room below the object that it is given.</param>
    /// <param name="menu">Builds the room's page, hidden, on a canvas and for the room. It loads before it is shown; when that fails, the player is back in the city.</param>
    /// <param name="variant">Tells buildings of one type apart, such as "aircraft"; without a type it is the path's name.</param>
    public static void Add<TRoom, TMenu>(World world, BuildingType type, Lighting lighting, Func<SceneObject, TRoom> build, Func<SceneObject, TRoom, TMenu> menu, string variant = "")
        where TRoom : Component where TMenu : BaseBuildingMenu
    {
        var (page, scene) = (Interiors.NameOf(type, variant), SceneOf(type, variant));
        TRoom? room = null;
        Register(world, scene, lighting, home => room = build(home));
        ScenePages.Add(world, new(page, canvas => WayIn(canvas, scene, page)));
        ScenePages.Add(world, new(page, canvas =>
        {
            var inside = menu(canvas, room!);
            inside.Belong(type, variant);
            inside.fromOutCity = true;
            inside.SetUnload(scene);
            return Interiors.PageOf<RoomPage>(inside);
        })
        {
            Scene = scene,
            KeepsTopBar = true,
        });
    }

    /// <summary>Leads from the city into a scene of its own, behind the gates.</summary>
    public static UIBasePage WayIn(SceneObject canvas, string scene, string page) => canvas.Child(scene).Add<CustomUIPageAnotherScene>(way =>
    {
        way.typeOpenPage = CustomUIPageAnotherScene.TypeOpenPage.Page;
        way.targetPage = page;
        way.sceneName = scene;
        way.unloadSceneNames = [GameScenes.City];
        way.hasDelay = true;
        way.loadingScreenType = LoadingScreenType.GATE_TRANSITION;
    });

    /// <summary>A scene that isn't a building's inside, such as the map: whoever opens it loads it by its name.</summary>
    public static void Register(World world, string scene, Lighting lighting, Action<SceneObject> build) => world.Scenes.Register(scene, _ =>
    {
        var room = new SceneObject(scene);
        room.Add<Air>(air => air.Lighting = lighting);
        build(room);
        room.Add<ScenePages>(pages =>
        {
            pages.sceneName = scene;
            pages.isRoom = true;
        });
    });

    /// <summary>The scene of a building's inside.</summary>
    public static string SceneOf(BuildingType type, string variant = "") => Interiors.NameOf(type, variant) + "_ROOM";

    /// <summary>Puts something into a room.</summary>
    public static ModelView Stand(this SceneObject room, string model, Vector3 place = default) =>
        new SceneObject(model, room) { LocalPosition = place }.Add<ModelView>(view => view.ModelName = model);

    /// <summary>Lets the player look into a room from a place.</summary>
    public static VirtualCamera Camera(this SceneObject room, Vector3 from, Vector3 at, float fieldOfView = 36)
    {
        var eye = new SceneObject("camera", room) { LocalPosition = from, LocalRotation = Maths.LookAlong(at - from) };
        return eye.Add<VirtualCamera>(camera =>
        {
            camera.FieldOfView = fieldOfView;
            camera.Near = 0.2f;
        });
    }
}
