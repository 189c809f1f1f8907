using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization.Metadata;

namespace Vantor.Server;

/// <summary>Describes a field that contains a list. Each entry of this list is saved as a database row of its own.</summary>
sealed class SeparatelyStoredList
{
    static readonly ConcurrentDictionary<Type, SeparatelyStoredList?> fieldsByRecordType = new();

    readonly FieldInfo field;
    readonly FieldInfo[] idFields;

    SeparatelyStoredList(FieldInfo field, string idPath)
    {
        this.field = field;
        EntryType = field.FieldType.GetGenericArguments()[0];
        var type = EntryType;
        idFields = [.. idPath.Split('.').Select(name =>
        {
            var member = type.GetField(name) ?? throw new InvalidOperationException($"{type} has no field {name}");
            type = member.FieldType;
            return member;
        })];
    }

    /// <summary>JSON options for saving a record without the list whose entries are saved as separate database rows.</summary>
    public static JsonSerializerOptions JsonOptionsSkippingSeparateLists { get; } = CreateOptions();

    static JsonSerializerOptions CreateOptions()
    {
        var options = GameJson.CreateOptions();
        options.TypeInfoResolver = options.TypeInfoResolver!.WithAddedModifier(RemoveListProperty);
        return options;
    }

    static void RemoveListProperty(JsonTypeInfo type)
    {
        if (FindInRecordType(type.Type) is not { } list)
            return;

        for (var index = type.Properties.Count - 1; index >= 0; index--)
            if (type.Properties[index].AttributeProvider is FieldInfo field && field.Name == list.field.Name)
                type.Properties.RemoveAt(index);
    }

    /// <summary>Returns the field of this record type that contains a list whose entries are saved as separate database rows; null if there is no such
    /// field.</summary>
    public static SeparatelyStoredList? FindInRecordType(Type recordType) => fieldsByRecordType.GetOrAdd(recordType, static recordType => recordType.GetFields()
        .Select(static field => field.GetCustomAttribute<StoredInSeparateRowsAttribute>() is { } own ? new SeparatelyStoredList(field, own.IdFieldName) : null)
        .FirstOrDefault(static list => list is not null));

    public Type EntryType { get; }

    public IList GetEntries(object record) => (IList)field.GetValue(record)!;

    public string GetEntryId(object entry)
    {
        var value = entry;
        foreach (var member in idFields)
            value = member.GetValue(value)!;
        return (string)value;
    }

    public void AddEntry(object record, object entry) => GetEntries(record).Add(entry);
}
