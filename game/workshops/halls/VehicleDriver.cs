namespace Vantor.Assemble;

/// <summary>Puts the worker of a hall into a finished vehicle, which would otherwise drive with nobody in it.</summary>
public static class VehicleDriver
{
    const string DriverModel = "vehicle_driver";

    /// <summary>Where the driver sits in the vehicles, by the id of the vehicle's frame, in units of the vehicle's model. The driver of a vehicle that isn't
    /// listed sits behind its windows.</summary>
    static readonly Dictionary<string, (Vector3 Position, float Scale)> seats = new()
    {
        ["roadster_frame"] = (new(-0.13f, 0.32f, -0.1f), 1),
        ["scooter_frame"] = (new(-0.16f, 0.64f, 0), 1.9f),
        ["biplane_frame"] = (new(-0.1f, 0.56f, 0), 1),
        ["motorboat_frame"] = (new(-0.07f, 0.31f, -0.1f), 1),

        // in front of the sail, as the player sees it
        ["sailboat_frame"] = (new(-0.53f, 0.29f, 0.14f), 1),
    };

    public static void PutInto(AssembledItemView vehicle, string frameId)
    {
        if (!seats.TryGetValue(frameId, out var seat))
            return;

        var driver = new SceneObject("driver", vehicle.bodyModel!.Object) { LocalPosition = seat.Position, LocalScale = new(seat.Scale) };
        driver.Add<ModelView>(static view => view.ModelName = DriverModel);
    }
}
