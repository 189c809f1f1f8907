namespace Vantor;

/// <summary>
/// Adds cars that drive into the city and out again. In the city, they use the outer lane of the road around it, because the city's own cars use only the inner
/// lane.
/// </summary>
public static partial class CityModelBuilder
{
    /// <summary>The speed of these cars, in metres per second.</summary>
    const float VisitorSpeed = 8;

    /// <summary>The distance in metres between the middle of a road and the middle of a lane.</summary>
    const float LaneOffset = 1.7f;

    static readonly (string Model, string Skin)[] visitorCars =
        [("car", "white"), ("van", ""), ("car", "yellow"), ("truck", ""), ("car", "blue"), ("bus", ""), ("van", "mail")];

    /// <summary>Adds cars that follow each other at equal distances. All of them use the same closed path.</summary>
    /// <param name="roads">The roads that lead into the city, in the order in which cars pass them on the road around the city.</param>
    static void BuildThroughTraffic(SceneObject visitors, Path3D[] roads, ModelView bridge)
    {
        // each car looks at the point that it reaches after this distance
        const float lookAheadMetres = 3;

        var path = RoundCorners(new Path3D([.. GetVisitorPath(roads).Select(point => PlaceOnRoad(point, bridge))]));
        var secondsPerRound = path.Length / VisitorSpeed;
        for (var index = 0; index < visitorCars.Length; index++)
        {
            var (model, skin) = visitorCars[index];
            var car = AddModel(visitors, model, path.GetPoint(0), skin: skin, movesConstantly: true).Object;
            var secondsOnWay = secondsPerRound * index / visitorCars.Length;
            var movement = new PathTween(car, path)
            {
                Seconds = secondsPerRound,
                DelaySeconds = -secondsOnWay, // the car is already on its way
                Ease = Ease.Linear,
                LoopCount = -1, // drives for ever
                LookAheadPathFraction = lookAheadMetres / path.Length,
            };
            car.Add<CarSpeedController>(controller =>
            {
                controller.CarMovement = movement;
                controller.SecondsToNextCar = secondsPerRound / visitorCars.Length;
            });
        }
    }

    /// <summary>Returns the same path with rounded corners, so that long vehicles turn gradually. Each point is the average of the points around it.</summary>
    static Path3D RoundCorners(Path3D path)
    {
        // the new path has one point for each metre of the old one
        const int neighboursOnEachSide = 4;
        var pathMetres = (int)path.Length;
        return new([.. Enumerable.Range(0, pathMetres + 1).Select(GetAverageAround)]);

        Vector3 GetAverageAround(int metresFromStart)
        {
            var sum = Vector3.Zero;
            for (var offset = -neighboursOnEachSide; offset <= neighboursOnEachSide; offset++)
                sum += path.GetPoint((metresFromStart + offset) / (float)pathMetres);
            return sum / (2 * neighboursOnEachSide + 1);
        }
    }

    /// <summary>Returns the points of a path that enters the city on each road, and leaves it on the next one.</summary>
    static List<Vector3> GetVisitorPath(Path3D[] roads)
    {
        List<Vector3> points = [];
        for (var index = 0; index < roads.Length; index++)
        {
            var road = roads[index];
            var nextRoad = roads[(index + 1) % roads.Length];
            points.AddRange(GetLanePoints(road, leavesCity: false));
            points.AddRange(GetPointsAroundCorner(road, nextRoad));
            points.AddRange(GetLanePoints(nextRoad, leavesCity: true));
        }

        return points;
    }

    /// <summary>Returns points on the road around the city, from one road that leads into the city to the next one. There is a corner between them.</summary>
    static Vector3[] GetPointsAroundCorner(Path3D fromRoad, Path3D toRoad)
    {
        // both roads begin at the road around the city
        var start = fromRoad.GetPoint(0);
        var end = toRoad.GetPoint(0);
        var directionBefore = GetOuterLaneDirection(fromRoad);
        var directionAfter = GetOuterLaneDirection(toRoad);

        // cars drive straight ahead to the corner, and after it straight ahead to the next road
        var metresToCorner = Vector3.Dot(end - start, directionBefore);
        var corner = start + directionBefore * metresToCorner;

        // cars turn three times: from the first road, at the corner, and into the next road. Each turn is a curve with this radius
        const float curveRadius = 6;

        // halfway around the corner, a car is this far inside it, measured from either side
        const float distanceInsideCorner = 1.8f;
        var middleOfCurve = corner + (directionAfter - directionBefore) * distanceInsideCorner;
        return
        [
            start + directionBefore * curveRadius,
            corner - directionBefore * curveRadius,
            middleOfCurve,
            corner + directionAfter * curveRadius,
            end - directionAfter * curveRadius,
        ];
    }

    /// <summary>Returns the point with the height of the road there, which is higher on the bridge.</summary>
    static Vector3 PlaceOnRoad(Vector3 point, ModelView bridge)
    {
        const float startHeight = 50, roadHeight = 0.04f;
        var rayFromAbove = new Ray(point with { Y = startHeight }, -Vector3.UnitY);
        var distanceToBridge = bridge.FindHitDistance(rayFromAbove);
        var height = distanceToBridge is null ? roadHeight : startHeight - distanceToBridge.Value;
        return point with { Y = height };
    }

    /// <summary>Returns the direction in which cars drive around the city after they have entered it on this road.</summary>
    static Vector3 GetOuterLaneDirection(Path3D road)
    {
        var outwards = Vector3.Normalize(road.GetPoint(0.01f) - road.GetPoint(0));
        return new Vector3(outwards.Z, 0, -outwards.X);
    }

    /// <summary>Returns the points through which cars drive on a country road, from the road around the city to the tunnel.</summary>
    /// <param name="direction">The direction in which the road leaves the city, such as "south".</param>
    public static Vector3[] GetLaneToTunnel(string direction)
    {
        var road = ModelLibrary.Shared.GetModel("country_roads").GetPath(direction);

        // without the first point, which is only for cars that turn into the road
        return [.. GetLanePoints(road, leavesCity: true).Skip(1).Select(static point => point with { Y = 0.04f })];
    }

    /// <summary>Returns the points through which cars drive on this road, in the order in which they leave or enter the city.</summary>
    static IEnumerable<Vector3> GetLanePoints(Path3D road, bool leavesCity)
    {
        const int pointCount = 30;
        var pointsOnRoad = Enumerable.Range(1, pointCount).Select(number => GetLanePoint(road, number / (float)pointCount, leavesCity));
        var pointsOutwards = GetPointsInTurn(road, leavesCity).Concat(pointsOnRoad);
        return leavesCity ? pointsOutwards : pointsOutwards.Reverse();
    }

    /// <summary>Returns points on the curve between the road around the city and this road. The curve leads around the pavement at the corner.</summary>
    static Vector3[] GetPointsInTurn(Path3D road, bool leavesCity)
    {
        var start = road.GetPoint(0);
        var outwards = Vector3.Normalize(road.GetPoint(0.01f) - start);
        var drivingDirection = leavesCity ? outwards : -outwards;
        var toTheRight = Vector3.Cross(drivingDirection, Vector3.UnitY);

        // halfway through the curve, a car is this far away from the lanes of both roads
        const float distanceToLanes = 0.8f;
        var middleOfCurve = start + outwards * distanceToLanes + toTheRight * (LaneOffset + distanceToLanes);

        // one end of the curve lies in this road's lane, to the right of the middle of the road
        const float curveRadius = 3;
        var endInLane = start + outwards * curveRadius + toTheRight * LaneOffset;
        return [middleOfCurve, endInLane];
    }

    /// <summary>Returns a point in the middle of the right-hand lane.</summary>
    /// <param name="roadFraction">How far the point is away from the city, from 0 to 1 for the end of the road.</param>
    static Vector3 GetLanePoint(Path3D road, float roadFraction, bool leavesCity)
    {
        var middleOfRoad = road.GetPoint(roadFraction);
        var pointNearerToCity = road.GetPoint(roadFraction - 0.01f);
        var outwards = Vector3.Normalize(middleOfRoad - pointNearerToCity);

        var drivingDirection = leavesCity ? outwards : -outwards;
        var toTheRight = Vector3.Cross(drivingDirection, Vector3.UnitY);
        return middleOfRoad + toTheRight * LaneOffset;
    }
}
