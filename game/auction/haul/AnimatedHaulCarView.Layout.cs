namespace Vantor;

partial class AnimatedHaulCarView
{
    const int CameraPriority = 30;

    /// <summary>Puts a hidden car before the units of a place, and a camera that shows it on the left of the screen.</summary>
    public static AnimatedHaulCarView Build(AuctionPlace place)
    {
        var home = new SceneObject("haul");
        var scenery = new SceneObject("scenery", home) { LocalPosition = new(-0.4f * place.Pitch, 0, 4.6f * place.Scale) };
        scenery.ActiveSelf = false;
        // its nose points to the left, where it came from and leaves to
        var parent = new SceneObject("car", scenery) { LocalAngles = new(0, -90, 0) };
        var camera = new SceneObject("camera", scenery);
        var (from, at) = (new Vector3(2.3f, 3.1f, 11.2f), new Vector3(3.6f, 1.35f, 0));
        camera.LocalPosition = from;
        camera.LocalRotation = Maths.LookAlong(at - from);
        camera.Add<VirtualCamera>(static camera =>
        {
            camera.Priority = CameraPriority;
            camera.FieldOfView = 42;
            camera.Near = 0.2f;
            camera.BlendTime = 0.9f;
        });
        return home.Add<AnimatedHaulCarView>(view =>
        {
            view.carParent = parent;
            view.scenery = scenery;
        });
    }
}
