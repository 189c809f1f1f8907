namespace Vantor;

partial class AnimatedHaulCarView
{
    const int CameraPriority = 30;

    /// <summary>The direction in which the camera looks: at the side of the car, from slightly behind and above.</summary>
    static readonly Vector3 cameraDirection = new(-0.4f, -0.27f, -1);

    /// <summary>Builds the place in front of the storage units where the car will stop, with a camera. Everything is hidden at first.</summary>
    public static AnimatedHaulCarView Build(AuctionPlace place)
    {
        var root = new SceneObject("haul");

        // the car stands in front of the storage units, a little to the left of the middle one
        var distanceToLeft = 0.4f * place.StorageUnitSpacing;
        var distanceInFront = 4.9f * place.UnitScale;
        var scenery = new SceneObject("scenery", root) { LocalPosition = new(-distanceToLeft, place.GroundHeight, distanceInFront) };
        scenery.IsActiveSelf = false;
        new SceneObject("bay", scenery).Add<ModelView>(static view => view.ModelName = "haul_bay");

        // turns the car to the left, because it backs in from the left side and drives off to the same side
        var carParent = new SceneObject("car", scenery) { LocalEulerAngles = new(0, -90, 0) };
        var carCamera = AddCarCamera(scenery, carParent);
        return root.Add<AnimatedHaulCarView>(view =>
        {
            view.carParent = carParent;
            view.scenery = scenery;
            view.carCamera = carCamera;
            view.placeModelName = place.Id;
        });
    }

    static HaulCarCamera AddCarCamera(SceneObject scenery, SceneObject car)
    {
        var cameraObject = new SceneObject("camera", scenery) { LocalRotation = Maths.DirectionToRotation(cameraDirection) };
        return cameraObject.Add<HaulCarCamera>(camera =>
        {
            camera.car = car;
            camera.Priority = CameraPriority;
            camera.VerticalFieldOfViewDegrees = 30;
            camera.NearDistance = 0.2f;

            // switches to this camera without a flight, because the flight would lead through the walls of the storage unit
            camera.BlendSeconds = 0;
        });
    }
}
