namespace Vantor;

partial class AnimatedHaulCarView
{
    const int CameraPriority = 30;

    /// <summary>The camera's direction: from behind the car, over its bed.</summary>
    static readonly Vector3 cameraDirection = new(-0.4f, -0.27f, -1);

    /// <summary>Builds a hidden car in front of the units of a place, and a camera that shows it on the left of the screen.</summary>
    public static AnimatedHaulCarView Build(AuctionPlace place)
    {
        var home = new SceneObject("haul");
        var scenery = new SceneObject("scenery", home) { LocalPosition = new(-0.4f * place.UnitDistance, 0, 4.9f * place.Scale) };
        scenery.ActiveSelf = false;
        new SceneObject("bay", scenery).Add<ModelView>(static view => view.ModelName = "haul_bay");
        // the car's front points to the left, where it comes from and drives off to
        var parent = new SceneObject("car", scenery) { LocalAngles = new(0, -90, 0) };
        var camera = new SceneObject("camera", scenery) { LocalRotation = Maths.LookAlong(cameraDirection) }.Add<HaulCamera>(camera =>
        {
            camera.car = parent;
            camera.Priority = CameraPriority;
            camera.FieldOfView = 30;
            camera.Near = 0.2f;
            // switches to this camera at once, because a flight from the unit would lead through walls
            camera.BlendTime = 0;
        });
        return home.Add<AnimatedHaulCarView>(view =>
        {
            view.carParent = parent;
            view.scenery = scenery;
            view.carCamera = camera;
        });
    }
}
