namespace Vantor.Extensions;

public static class ListExtensions
{
    public static T GetItemAtIndex<T>(this IReadOnlyList<T> list, int index, T valueIfNotExists) =>
        index >= 0 && index < list.Count ? list[index] : valueIfNotExists;

    /// <summary>Returns the element at an index that wraps around at both ends.</summary>
    public static T GetItemNormalized<T>(this IReadOnlyList<T> list, int index) =>
        list[HelperConvertAndFormat.NormalizeIndex(index, list.Count)];

    /// <summary>Shortens a list, or fills it up with copies of a value.</summary>
    public static void Resize<T>(this List<T> list, int newSize, T value)
    {
        if (newSize < list.Count)
            list.RemoveRange(newSize, list.Count - newSize);
        else
            list.AddRange(Enumerable.Repeat(value, newSize - list.Count));
    }

    public static void Resize<T>(this List<T> list, int newSize) where T : new() => list.Resize(newSize, new T());

    /// <summary>Creates a dictionary. If a key appears twice, an error is logged and the later element is kept.</summary>
    public static Dictionary<TKey, T> ToDictionarySafe<TKey, T>(this IEnumerable<T> list, Func<T, TKey> getKey) where TKey : notnull
    {
        var dictionary = new Dictionary<TKey, T>();
        foreach (var element in list)
        {
            var key = getKey(element);
            if (dictionary.ContainsKey(key))
                VtrLogger.LogException($"This key={key} has already been added!");
            dictionary[key] = element;
        }

        return dictionary;
    }

    /// <summary>Returns the value of a key. If the key is missing, the given value is stored first.</summary>
    public static TValue TryAddAndGet<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key, TValue valueIfNotExists) where TKey : notnull
    {
        dictionary.TryAdd(key, valueIfNotExists);
        return dictionary[key];
    }
}
