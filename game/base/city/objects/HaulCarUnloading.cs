namespace Vantor;

/// <summary>
/// Unloads the haul car at the storage. A porter comes along the pavement, puts the parcels on his trolley, and pushes them through the open gate in one
/// curve. Then the gate closes for a moment.
/// </summary>
static class HaulCarUnloading
{
    /// <summary>The porter's speed in metres per second.</summary>
    const float WalkingSpeed = 2.8f;

    /// <summary>The distance in metres between the car and its stop at which the porter starts to walk. Both then arrive at the same time.</summary>
    const float CarDistanceAtStart = 10;

    /// <summary>The distance between the front and the rear wheels of the trolley, in metres.</summary>
    const float TrolleyLength = 1;

    /// <summary>Seconds in which a parcel gets from the car to the trolley, and seconds between the starts of two parcels.</summary>
    const float ParcelSeconds = 0.45f, SecondsBetweenParcels = 0.26f;

    /// <summary>Seconds in which the gate closes or opens, and for which it stays closed.</summary>
    const float GateSeconds = 0.45f, ClosedGateSeconds = 3;

    /// <summary>The heights of the pavement and of the floor behind the gate, relative to the storage.</summary>
    const float PavementHeight = 0.07f, FloorHeight = 0.34f;

    /// <summary>The x coordinates of the porter's way to the car and of the middle of the gate, relative to the storage.</summary>
    const float BesideCarX = -6.4f, GateX = -3.02f;

    /// <summary>The z coordinate at which the trolley stands beside the car, relative to the storage. The curve to the gate begins and ends there.</summary>
    const float BesideCarZ = 4.8f;

    /// <summary>The upper edge of the open gate, as seen from the storage.</summary>
    static readonly Vector3 gateTop = new(GateX, 3.2f, 3.62f);

    /// <summary>The distance that the porter walks to the car. He stops with his feet side by side.</summary>
    static readonly float metresToCar = WalkingPeople.RoundToSteps(5);

    /// <summary>Where the porter waits for the car, relative to the storage.</summary>
    static readonly Vector3 waitingPlace = new(BesideCarX, PavementHeight, BesideCarZ - metresToCar);

    /// <summary>The porter's way from the car to the dark room behind the gate, where the player doesn't see him any more. It is relative to the storage.</summary>
    static readonly Vector3[] wayToGate =
    [
        .. GetUTurn(new(BesideCarX, PavementHeight, BesideCarZ), endX: GateX),
        new(GateX, FloorHeight, 4.3f), new(GateX, FloorHeight, 0.6f),
    ];

    static readonly Vector3 invisibleScale = new(0.001f);

    /// <summary>Returns points on a curve that begins in the direction of the z axis, and ends beside its start in the opposite direction.</summary>
    static IEnumerable<Vector3> GetUTurn(Vector3 start, float endX)
    {
        // the curve is flatter than a half circle, which would lead far towards the neighbouring building
        const float flatness = 0.6f;
        const int lineCount = 16;
        var radius = (endX - start.X) / 2;
        for (var index = 0; index <= lineCount; index++)
        {
            var (sin, cos) = MathF.SinCos(index * MathF.PI / lineCount);
            yield return start + new Vector3(1 - cos, 0, sin * flatness) * radius;
        }
    }

    /// <summary>
    /// Hides all parcels on a car except the first ones. Always hides the last one, which lies on the others: it would have to leave the car first, and would
    /// then hang in the air above the empty trolley.
    /// </summary>
    public static void HideParcels(ModelView car, int shownCount)
    {
        var parcels = FindParcels(car);
        foreach (var parcel in parcels.Skip(Math.Min(shownCount, parcels.Length - 1)))
            parcel.LocalScale = invisibleScale;
    }

    /// <summary>Returns how long the porter needs to put the parcels of a car on his trolley.</summary>
    public static float GetLoadingSeconds(ModelView car) => GetLoadingSeconds(FindParcels(car).Count(IsVisible));

    static float GetLoadingSeconds(int parcelCount) => ParcelSeconds + Math.Max(0, parcelCount - 1) * SecondsBetweenParcels;

    static bool IsVisible(SceneObject parcel) => parcel.LocalScale != invisibleScale;

    /// <summary>Lets a porter wait for a car that is on its way, and unload it.</summary>
    /// <param name="stop">The place where the car will stop.</param>
    public static void Start(ModelView car, Vector3 stop, BuildingView storage) => storage.StartRoutine(Unload(car, stop, storage));

    static IEnumerator Unload(ModelView car, Vector3 stop, BuildingView storage)
    {
        var parcelsOnCar = Array.FindAll(FindParcels(car), IsVisible);
        if (parcelsOnCar.Length == 0)
            yield break;

        var porter = AddPorter(storage.Object);
        try
        {
            var way = new Path3D(Array.ConvertAll([waitingPlace, .. wayToGate], point => Vector3.Transform(point, storage.Object.LocalToWorld)));
            ShowPorter(porter, way, metres: 0);
            yield return new WaitUntil(() => car.IsDestroyed || Vector3.Distance(car.Object.Position, stop) < CarDistanceAtStart);

            // the player may have left the city while the car was on its way
            if (car.IsDestroyed)
                yield break;

            yield return Walk(porter, way, startMetres: 0, metresToCar);

            HaulCarModels.FindSideWall(car)?.TweenScale(HaulCarModels.RolledUpScale, HaulCarModels.SideWallSeconds, Ease.QuadInOut);
            LoadTrolley(parcelsOnCar, FindParcels(porter));
            yield return new WaitSeconds(GetLoadingSeconds(parcelsOnCar.Length));

            yield return Walk(porter, way, metresToCar, way.Length);
            yield return CloseGateForAMoment(storage, porter);
        }
        finally
        {
            // also removes the porter if the player leaves the city before the end
            porter.Object.Destroy();
        }
    }

    /// <summary>Lets the gate roll down behind the porter. The storage bounces, and the gate opens again some seconds later.</summary>
    static IEnumerator CloseGateForAMoment(BuildingView storage, ModelView porter)
    {
        var gate = new SceneObject("closing gate", storage.Object) { LocalPosition = gateTop, LocalScale = HaulCarModels.RolledUpScale };
        gate.Add<ModelView>(static view => view.ModelName = "storage_shutter");
        try
        {
            yield return gate.TweenScale(Vector3.One, GateSeconds, Ease.QuadIn);
            porter.Object.SetActive(false);
            storage.PlayBounce();
            yield return new WaitSeconds(ClosedGateSeconds);
            yield return gate.TweenScale(HaulCarModels.RolledUpScale, GateSeconds, Ease.QuadInOut);
        }
        finally
        {
            gate.Destroy();
        }
    }

    /// <summary>Returns the parcels of a model. The last one lies on the others.</summary>
    static SceneObject[] FindParcels(ModelView model) =>
    [
        .. from part in model.Model.Parts
           where part.Name.StartsWith("parcel", StringComparison.Ordinal)
           select model.FindPart(part.Name),
    ];

    /// <summary>Adds the porter, whose trolley is still empty.</summary>
    static ModelView AddPorter(SceneObject storage)
    {
        var porter = new SceneObject("porter", storage).Add<ModelView>(static view =>
        {
            view.ModelName = "porter";
            view.MovesConstantly = true;
        });

        // the model contains a full trolley. MoveToTrolley shows its parcels one after another
        foreach (var parcel in FindParcels(porter))
            parcel.LocalScale = invisibleScale;

        return porter;
    }

    /// <summary>Lets the porter walk along a part of his way.</summary>
    static Tween Walk(ModelView porter, Path3D way, float startMetres, float endMetres) =>
        porter.TweenValue(() => startMetres, endMetres, metres => ShowPorter(porter, way, metres), (endMetres - startMetres) / WalkingSpeed, Ease.Linear);

    /// <summary>Shows the porter after a part of his way. All wheels of the trolley are on the way, so that it turns gradually.</summary>
    static void ShowPorter(ModelView porter, Path3D way, float metres)
    {
        const float halfLength = TrolleyLength / 2;
        var direction = way.GetPoint((metres + halfLength) / way.Length) - way.GetPoint((metres - halfLength) / way.Length);
        porter.Object.Position = way.GetPoint(metres / way.Length);
        porter.Object.Rotation = Maths.DirectionToRotation(direction with { Y = 0 });
        porter.MoveLegs(metres);
    }

    /// <summary>Moves the parcels from the car to the trolley, which has the same ones at the same places. Those at the rear leave the car first.</summary>
    static void LoadTrolley(SceneObject[] parcelsOnCar, SceneObject[] parcelsOnTrolley)
    {
        for (var index = 0; index < parcelsOnCar.Length; index++)
        {
            // the parcels at the rear come last in the list
            var earlierParcelCount = parcelsOnCar.Length - 1 - index;
            MoveToTrolley(parcelsOnCar[index], parcelsOnTrolley[index], delay: earlierParcelCount * SecondsBetweenParcels);
        }
    }

    /// <summary>
    /// Lifts a parcel over the edge of the car, and puts it on the trolley. In fact, the car's parcel disappears, and the trolley's parcel moves from there
    /// to its own place.
    /// </summary>
    static void MoveToTrolley(SceneObject parcelOnCar, SceneObject parcelOnTrolley, float delay)
    {
        const float liftingHeight = 0.9f;
        var start = parcelOnCar.Position;
        var end = parcelOnTrolley.Position;

        // the scale at which the trolley's parcel is as large as the one on the car
        var startScale = parcelOnCar.WorldScale.X / parcelOnTrolley.Parent!.WorldScale.X;
        parcelOnTrolley.TweenValue(static () => 0, 1, ShowProgress, ParcelSeconds, Ease.SineInOut, delay);

        void ShowProgress(float progress)
        {
            // the parcel stays visible on the car until its movement begins
            parcelOnCar.LocalScale = invisibleScale;

            parcelOnTrolley.LocalScale = new(float.Lerp(startScale, 1, progress));
            var height = Maths.GetHopHeight(progress) * liftingHeight;
            parcelOnTrolley.Position = Vector3.Lerp(start, end, progress) + new Vector3(0, height, 0);
        }
    }
}
