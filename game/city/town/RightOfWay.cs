namespace Vantor;

/// <summary>Vehicles for which the traffic of the town stops.</summary>
public sealed class RightOfWay
{
    /// <summary>Metres that a driver keeps.</summary>
    const float Distance = 13;

    readonly List<SceneObject> vehicles = [];

    /// <summary>Lets a vehicle go first until it has ended its way.</summary>
    public static void Give(SceneObject vehicle, bool hasIt)
    {
        var all = vehicle.World.Slot<RightOfWay>().vehicles;
        all.Remove(vehicle);
        if (hasIt)
            all.Add(vehicle);
    }

    /// <summary>Whether a car would soon touch one of them.</summary>
    public static bool HasToWait(SceneObject car)
    {
        var all = car.World.Slot<RightOfWay>().vehicles;
        for (var index = all.Count - 1; index >= 0; index--)
        {
            if (all[index].IsDestroyed)
            {
                all.RemoveAt(index);
                continue;
            }
            var way = all[index].Position - car.Position;
            if (way.LengthSquared() < Distance * Distance && Vector3.Dot(way, Vector3.Transform(Vector3.UnitZ, car.Rotation)) > -1)
                return true;
        }
        return false;
    }
}

/// <summary>Lets a car on a fixed way stop for them.</summary>
sealed class WaitingDriver : Component
{
    public Tween Drive = null!;

    protected override void OnStep() => Drive.IsPaused = RightOfWay.HasToWait(Object);
}
