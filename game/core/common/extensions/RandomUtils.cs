namespace Vantor.Utils;

/// <summary>Picks random elements with the world's random generator.</summary>
public static class RandomUtils
{
    static Random Random => World.Current.Random;

    public static int GetRandomIndex<T>(this IReadOnlyCollection<T> list) => Random.Next(list.Count);

    public static T GetRandomFromList<T>(IReadOnlyList<T> list) => list[list.GetRandomIndex()];

    public static T GetRandomFromArray<T>(T[] array) => array[array.GetRandomIndex()];

    public static KeyValuePair<TKey, TValue> GetRandomFromDictionary<TKey, TValue>(Dictionary<TKey, TValue> dictionary)
        where TKey : notnull => dictionary.ElementAt(dictionary.GetRandomIndex());

    /// <summary>Returns a random item. Its chance is proportional to its weight.</summary>
    public static T GetRandomFromDistribution<T>(IReadOnlyList<(T Item, float Weight)> distribution) =>
        GetItemAtFraction(distribution, Random.NextSingle());

    /// <summary>Returns the item at a position between 0 and 1. The items share this range in their order, each in proportion to its weight.</summary>
    public static T GetItemAtFraction<T>(IReadOnlyList<(T Item, float Weight)> distribution, float fraction)
    {
        var target = distribution.Sum(static pair => pair.Weight) * fraction;
        var total = 0f;
        foreach (var (item, weight) in distribution)
        {
            total += weight;
            if (total >= target)
                return item;
        }

        // rounding can make the target slightly larger than the total
        return distribution[^1].Item;
    }

    public static void ShuffleList<T>(IList<T> list)
    {
        for (var index = 0; index < list.Count; index++)
        {
            // swaps each element with itself or a later one
            var other = Random.Next(index, list.Count);
            (list[index], list[other]) = (list[other], list[index]);
        }
    }
}
