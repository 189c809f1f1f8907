namespace Vantor;

/// <summary>A pigeon that pecks at the ground and sometimes hops to another spot.</summary>
sealed class Pigeon : Component
{
    const float Hop = 0.45f;

    Vector3 home;
    float turn, rhythm;

    protected override void OnCreated() =>
        (home, turn, rhythm) = (Object.LocalPosition, Object.LocalAngles.Y, 3.4f + MathF.Abs(Object.LocalPosition.X * 7 % 2));

    protected override void OnStep()
    {
        var (round, since) = ((int)(World.Time.Now / rhythm), (float)(World.Time.Now % rhythm));
        var share = Math.Clamp(since / 0.3f, 0, 1);
        var place = Vector3.Lerp(Spot(round), Spot(round + 1), share);
        place.Y += MathF.Sin(share * MathF.PI) * 0.16f;
        Object.LocalPosition = place;
        var pecks = since is > 1 and < 2.4f ? MathF.Max(0, MathF.Sin((since - 1) * 13)) * 38 : 0;
        Object.LocalAngles = new(pecks, turn + (round + share) * 75, 0);
    }

    /// <summary>Returns the pigeon's position after the given number of hops, always close to where it started.</summary>
    Vector3 Spot(int round) => home + new Vector3(MathF.Sin(round * 2.3f + home.X), 0, MathF.Cos(round * 1.7f + home.Z)) * Hop;
}
