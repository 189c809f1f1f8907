namespace Engine;

/// <summary>Mathematical functions that the standard library lacks.</summary>
public static class Maths
{
    const float RadiansPerDegree = MathF.PI / 180;

    /// <summary>Limits a value like Math.Clamp. If the maximum is below the minimum, returns the maximum instead of throwing an exception.</summary>
    public static float Clamp(float value, float min, float max) => MathF.Min(MathF.Max(value, min), max);

    public static float Lerp(float from, float to, float progress) => from + (to - from) * progress;

    /// <summary>Returns how far a value is on the way from one number to another, from 0 to 1. Returns 0 if the two numbers are equal.</summary>
    public static float InverseLerp(float from, float to, float value) =>
        from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);

    /// <summary>Returns the height of something that hops again and again: 0 on the ground, and 1 at the highest point of each hop.</summary>
    /// <param name="hops">The number of hops since the start. For example, 1.5 is the middle of the second one.</param>
    public static float GetHopHeight(float hops) => MathF.Abs(MathF.Sin(hops * MathF.PI));

    /// <summary>Returns the shortest turn from one angle to another, in degrees from -180 to 180.</summary>
    public static float GetSignedDegreesBetween(float fromDegrees, float toDegrees)
    {
        var turn = (toDegrees - fromDegrees) % 360;
        if (turn > 180)
            return turn - 360;
        return turn < -180 ? turn + 360 : turn;
    }

    /// <summary>Moves a value towards a target like a damped spring without overshoot. From rest, it covers 60 % of the way in
    /// <paramref name="smoothSeconds"/> seconds. The caller keeps <paramref name="speed"/> between the calls.</summary>
    public static float SpringTowards(float current, float target, ref float speed,
        float smoothSeconds, float deltaSeconds, float maxSpeed = float.PositiveInfinity)
    {
        if (deltaSeconds <= 0)
            return current;

        // a large distance counts as a smaller one, which limits the speed
        smoothSeconds = MathF.Max(0.0001f, smoothSeconds);
        var maxDistance = maxSpeed * smoothSeconds;
        var distance = Math.Clamp(current - target, -maxDistance, maxDistance);

        // such a spring slows down by e^-x; the fraction below has almost the same value, but is faster to calculate
        var stiffness = 2 / smoothSeconds;
        var x = stiffness * deltaSeconds;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var push = (speed + stiffness * distance) * deltaSeconds;
        speed = (speed - stiffness * push) * decay;
        var result = current - distance + (distance + push) * decay;

        // stops at the target instead of going beyond it
        var wasBelowTarget = current < target;
        var isAboveTarget = result > target;
        if (wasBelowTarget == isAboveTarget)
        {
            speed = 0;
            result = target;
        }

        return result;
    }

    /// <summary>Returns the rotation that turns by these angles in degrees: first about the parent's x axis, then its y axis, then its z axis.</summary>
    public static Quaternion AnglesToRotation(Vector3 degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees.Z * RadiansPerDegree)
        * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees.Y * RadiansPerDegree)
        * Quaternion.CreateFromAxisAngle(Vector3.UnitX, degrees.X * RadiansPerDegree);

    /// <summary>Returns the angles in degrees that <see cref="AnglesToRotation"/> converts into this rotation.</summary>
    public static Vector3 RotationToAngles(Quaternion rotation)
    {
        // the directions of the three axes after the rotation
        var matrix = Matrix4x4.CreateFromQuaternion(rotation);
        var xAxis = new Vector3(matrix.M11, matrix.M12, matrix.M13);
        var yAxis = new Vector3(matrix.M21, matrix.M22, matrix.M23);
        var zAxis = new Vector3(matrix.M31, matrix.M32, matrix.M33);

        var cosineOfY = MathF.Sqrt(xAxis.X * xAxis.X + xAxis.Y * xAxis.Y);
        var y = MathF.Atan2(-xAxis.Z, cosineOfY);

        // after a quarter turn about y, turns about x and z have the same effect, so one of them is enough
        var isQuarterTurn = cosineOfY < 1e-5f;
        if (isQuarterTurn)
            return new Vector3(0, y, MathF.Atan2(-yAxis.X, yAxis.Y)) / RadiansPerDegree;

        var x = MathF.Atan2(yAxis.Z, zAxis.Z);
        var z = MathF.Atan2(xAxis.Y, xAxis.X);
        return new Vector3(x, y, z) / RadiansPerDegree;
    }

    /// <summary>Returns the rotation that points the z axis along a direction. The y axis stays as upright as possible.</summary>
    public static Quaternion DirectionToRotation(Vector3 direction, Vector3? up = null)
    {
        if (direction.LengthSquared() < 1e-12f)
            return Quaternion.Identity;

        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up ?? Vector3.UnitY, z);
        var pointsUpOrDown = x.LengthSquared() < 1e-10f;
        x = pointsUpOrDown ? Vector3.UnitX : Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);

        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0,
            y.X, y.Y, y.Z, 0,
            z.X, z.Y, z.Z, 0,
            0, 0, 0, 1));
    }
}
