namespace Vantor;

/// <summary>Returns random numbers from a range.</summary>
public static class MyRandom
{
    public static int Range(int minInclusive, int maxExclusive) => World.Current.Random.Next(minInclusive, maxExclusive);

    public static float Range(float minInclusive, float maxInclusive) =>
        Maths.Lerp(minInclusive, maxInclusive, World.Current.Random.NextSingle());
}
