using System.Collections.Frozen;
using System.Reflection;

namespace Vantor.Server;

/// <summary>Lists all types of stored records, with the names under which they are stored.</summary>
public static class StoredRecordTypes
{
    static readonly FrozenDictionary<Type, string> nameByType = MapTypesToStoredNames(ImplementationFinder.AllClasses);

    /// <summary>The types of records that belong to a player.</summary>
    public static IReadOnlyCollection<Type> PlayerRecordTypes { get; } =
        [.. nameByType.Keys.Where(static type => type.IsDefined(typeof(PlayerRecordAttribute), inherit: false))];

    /// <summary>The types of player records that clients receive in <see cref="GameResponseBase.records"/>, after an operation has changed them.</summary>
    public static IReadOnlyCollection<Type> TypesSentWithResponses { get; } =
        [.. PlayerRecordTypes.Where(static type => type.GetCustomAttribute<PlayerRecordAttribute>()!.IsSentWithResponses)];

    public static string GetStoredName(Type recordType) =>
        nameByType.GetValueOrDefault(recordType)
        ?? throw new InvalidOperationException($"{recordType} states no name: it needs [PlayerRecord(\"…\")] or [SharedRecord(\"…\")]");

    static readonly FrozenDictionary<string, Type> typeByName = nameByType.ToFrozenDictionary(static one => one.Value, static one => one.Key);

    /// <summary>Returns whether a row can be read. Rows of unknown record types are never used, and count as readable.</summary>
    public static bool CanDeserializeRow(DatabaseRow row)
    {
        try
        {
            if (typeByName.TryGetValue(row.Block, out var type))
                TrackedRecord.CreateRecordFromRows(type, [row]);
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
        var namedTypes = types.Select(static type => (Type: type, Name: type.GetCustomAttribute<PlayerRecordAttribute>()?.Name
            ?? type.GetCustomAttribute<SharedRecordAttribute>()?.Name)).Where(static one => one.Name is not null).ToArray();
        return namedTypes.GroupBy(static one => one.Name).FirstOrDefault(static same => same.Count() > 1) is { } duplicates
            ? throw new InvalidOperationException(
                $"Two records are stored as \"{duplicates.Key}\": {string.Join(" and ", duplicates.Select(static one => one.Type))}")
            : namedTypes.ToFrozenDictionary(static one => one.Type, static one => one.Name!);
    }
}
