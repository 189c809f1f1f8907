namespace Vantor;

/// <summary>Makes cars in the city stop for vehicles with right of way, before a lane reserved for a fast vehicle, and behind cars that wait.</summary>
public sealed class TrafficController
{
    /// <summary>The distance in metres at which a car stops for a vehicle with right of way.</summary>
    const float StopDistance = 13;

    /// <summary>
    /// Half the width, in metres, of the strip in front of a vehicle with right of way. Other cars that are on this strip drive on instead of stopping.
    /// </summary>
    const float VehicleHalfWidth = 3;

    /// <summary>The distance in metres between the points that describe a lane which is reserved for a fast vehicle.</summary>
    const float LanePointDistance = 2;

    /// <summary>Half the width, in metres, of a lane that is reserved for a fast vehicle.</summary>
    const float LaneRadius = 2.8f;

    /// <summary>The distance in metres at which other cars stop before a lane that is reserved for a fast vehicle.</summary>
    const float StopLineDistance = 7;

    /// <summary>The distance in metres at which a car stops behind another one that waits.</summary>
    const float QueueDistance = 8;

    /// <summary>Seconds that a car needs to stop, and again to reach its full speed.</summary>
    const float BrakingSeconds = 0.5f;

    readonly List<SceneObject> priorityVehicles = [];

    /// <summary>The cars that are waiting now.</summary>
    readonly List<SceneObject> waitingCars = [];

    /// <summary>Points along the lane that is reserved for a fast vehicle. Empty if no lane is reserved.</summary>
    Vector3[] reservedLane = [];

    /// <summary>The last time at which another car was on the lane that is reserved for a fast vehicle.</summary>
    double lastOccupiedTime = double.MinValue;

    /// <summary>Sets whether other cars must stop for this vehicle.</summary>
    public static void SetRightOfWay(SceneObject vehicle, bool hasRightOfWay)
    {
        var vehicles = vehicle.World.GetSingleton<TrafficController>().priorityVehicles;
        vehicles.Remove(vehicle);
        if (hasRightOfWay)
            vehicles.Add(vehicle);
    }

    /// <summary>Reserves a lane for a fast vehicle. Cars that are already on the lane leave it, and others stop before it.</summary>
    public static void ReserveLane(World world, Path3D route)
    {
        var traffic = world.GetSingleton<TrafficController>();
        traffic.reservedLane = GetPointsAlong(route);

        // the cars on the lane report in the next frame that they are there. Until then, count the lane as occupied
        traffic.lastOccupiedTime = world.Time.ScaledSeconds;
    }

    /// <summary>Returns points at equal distances along a route, including its beginning and its end.</summary>
    static Vector3[] GetPointsAlong(Path3D route)
    {
        var sectionCount = (int)(route.Length / LanePointDistance) + 1;
        var points = new Vector3[sectionCount + 1];
        for (var index = 0; index < points.Length; index++)
            points[index] = route.GetPoint((float)index / sectionCount);
        return points;
    }

    public static void ReleaseReservedLane(World world) => world.GetSingleton<TrafficController>().reservedLane = [];

    /// <summary>Returns whether all cars have left the reserved lane. That is the case when no car has reported for two frames that it is there.</summary>
    public static bool IsReservedLaneEmpty(World world)
    {
        var secondsSinceOccupied = world.Time.ScaledSeconds - world.GetSingleton<TrafficController>().lastOccupiedTime;
        return secondsSinceOccupied > 2 * world.Time.DeltaSeconds;
    }

    bool IsOnReservedLane(Vector3 position)
    {
        foreach (var point in reservedLane)
            if (Vector3.DistanceSquared(position, point) < LaneRadius * LaneRadius)
                return true;
        return false;
    }

    /// <summary>Returns the car's speed in this frame, from 0 to 1 for its full speed. The car brakes if it must stop, and accelerates if it needn't.</summary>
    /// <param name="speedFraction">The car's speed in the last frame.</param>
    public static float GetNextSpeedFraction(SceneObject car, float speedFraction)
    {
        var change = car.World.Time.DeltaSeconds / BrakingSeconds;
        var mustStop = DecideWhetherToStop(car);
        return Math.Clamp(mustStop ? speedFraction - change : speedFraction + change, 0, 1);
    }

    /// <summary>
    /// Returns whether a car must stop for a vehicle with right of way, before a lane that is reserved for a fast vehicle, or behind another car that waits.
    /// Also remembers whether this car waits, or is on the reserved lane, because other vehicles depend on that. Call this for each car in each frame.
    /// </summary>
    public static bool DecideWhetherToStop(SceneObject car)
    {
        var traffic = car.World.GetSingleton<TrafficController>();
        var mustStop = traffic.MustStopBeforeReservedLane(car) || traffic.MustStopForPriorityVehicle(car) || traffic.MustStopBehindWaitingCar(car);

        traffic.waitingCars.Remove(car);
        if (mustStop)
            traffic.waitingCars.Add(car);

        return mustStop;
    }

    /// <summary>Returns whether the car must stop, because a lane that is reserved for a fast vehicle is ahead.</summary>
    bool MustStopBeforeReservedLane(SceneObject car)
    {
        if (reservedLane.Length == 0)
            return false;

        // a car that is already on the lane drives on, in order to leave it
        if (IsOnReservedLane(car.Position))
        {
            lastOccupiedTime = car.World.Time.ScaledSeconds;
            return false;
        }

        var positionAhead = car.Position + GetForward(car) * StopLineDistance;
        return IsOnReservedLane(positionAhead);
    }

    bool MustStopForPriorityVehicle(SceneObject car)
    {
        for (var index = priorityVehicles.Count - 1; index >= 0; index--)
        {
            var vehicle = priorityVehicles[index];
            if (vehicle.IsDestroyed)
                priorityVehicles.RemoveAt(index);
            else if (MustStopFor(vehicle, car))
                return true;
        }

        return false;
    }

    /// <summary>Returns whether another car waits just ahead in the same lane. Cars in the lane for the other direction don't count.</summary>
    bool MustStopBehindWaitingCar(SceneObject car)
    {
        // forget cars that were waiting when their city was unloaded
        waitingCars.RemoveAll(static waitingCar => waitingCar.IsDestroyed);
        foreach (var waitingCar in waitingCars)
        {
            var isNear = Vector3.DistanceSquared(waitingCar.Position, car.Position) < QueueDistance * QueueDistance;
            var hasSameDirection = Vector3.Dot(GetForward(waitingCar), GetForward(car)) > 0;
            if (isNear && hasSameDirection && IsInFrontOf(car, waitingCar.Position))
                return true;
        }

        return false;
    }

    /// <summary>Returns whether a car must stop for a vehicle with right of way, because this vehicle is near and not behind the car.</summary>
    static bool MustStopFor(SceneObject vehicle, SceneObject car)
    {
        var toVehicle = vehicle.Position - car.Position;
        if (toVehicle.LengthSquared() >= StopDistance * StopDistance)
            return false;

        var metresAhead = Vector3.Dot(toVehicle, GetForward(car));
        var isBehindCar = metresAhead <= -1;
        if (isBehindCar)
            return false;

        // a car in front of the vehicle drives on, because it would be in the way if it stopped
        var isInWay = IsInFrontOf(vehicle, car.Position);
        return !isInWay;
    }

    /// <summary>Returns whether a position is directly in front of a vehicle, and not beside it or behind it.</summary>
    static bool IsInFrontOf(SceneObject vehicle, Vector3 position)
    {
        var toPosition = position - vehicle.Position;
        var forward = GetForward(vehicle);
        var metresAhead = Vector3.Dot(toPosition, forward);
        if (metresAhead <= 0)
            return false;

        var nearestPointAhead = forward * metresAhead;
        return Vector3.DistanceSquared(toPosition, nearestPointAhead) < VehicleHalfWidth * VehicleHalfWidth;
    }

    static Vector3 GetForward(SceneObject vehicle) => Vector3.Transform(Vector3.UnitZ, vehicle.Rotation);
}

/// <summary>Lets a car brake when it must stop for other vehicles, and drive on afterwards.</summary>
sealed class CarSpeedController : Component
{
    public Tween CarMovement = null!;

    /// <summary>The seconds between this car and the next one on the same path.</summary>
    public float SecondsToNextCar;

    bool mustSkipAhead;

    /// <summary>Moves the car halfway to the next one in the next step. Call this only while the player can't see the car.</summary>
    public void SkipAhead() => mustSkipAhead = true;

    protected override void OnStep()
    {
        var canSkip = World.Time.DeltaSeconds > 0;
        if (mustSkipAhead && canSkip)
        {
            mustSkipAhead = false;
            CarMovement.PlaybackSpeed = SecondsToNextCar / 2 / World.Time.DeltaSeconds;
            return;
        }

        CarMovement.PlaybackSpeed = TrafficController.GetNextSpeedFraction(Object, CarMovement.PlaybackSpeed);
    }
}
