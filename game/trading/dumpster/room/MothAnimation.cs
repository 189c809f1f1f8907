namespace Vantor;

/// <summary>Shows three moths that fly around a lamp.</summary>
public sealed class MothAnimation : Component
{
    readonly (SceneObject Moth, SceneObject LeftWing, SceneObject RightWing)[] moths = new (SceneObject, SceneObject, SceneObject)[3];

    protected override void OnCreated()
    {
        for (var index = 0; index < moths.Length; index++)
        {
            var moth = new SceneObject("moth", Object);
            var view = moth.Add<ModelView>(static view =>
            {
                view.ModelName = "yard_moth";
                view.CastsShadow = false;
            });

            var leftWing = view.FindPart("left")!;
            var rightWing = view.FindPart("right")!;
            moths[index] = (moth, leftWing, rightWing);
        }
    }

    protected override void OnStep()
    {
        for (var index = 0; index < moths.Length; index++)
        {
            var (moth, leftWing, rightWing) = moths[index];

            // each moth has its own speed and starts at another point
            var flightTime = World.Time.AnimationSeconds * (1.5f + 0.4f * index) + index * 2.1f;
            moth.LocalPosition = GetPositionOnPath(flightTime);

            const float maxWingAngle = 55, flapSpeed = 31;
            var wingAngle = maxWingAngle * MathF.Sin(World.Time.AnimationSeconds * flapSpeed + index);
            leftWing.LocalEulerAngles = new(0, 0, wingAngle);
            rightWing.LocalEulerAngles = new(0, 0, -wingAngle);
        }
    }

    /// <summary>Returns a point on an irregular path around the lamp.</summary>
    static Vector3 GetPositionOnPath(float flightTime)
    {
        var x = 0.42f * MathF.Sin(flightTime * 1.3f);
        var y = 0.18f * MathF.Sin(flightTime * 2.9f) - 0.05f;
        var z = 0.36f * MathF.Cos(flightTime);
        return new(x, y, z);
    }
}
