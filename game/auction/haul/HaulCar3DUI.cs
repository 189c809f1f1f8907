namespace Vantor.UI;

/// <summary>Shows the 3D model of a haul car in a popup.</summary>
public class HaulCar3DUI : Element3DUIBase
{
    const float Turn = 52, Tilt = 14;

    /// <summary>Returns the loaded car, or null if another one was requested meanwhile.</summary>
    public async Task<SceneObject?> LoadHaulCar3D(string addressableID)
    {
        if (await Load3DObject(addressableID) is not { } car)
            return null;
        car.Get<Animator>()?.Enabled = false;
        (targetCamera.Turn, targetCamera.Tilt) = (Turn, Tilt);
        return car;
    }

    public static HaulCar3DUI Build(SceneObject parent, float size)
    {
        var view = parent.TurningModel("", size, turnSpeed: 0);
        view.Size = (int)size * 2;
        view.Object.PinAt(new(0.5f), new(size));
        var place = new SceneObject("car model");
        return view.Object.Add<HaulCar3DUI>(one =>
        {
            one.targetCamera = view;
            one.container3DItem = place;
        });
    }
}
