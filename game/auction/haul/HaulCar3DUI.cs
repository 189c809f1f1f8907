namespace Vantor.UI;

/// <summary>Shows the 3D model of one of the player's cars in a popup.</summary>
public class HaulCar3DUI : Element3DUIBase
{
    /// <summary>The direction from which the car is shown, in degrees.</summary>
    const float Turn = 52, Tilt = 14;

    /// <summary>Loads and shows a car. Returns null if another car was requested meanwhile.</summary>
    public async Task<SceneObject?> LoadHaulCar3D(string addressableID)
    {
        var car = await Load3DObject(addressableID);
        if (car is null)
            return null;

        // the popup shows the car without its animations of driving and loading
        car.Get<Animator>()?.Enabled = false;
        targetCamera.TurnDegrees = Turn;
        targetCamera.TiltDegrees = Tilt;
        return car;
    }

    /// <param name="size">The width and height of the picture, in layout units.</param>
    public static HaulCar3DUI Build(SceneObject parent, float size)
    {
        const int pixelsPerLayoutUnit = 2;

        // the picture of a 3D model that doesn't turn. It is empty until a car is loaded
        var modelPicture = parent.AddSwingingModel(modelName: "", size, swingDegreesPerSecond: 0);
        modelPicture.TextureSize = (int)size * pixelsPerLayoutUnit;
        modelPicture.PinAt(Anchor.Centre, size: new(size));

        return modelPicture.Object.Add<HaulCar3DUI>(carView =>
        {
            carView.targetCamera = modelPicture;

            // the 3D model belongs to the scene and not to the popup, which only contains its picture
            carView.container3DItem = new SceneObject("car model");
        });
    }
}
