namespace Vantor;

/// <summary>Unloads the haul car at the storage. The parcels slide down a ramp, from the side of the car through the open gate.</summary>
static class HaulCarUnloading
{
    /// <summary>Seconds from the opening of the car until the ramp is folded up again.</summary>
    public const float TotalSeconds = 3.3f;

    /// <summary>Seconds in which the ramp slides out of the car. Meanwhile, the side wall of a closed car rolls up.</summary>
    const float OpeningSeconds = 0.8f;

    const float SlideSeconds = 1.3f, RampFoldingSeconds = 0.3f;

    /// <summary>The distance from the first parcel to the top of the ramp, which is above the right edge of the car. In metres, as seen from the car.</summary>
    static readonly Vector3 fromFirstParcelToRamp = new(-0.75f, 0.4f, -0.6f);

    /// <summary>The ground in the open gate, as seen from the storage, and the place behind it where the parcels disappear.</summary>
    static readonly Vector3 gatePosition = new(-3, 0.4f, 3.6f), placeBehindGate = new(-3, 0.4f, 1.6f);

    public static void Start(ModelView car, SceneObject storage)
    {
        HaulCarModels.FindSideWall(car)?.TweenScale(HaulCarModels.RolledUpScale, HaulCarModels.SideWallSeconds, Ease.QuadInOut);

        // the last parcel lies on the others, so it leaves first
        SceneObject[] parcels = [.. FindParcels(car).Reverse()];
        if (parcels.Length == 0)
            return;

        var firstParcel = parcels[^1];
        var rampTop = Vector3.Transform(firstParcel.LocalPosition + fromFirstParcelToRamp, firstParcel.Parent!.LocalToWorld);
        var gate = Vector3.Transform(gatePosition, storage.LocalToWorld);
        ShowRamp(storage, rampTop, gate);

        Vector3[] wayFromCar = [rampTop, gate, Vector3.Transform(placeBehindGate, storage.LocalToWorld)];
        var secondsBetweenParcels = (TotalSeconds - OpeningSeconds - SlideSeconds - RampFoldingSeconds) / Math.Max(1, parcels.Length - 1);
        for (var index = 0; index < parcels.Length; index++)
            LetParcelSlide(parcels[index], wayFromCar, delay: OpeningSeconds + index * secondsBetweenParcels);
    }

    static IEnumerable<SceneObject> FindParcels(ModelView car) =>
        from part in car.Model.Parts
        where part.Name.StartsWith("parcel", StringComparison.Ordinal)
        select car.FindPart(part.Name);

    /// <summary>Lets a ramp grow from the car to the gate, and removes it when all parcels are in the storage.</summary>
    static void ShowRamp(SceneObject parent, Vector3 top, Vector3 bottom)
    {
        var hidden = new Vector3(1, 1, 0.01f);
        var ramp = new SceneObject("ramp", parent) { Position = top, Rotation = Maths.DirectionToRotation(bottom - top), LocalScale = hidden };
        ramp.Add<ModelView>(static view =>
        {
            view.ModelName = "parcel_ramp";
            view.MovesConstantly = true;
        });

        // the model is 1 metre long
        ramp.TweenScale(new(1, 1, Vector3.Distance(top, bottom)), OpeningSeconds, Ease.SineInOut);
        ramp.TweenScale(hidden, RampFoldingSeconds, Ease.QuadIn, delay: TotalSeconds - RampFoldingSeconds).OnEnd = ramp.Destroy;
    }

    static void LetParcelSlide(SceneObject parcel, Vector3[] wayFromCar, float delay)
    {
        // the parcel is lifted over the edge of the car first
        var start = parcel.Position;
        var aboveStart = start with { Y = MathF.Max(start.Y, wayFromCar[0].Y) };
        _ = new PathTween(parcel, new Path3D([start, aboveStart, .. wayFromCar]))
        {
            Seconds = SlideSeconds,
            DelaySeconds = delay,
            Ease = Ease.SineInOut,
            OnEnd = () => parcel.LocalScale = new(0.001f),
        };
    }
}
