namespace Vantor;

/// <summary>Vehicles for which the traffic of the town stops.</summary>
public sealed class RightOfWay
{
    /// <summary>Metres that a driver keeps.</summary>
    const float Distance = 13;

    /// <summary>Metres on either side that a vehicle takes.</summary>
    const float Width = 3;

    /// <summary>Metres from one mark of a lane to the next, around each of them, and before a lane where a driver stops.</summary>
    const float Marks = 2, LaneWidth = 2.8f, StopLine = 7;

    readonly List<SceneObject> vehicles = [];

    /// <summary>The way that is kept free.</summary>
    Vector3[] lane = [];

    /// <summary>When somebody was last seen there.</summary>
    double takenAt = double.MinValue;

    /// <summary>Lets a vehicle go first until it has ended its way.</summary>
    public static void Give(SceneObject vehicle, bool hasIt)
    {
        var all = vehicle.World.Slot<RightOfWay>().vehicles;
        all.Remove(vehicle);
        if (hasIt)
            all.Add(vehicle);
    }

    /// <summary>Keeps a whole way free for who is faster than the traffic: who is there drives on, and nobody else comes in.</summary>
    public static void Reserve(World world, Path3 way)
    {
        var count = (int)(way.Length / Marks) + 1;
        var rules = world.Slot<RightOfWay>();
        (rules.lane, rules.takenAt) = ([.. Enumerable.Range(0, count + 1).Select(mark => way.At((float)mark / count))], world.Time.Now);
    }

    public static void Release(World world) => world.Slot<RightOfWay>().lane = [];

    /// <summary>Whether the last one has left the lane.</summary>
    public static bool IsFree(World world) => world.Time.Now - world.Slot<RightOfWay>().takenAt > 2 * world.Time.Delta;

    bool IsOnLane(Vector3 place)
    {
        foreach (var mark in lane)
            if (Vector3.DistanceSquared(place, mark) < LaneWidth * LaneWidth)
                return true;
        return false;
    }

    /// <summary>Whether a car would soon touch one of them.</summary>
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
