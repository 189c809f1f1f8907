using System.Numerics;
using Engine;

namespace Vantor;

/// <summary>Turns its object all the time, in degrees a second about its own axes.</summary>
sealed class Spinner : Component
{
    public Vector3 Speed;

    protected override void OnStep() => Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Maths.FromAngles(Speed * World.Time.Delta));
}
