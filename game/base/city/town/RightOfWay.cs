namespace Vantor;

/// <summary>Vehicles for which the traffic of the town stops.</summary>
public sealed class RightOfWay
{
    /// <summary>Metres that a driver keeps.</summary>
    const float Distance = 13;

    /// <summary>Metres on either side that a vehicle takes.</summary>
    const float Width = 3;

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
            if (way.LengthSquared() < Distance * Distance && Vector3.Dot(way, Ahead(car)) > -1 && !IsBefore(all[index], -way))
                return true;
        }
        return false;
    }

    /// <summary>Who stopped there would be run over: he clears the road instead.</summary>
    static bool IsBefore(SceneObject vehicle, Vector3 place) =>
        Vector3.Dot(place, Ahead(vehicle)) is > 0 and var ahead && Vector3.DistanceSquared(place, Ahead(vehicle) * ahead) < Width * Width;

    static Vector3 Ahead(SceneObject vehicle) => Vector3.Transform(Vector3.UnitZ, vehicle.Rotation);
}

/// <summary>Lets a car on a fixed way stop for them.</summary>
sealed class WaitingDriver : Component
{
    public Tween Drive = null!;

    protected override void OnStep() => Drive.IsPaused = RightOfWay.HasToWait(Object);
}
