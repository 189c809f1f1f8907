namespace Vantor;

/// <summary>Makes the traffic of the city stop for vehicles that have right of way.</summary>
public sealed class RightOfWay
{
    /// <summary>Distance in metres at which a car stops for such a vehicle.</summary>
    const float Distance = 13;

    /// <summary>Metres to the left and right of a vehicle that must be free.</summary>
    const float Width = 3;

    /// <summary>Metres: between two points of the reserved lane, half the lane's width, and the distance at which cars stop before it.</summary>
    const float Marks = 2, LaneWidth = 2.8f, StopLine = 7;

    readonly List<SceneObject> vehicles = [];

    /// <summary>Points on the reserved lane; empty if there is none.</summary>
    Vector3[] lane = [];

    /// <summary>The time at which a car was last on the reserved lane.</summary>
    double takenAt = double.MinValue;

    /// <summary>Gives a vehicle right of way, or takes it back.</summary>
    public static void Give(SceneObject vehicle, bool hasIt)
    {
        var all = vehicle.World.Slot<RightOfWay>().vehicles;
        all.Remove(vehicle);
        if (hasIt)
            all.Add(vehicle);
    }

    /// <summary>Reserves a lane for a fast vehicle. Cars that are on the lane continue, and others stop before it.</summary>
    public static void Reserve(World world, Path3 route)
    {
        var count = (int)(route.Length / Marks) + 1;
        var rules = world.Slot<RightOfWay>();
        (rules.lane, rules.takenAt) = ([.. Enumerable.Range(0, count + 1).Select(mark => route.At((float)mark / count))], world.Time.Now);
    }

    public static void Release(World world) => world.Slot<RightOfWay>().lane = [];

    /// <summary>Returns whether all cars have left the reserved lane.</summary>
    public static bool IsFree(World world) => world.Time.Now - world.Slot<RightOfWay>().takenAt > 2 * world.Time.Delta;

    bool IsOnLane(Vector3 place)
    {
        foreach (var mark in lane)
            if (Vector3.DistanceSquared(place, mark) < LaneWidth * LaneWidth)
                return true;
        return false;
    }

    /// <summary>Returns whether a car must stop for a vehicle with right of way, or before the reserved lane.</summary>
    public static bool HasToWait(SceneObject car)
    {
        var rules = car.World.Slot<RightOfWay>();
        if (rules.lane.Length > 0)
        {
            if (rules.IsOnLane(car.Position))
                rules.takenAt = car.World.Time.Now;
            else if (rules.IsOnLane(car.Position + Ahead(car) * StopLine))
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
            if (offset.LengthSquared() < Distance * Distance && Vector3.Dot(offset, Ahead(car)) > -1 && !IsBefore(all[index], -offset))
                return true;
        }
        return false;
    }

    /// <summary>Returns whether a place is right in front of a vehicle. A car there must continue, or it would be hit.</summary>
    static bool IsBefore(SceneObject vehicle, Vector3 place) =>
        Vector3.Dot(place, Ahead(vehicle)) is > 0 and var ahead && Vector3.DistanceSquared(place, Ahead(vehicle) * ahead) < Width * Width;

    static Vector3 Ahead(SceneObject vehicle) => Vector3.Transform(Vector3.UnitZ, vehicle.Rotation);
}

/// <summary>Stops a car on a fixed path while it has to wait for vehicles with right of way.</summary>
sealed class WaitingDriver : Component
{
    public Tween Drive = null!;

    protected override void OnStep() => Drive.IsPaused = RightOfWay.HasToWait(Object);
}
