namespace Vantor.UI;

/// <summary>Shows the 3D model of one of the player's cars in a popup.</summary>
public class HaulCar3DUI : Element3DUIBase
{
    const float Turn = 52, Tilt = 14;

    /// <summary>Loads and shows a car. Returns null if another car was requested meanwhile.</summary>
    public async Task<SceneObject?> LoadHaulCar3D(string addressableID)
    {
        if (await Load3DObject(addressableID) is not { } car)
            return null;

        car.Get<Animator>()?.Enabled = false;
        targetCamera.TurnDegrees = Turn;
        targetCamera.TiltDegrees = Tilt;
        return car;
    }

    public static HaulCar3DUI Build(SceneObject parent, float size)
    {
        var view = parent.AddSwingingModel("", size, swingDegreesPerSecond: 0);
        view.TextureSize = (int)size * 2;
        view.PinAt(Anchor.Centre, size: new(size));
        var modelParent = new SceneObject("car model");
        return view.Object.Add<HaulCar3DUI>(carView =>
        {
            carView.targetCamera = view;
            carView.container3DItem = modelParent;
        });
    }
}
