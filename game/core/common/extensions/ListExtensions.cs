namespace Vantor.Extensions;

public static class ListExtensions
{
    public static T GetItemAtIndex<T>(this IReadOnlyList<T> list, int index, T valueIfNotExists) =>
        index >= 0 && index < list.Count ? list[index] : valueIfNotExists;

    /// <summary>The element at an index that wraps around at both ends.</summary>
    public static T GetItemNormalized<T>(this IReadOnlyList<T> list, int index) =>
        list[HelperConvertAndFormat.NormalizeIndex(index, list.Count)];

    /// <summary>Cuts a list, or fills it up with copies of a value.</summary>
    public static void Resize<T>(this List<T> list, int sz, T c)
    {
        if (sz < list.Count)
            list.RemoveRange(sz, list.Count - sz);
        else
            list.AddRange(Enumerable.Repeat(c, sz - list.Count));
    }

    public static void Resize<T>(this List<T> list, int sz) where T : new() => list.Resize(sz, new T());

    /// <summary>Maps elements by a key; one that comes twice is reported, and the later element counts.</summary>
    public static Dictionary<TKey, T> ToDictionarySafe<TKey, T>(this IEnumerable<T> list, Func<T, TKey> func) where TKey : notnull
    {
        var dictionary = new Dictionary<TKey, T>();
        foreach (var element in list)
        {
            var key = func(element);
            if (dictionary.ContainsKey(key))
                VtrLogger.LogException($"This key={key} has already been added!");
            dictionary[key] = element;
        }
        return dictionary;
    }

    /// <summary>The value of a key; a missing one is stored first.</summary>
    public static TValue TryAddAndGet<TKey, TValue>(this Dictionary<TKey, TValue> dictionary, TKey key, TValue valueIfNotExists) where TKey : notnull
    {
        dictionary.TryAdd(key, valueIfNotExists);
        return dictionary[key];
    }
}
