namespace Vantor;

/// <summary>
/// Unloads the haul car at the storage. A porter comes out of the open gate, puts the parcels on his trolley, and takes them inside. Then the gate closes for a
/// moment.
/// </summary>
static class HaulCarUnloading
{
    /// <summary>Seconds in which the porter walks out of the gate, from there to the car, and with the parcels into the gate.</summary>
    const float LeavingSeconds = 1, CarWalkSeconds = 1.1f, EnteringSeconds = 1.4f;

    /// <summary>Seconds in which the porter turns the loaded trolley round, and in which he changes his direction while he walks.</summary>
    const float TurnSeconds = 1.2f, QuickTurnSeconds = 0.25f;

    const float LoadingSeconds = 1.5f;

    /// <summary>The way that the porter walks around the trolley while he turns it, in metres.</summary>
    const float MetresOfTurn = 4;

    /// <summary>Seconds in which the gate closes or opens, and for which it stays closed.</summary>
    const float GateSeconds = 0.45f, ClosedGateSeconds = 3;

    /// <summary>Seconds in which a parcel gets from the car to the trolley.</summary>
    const float ParcelSeconds = 0.45f;

    /// <summary>The distance between the first parcel on the car and the middle of the trolley beside the car, in metres.</summary>
    const float MetresFromCar = 2.6f;

    /// <summary>
    /// The first and the last position of the trolley, relative to the storage. Both are in the dark room behind the gate, where the player doesn't see the
    /// porter. The last one is further inside, because the porter then walks behind the trolley.
    /// </summary>
    static readonly Vector3 startBehindGate = new(-3, 0.36f, -0.6f), endBehindGate = new(-3, 0.36f, -1.6f);

    /// <summary>The place in front of the gate where the porter turns towards the car, relative to the storage. On a straight way, he would walk through the
    /// wall.</summary>
    static readonly Vector3 beforeGate = new(-3, 0.36f, 5.4f);

    /// <summary>The upper edge of the open gate, as seen from the storage.</summary>
    static readonly Vector3 gateTop = new(-3.02f, 3.2f, 3.62f);

    static readonly Vector3 invisibleScale = new(0.001f);

    /// <summary>Hides all parcels on a car except the first ones.</summary>
    public static void HideParcels(ModelView car, int shownCount)
    {
        foreach (var parcel in FindParcels(car).Skip(shownCount))
            parcel.LocalScale = invisibleScale;
    }

    static bool IsVisible(SceneObject parcel) => parcel.LocalScale != invisibleScale;

    /// <summary>Sends the porter to a car that is about to stop, so that both arrive at the same time.</summary>
    /// <param name="wayToStop">The way that the car still has to drive.</param>
    public static void Start(ModelView car, Vector3 wayToStop, BuildingView storage) => storage.StartRoutine(Unload(car, wayToStop, storage));

    static IEnumerator Unload(ModelView car, Vector3 wayToStop, BuildingView building)
    {
        var storage = building.Object;
        var parcelsOnCar = Array.FindAll(FindParcels(car), IsVisible);
        if (parcelsOnCar.Length == 0)
            yield break;

        var porter = AddPorter(storage);
        try
        {
            var start = Vector3.Transform(startBehindGate, storage.LocalToWorld);
            var end = Vector3.Transform(endBehindGate, storage.LocalToWorld);
            var gate = Vector3.Transform(beforeGate, storage.LocalToWorld);
            var besideCar = GetPlaceBesideCar(parcelsOnCar[0].Position + wayToStop, gate);
            yield return Walk(porter, start, gate, LeavingSeconds);
            yield return Walk(porter, gate, besideCar, CarWalkSeconds);
            HaulCarModels.FindSideWall(car)?.TweenScale(HaulCarModels.RolledUpScale, HaulCarModels.SideWallSeconds, Ease.QuadInOut);

            LoadTrolley(parcelsOnCar, FindParcels(porter));
            yield return new WaitSeconds(LoadingSeconds);

            yield return TurnTrolley(porter, direction: gate - besideCar);
            yield return Walk(porter, besideCar, gate, CarWalkSeconds);
            yield return Walk(porter, gate, end, EnteringSeconds);
        }
        finally
        {
            // also removes the porter if the player leaves the city before the end
            porter.Object.Destroy();
        }

        yield return CloseGateForAMoment(building);
    }

    /// <summary>Lets the gate roll down behind the porter. The storage bounces, and the gate opens again some seconds later.</summary>
    static IEnumerator CloseGateForAMoment(BuildingView storage)
    {
        var gate = new SceneObject("closing gate", storage.Object) { LocalPosition = gateTop, LocalScale = HaulCarModels.RolledUpScale };
        gate.Add<ModelView>(static view => view.ModelName = "storage_shutter");
        try
        {
            yield return gate.TweenScale(Vector3.One, GateSeconds, Ease.QuadIn);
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

    static Vector3 GetPlaceBesideCar(Vector3 firstParcel, Vector3 gate)
    {
        var parcelOnGround = firstParcel with { Y = gate.Y };
        return parcelOnGround + Vector3.Normalize(gate - parcelOnGround) * MetresFromCar;
    }

    /// <summary>Lets the porter walk around the trolley, until he can push it in another direction.</summary>
    static Tween TurnTrolley(ModelView porter, Vector3 direction)
    {
        porter.TweenValue(static () => 0, WalkingPeople.RoundToSteps(MetresOfTurn), metres => porter.MoveLegs(metres), TurnSeconds, Ease.SineInOut);
        return porter.Object.TweenRotation(Maths.DirectionToRotation(direction), TurnSeconds, Ease.SineInOut);
    }

    /// <summary>Lets the porter walk in a straight line. He turns to his new direction on the first metres.</summary>
    static Tween Walk(ModelView porter, Vector3 start, Vector3 end, float seconds)
    {
        porter.Object.TweenRotation(Maths.DirectionToRotation(end - start), QuickTurnSeconds, Ease.SineInOut);

        // after a whole number of steps, his legs are side by side when he stops
        var metresOfSteps = WalkingPeople.RoundToSteps(Vector3.Distance(start, end));
        return porter.TweenValue(static () => 0, 1, ShowProgress, seconds, Ease.Linear);

        void ShowProgress(float progress)
        {
            porter.Object.Position = Vector3.Lerp(start, end, progress);
            porter.MoveLegs(metresOfSteps * progress);
        }
    }

    /// <summary>Moves the parcels from the car to the trolley, which has the same ones at the same places. The upper ones leave the car first.</summary>
    static void LoadTrolley(SceneObject[] parcelsOnCar, SceneObject[] parcelsOnTrolley)
    {
        // the last parcel arrives after LoadingSeconds
        var lastIndex = parcelsOnCar.Length - 1;
        var secondsBetweenParcels = (LoadingSeconds - ParcelSeconds) / Math.Max(1, lastIndex);
        for (var index = 0; index < parcelsOnCar.Length; index++)
        {
            // the upper parcels come last in the list
            var earlierParcelCount = lastIndex - index;
            MoveToTrolley(parcelsOnCar[index], parcelsOnTrolley[index], delay: earlierParcelCount * secondsBetweenParcels);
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
