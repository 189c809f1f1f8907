using System.Collections.Frozen;
using System.Reflection;

namespace Vantor.Server;

/// <summary>Lists all types of stored records, with the names under which they are stored.</summary>
public static class StoredRecordTypes
{
    static readonly FrozenDictionary<Type, string> nameByType = MapTypesToStoredNames(ImplementationFinder.AllClasses);

    /// <summary>The types of records that belong to a player, always in the same order.</summary>
    public static IReadOnlyCollection<Type> PlayerRecordTypes { get; } =
        [.. nameByType.Keys.OrderBy(GetStoredName, StringComparer.Ordinal).Where(static type => type.IsDefined(typeof(PlayerRecordAttribute), inherit: false))];

    /// <summary>The types of player records that clients receive in <see cref="GameResponseBase.records"/>, after an operation has changed them.</summary>
    public static IReadOnlyCollection<Type> TypesSentWithResponses { get; } =
        [.. PlayerRecordTypes.Where(static type => type.GetCustomAttribute<PlayerRecordAttribute>()!.IsSentWithResponses)];

    public static string GetStoredName(Type recordType) =>
        nameByType.GetValueOrDefault(recordType)
        ?? throw new InvalidOperationException($"{recordType} states no name: it needs [PlayerRecord(\"…\")] or [SharedRecord(\"…\")]");

    static readonly FrozenDictionary<string, Type> typeByName = nameByType.ToFrozenDictionary(static entry => entry.Value, static entry => entry.Key);

    /// <summary>Returns whether a row can be read. Rows of unknown record types are never used, and count as readable.</summary>
    public static bool CanDeserializeRow(DatabaseRow row)
    {
        try
        {
            // the record itself isn't needed; reading it throws if the row is damaged
            if (typeByName.TryGetValue(row.Block, out var type))
                _ = TrackedRecord.CreateRecordFromRows(type, [row]);
            return true;
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException or NullReferenceException)
        {
            return false;
        }
    }

    /// <summary>Returns the name under which each record type is stored. Throws if two types have the same name, because they would overwrite each
    /// other.</summary>
    public static FrozenDictionary<Type, string> MapTypesToStoredNames(IEnumerable<Type> types)
    {
        var typesByName = new Dictionary<string, Type>();
        foreach (var type in types)
        {
            var name = type.GetCustomAttribute<PlayerRecordAttribute>()?.Name ?? type.GetCustomAttribute<SharedRecordAttribute>()?.Name;
            if (name is null)
                continue;

            if (!typesByName.TryAdd(name, type))
                throw new InvalidOperationException($"Two records are stored as \"{name}\": {typesByName[name]} and {type}");
        }

        return typesByName.ToFrozenDictionary(static entry => entry.Value, static entry => entry.Key);
    }
}
