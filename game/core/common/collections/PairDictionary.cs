namespace Vantor;

/// <summary>A dictionary with two keys for each value.</summary>
public class Dictionary<K1, K2, V> : Dictionary<(K1, K2), V>
{
    public V this[K1 key1, K2 key2]
    {
        get => this[(key1, key2)];
        set => this[(key1, key2)] = value;
    }

    public void Add(K1 key1, K2 key2, V value) => Add((key1, key2), value);

    public bool ContainsKey(K1 key1, K2 key2) => ContainsKey((key1, key2));

    public bool TryGetValue(K1 key1, K2 key2, out V? value) => TryGetValue((key1, key2), out value);
}
