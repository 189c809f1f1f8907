namespace Vantor;

/// <summary>Makes the traffic of the city stop for vehicles that have right of way.</summary>
public sealed class TrafficControl
{
    /// <summary>Distance in metres at which a car stops for such a vehicle.</summary>
    const float StopDistance = 13;

    /// <summary>Metres to the left and right of a vehicle that must be free.</summary>
    const float VehicleHalfWidth = 3;

    /// <summary>Metres: between two points of the reserved lane, half the lane's width, and the distance at which cars stop before it.</summary>
    const float LanePointDistance = 2, LaneRadius = 2.8f, StopLineDistance = 7;

    readonly List<SceneObject> vehicles = [];

    /// <summary>Points on the reserved lane; empty if there is none.</summary>
    Vector3[] lane = [];

    /// <summary>The time at which a car was last on the reserved lane.</summary>
    double lastOccupied = double.MinValue;

    /// <summary>Gives a vehicle right of way, or takes it back.</summary>
    public static void SetRightOfWay(SceneObject vehicle, bool hasIt)
    {
        var all = vehicle.World.GetSingleton<TrafficControl>().vehicles;
        all.Remove(vehicle);
        if (hasIt)
            all.Add(vehicle);
    }

    /// <summary>Reserves a lane for a fast vehicle. Cars that are on the lane continue, and others stop before it.</summary>
    public static void ReserveLane(World world, Path3 route)
    {
        var count = (int)(route.Length / LanePointDistance) + 1;
        var rules = world.GetSingleton<TrafficControl>();
        (rules.lane, rules.lastOccupied) = ([.. Enumerable.Range(0, count + 1).Select(mark => route.GetPoint((float)mark / count))], world.Time.Now);
    }

    public static void ReleaseLane(World world) => world.GetSingleton<TrafficControl>().lane = [];

    /// <summary>Returns whether all cars have left the reserved lane.</summary>
    public static bool IsLaneFree(World world) => world.Time.Now - world.GetSingleton<TrafficControl>().lastOccupied > 2 * world.Time.Delta;

    bool IsOnLane(Vector3 place)
    {
        foreach (var mark in lane)
            if (Vector3.DistanceSquared(place, mark) < LaneRadius * LaneRadius)
                return true;
        return false;
    }

    /// <summary>Returns whether a car must stop for a vehicle with right of way, or before the reserved lane.</summary>
    public static bool MustStop(SceneObject car)
    {
        var rules = car.World.GetSingleton<TrafficControl>();
        if (rules.lane.Length > 0)
        {
            if (rules.IsOnLane(car.Position))
                rules.lastOccupied = car.World.Time.Now;
            else if (rules.IsOnLane(car.Position + GetForward(car) * StopLineDistance))
                return true;
        }
        var all = rules.vehicles;
        for (var index = all.Count - 1; index >= 0; index--)
        {
            if (all[index].IsDestroyed)
            {
                all.RemoveAt(index);
                continue;
            }
            var offset = all[index].Position - car.Position;
            if (offset.LengthSquared() < StopDistance * StopDistance && Vector3.Dot(offset, GetForward(car)) > -1 && !IsInFrontOf(all[index], -offset))
                return true;
        }
        return false;
    }

    /// <summary>Returns whether a place is right in front of a vehicle. A car there must continue, or it would be hit.</summary>
    static bool IsInFrontOf(SceneObject vehicle, Vector3 place) =>
        Vector3.Dot(place, GetForward(vehicle)) is > 0 and var ahead
        && Vector3.DistanceSquared(place, GetForward(vehicle) * ahead) < VehicleHalfWidth * VehicleHalfWidth;

    static Vector3 GetForward(SceneObject vehicle) => Vector3.Transform(Vector3.UnitZ, vehicle.Rotation);
}

/// <summary>Stops a car on a fixed path while it has to wait for vehicles with right of way.</summary>
sealed class TrafficPause : Component
{
    public Tween Movement = null!;

    protected override void OnStep() => Movement.IsPaused = TrafficControl.MustStop(Object);
}
