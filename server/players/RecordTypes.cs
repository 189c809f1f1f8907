using System.Collections.Frozen;
using System.Reflection;

namespace Vantor.Server;

/// <summary>Finds all types of stored records, and the names under which they are stored.</summary>
public static class RecordTypes
{
    static readonly FrozenDictionary<Type, string> names = FindAll(Kinds.AllClasses);

    /// <summary>The types of records that belong to a player.</summary>
    public static IReadOnlyCollection<Type> OfPlayers { get; } =
        [.. names.Keys.Where(static type => type.IsDefined(typeof(PlayerRecordAttribute), inherit: false))];

    /// <summary>The types of player records that answers contain by name, whenever they have changed.</summary>
    public static IReadOnlyCollection<Type> SentByName { get; } =
        [.. OfPlayers.Where(static type => type.GetCustomAttribute<PlayerRecordAttribute>()!.IsSentWithAnswers)];

    public static string GetStoredName(Type record) =>
        names.GetValueOrDefault(record)
        ?? throw new InvalidOperationException($"{record} states no name: it needs [PlayerRecord(\"…\")] or [WorldRecord(\"…\")]");

    static readonly FrozenDictionary<string, Type> types = names.ToFrozenDictionary(static one => one.Value, static one => one.Key);

    /// <summary>Returns whether a row can be read. Rows of unknown records don't matter, and count as readable.</summary>
    public static bool CanRead(Row row)
    {
        try
        {
            if (types.TryGetValue(row.Block, out var type))
                TrackedRecord.Read(type, [row]);
            return true;
        }
        catch (Exception failure) when (failure is JsonException or NotSupportedException or NullReferenceException)
        {
            return false;
        }
    }

    /// <summary>Returns the stored name of each record type. Throws if two types have the same name, because they would overwrite each other.</summary>
    public static FrozenDictionary<Type, string> FindAll(IEnumerable<Type> types)
    {
        var stated = types.Select(static type => (Type: type, Name: type.GetCustomAttribute<PlayerRecordAttribute>()?.Name
            ?? type.GetCustomAttribute<WorldRecordAttribute>()?.Name)).Where(static one => one.Name is not null).ToArray();
        return stated.GroupBy(static one => one.Name).FirstOrDefault(static same => same.Count() > 1) is { } twice
            ? throw new InvalidOperationException($"Two records are stored as \"{twice.Key}\": {string.Join(" and ", twice.Select(static one => one.Type))}")
            : stated.ToFrozenDictionary(static one => one.Type, static one => one.Name!);
    }
}
