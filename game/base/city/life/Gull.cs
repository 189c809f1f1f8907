namespace Vantor;

/// <summary>A gull that flies over the city with others. Sometimes it flaps its wings, sometimes it glides.</summary>
public sealed class Gull : Component
{
    const int FlockSize = 5;
    const float Scale = 1.6f;
    const float SecondsPerRound = 46, SecondsBetweenGulls = 0.8f;

    // the size of the flock's figure of eight, in metres
    const float HalfLengthX = 62, HalfWidthZ = 34, HeightVariation = 3.5f;

    // the middle of this figure, in metres
    const float MiddleX = 32, AverageHeight = 17;

    /// <summary>The gull's number within the flock, from 0. Gulls with higher numbers fly farther behind.</summary>
    public int IndexInFlock;

    SceneObject leftWing = null!, rightWing = null!;

    public static void AddFlock(SceneObject sky)
    {
        for (var index = 0; index < FlockSize; index++)
            AddGull(sky, index);
    }

    static void AddGull(SceneObject sky, int indexInFlock)
    {
        var bird = new SceneObject("gull", sky) { LocalScale = new(Scale) };
        var view = bird.Add<ModelView>(static model =>
        {
            model.ModelName = "gull";
            model.MovesConstantly = true;
        });
        bird.Add<Gull>(gull =>
        {
            gull.IndexInFlock = indexInFlock;
            gull.leftWing = view.FindPart("left")!;
            gull.rightWing = view.FindPart("right")!;
        });
    }

    protected override void OnStep()
    {
        // begin again after two hours, because a larger float is too imprecise for smooth movements
        const int twoHours = 2 * 60 * 60;
        var seconds = (float)(World.Time.ScaledSeconds % twoHours) - IndexInFlock * SecondsBetweenGulls;
        var angle = seconds / SecondsPerRound * MathF.Tau;
        Object.LocalPosition = AvoidLowCamera(GetPositionOnPath(angle));
        Object.LocalRotation = GetRotationOnPath(angle);
        Object.LocalScale = new(GetScale());
        FlapWings(seconds);
    }

    /// <summary>
    /// Moves the position above the camera when the camera is near the ground. The player doesn't see the gull there, and it doesn't cover the view.
    /// </summary>
    Vector3 AvoidLowCamera(Vector3 position)
    {
        const float lowCameraHeight = 30, highCameraHeight = 42, metresAboveCamera = 10;
        var cameraHeight = World.Cameras.CurrentView.Position.Y;
        var heightToAvoidCamera = MathF.Max(position.Y, cameraHeight + metresAboveCamera);
        var avoidance = Math.Clamp((highCameraHeight - cameraHeight) / (highCameraHeight - lowCameraHeight), 0, 1);
        return position with { Y = float.Lerp(position.Y, heightToAvoidCamera, avoidance) };
    }

    /// <summary>Returns the gull's scale. It shrinks to 0 near the camera, because its wings would cover the view there.</summary>
    float GetScale()
    {
        const float invisibleDistance = 14, normalDistance = 32;
        var distance = Vector3.Distance(World.Cameras.CurrentView.Position, Object.Position);
        return Scale * Math.Clamp((distance - invisibleDistance) / (normalDistance - invisibleDistance), 0.001f, 1);
    }

    /// <summary>
    /// Returns the gull's position on the flock's path. The path is a figure of eight between the river and the central square, and goes up and down a little.
    /// </summary>
    /// <param name="angle">How far the gull has flown. It grows by 2 pi in each round.</param>
    Vector3 GetPositionOnPath(float angle)
    {
        // some gulls fly higher than others, and some beside the path, so that they keep apart
        var extraHeight = IndexInFlock % 3 * 1.5f;
        var distanceBesidePath = IndexInFlock % 2 * 5;

        var x = MiddleX + HalfLengthX * MathF.Sin(angle);
        var height = AverageHeight + extraHeight + MathF.Sin(angle * 3) * HeightVariation;
        var z = HalfWidthZ * MathF.Sin(angle * 2) + distanceBesidePath;
        return new Vector3(x, height, z);
    }

    /// <summary>Returns the gull's rotation: it looks in the direction in which it flies, and leans to the side in curves.</summary>
    static Quaternion GetRotationOnPath(float angle)
    {
        // how fast the position on the path changes in each direction
        var changeOfX = HalfLengthX * MathF.Cos(angle);
        var changeOfZ = HalfWidthZ * 2 * MathF.Cos(angle * 2);

        // a third of the real change, so the gull looks up and down less steeply than it flies
        var changeOfHeight = MathF.Cos(angle * 3) * HeightVariation;

        var direction = Vector3.Normalize(new(changeOfX, changeOfHeight, changeOfZ));
        var tiltInCurve = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin(angle * 2) * 0.35f);
        return Maths.DirectionToRotation(direction) * tiltInCurve;
    }

    /// <summary>Moves the wings up and down for some seconds, then holds them still for some seconds while the gull glides.</summary>
    void FlapWings(float seconds)
    {
        var strokeStrength = Math.Clamp(MathF.Sin(seconds * 0.9f) * 2, 0, 1);
        var wingAngle = 0.12f + MathF.Sin(seconds * 9) * 0.6f * strokeStrength;
        leftWing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, wingAngle);
        rightWing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -wingAngle);
    }
}
