using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization.Metadata;

namespace Vantor.Server;

/// <summary>Describes a field that contains a list. Each entry of this list is saved as a database row of its own.</summary>
sealed class SeparatelyStoredList
{
    static readonly ConcurrentDictionary<Type, SeparatelyStoredList?> listsByRecordType = new();

    /// <summary>The field that contains the list.</summary>
    readonly FieldInfo listField;

    /// <summary>The fields that lead from an entry to its id. There are several if the id is in a nested object.</summary>
    readonly List<FieldInfo> idFields = [];

    /// <param name="idPath">The path to an entry's id, such as "about.id".</param>
    SeparatelyStoredList(FieldInfo listField, string idPath)
    {
        this.listField = listField;
        EntryType = listField.FieldType.GetGenericArguments()[0];

        var type = EntryType;
        foreach (var fieldName in idPath.Split('.'))
        {
            var field = type.GetField(fieldName) ?? throw new InvalidOperationException($"{type} has no field {fieldName}");
            idFields.Add(field);
            type = field.FieldType;
        }
    }

    /// <summary>JSON options for saving a record without the list whose entries are saved as separate database rows.</summary>
    public static JsonSerializerOptions JsonOptionsSkippingSeparateLists { get; } = CreateOptions();

    static JsonSerializerOptions CreateOptions()
    {
        var options = GameJson.CreateOptions();
        options.TypeInfoResolver = options.TypeInfoResolver!.WithAddedModifier(RemoveListProperty);
        return options;
    }

    /// <summary>Leaves the separately stored list out of the JSON of its record.</summary>
    static void RemoveListProperty(JsonTypeInfo recordInfo)
    {
        var listField = FindListOfRecord(recordInfo.Type)?.listField;
        if (listField is null)
            return;

        var listProperty = recordInfo.Properties.FirstOrDefault(property => GetNameOfField(property) == listField.Name);
        if (listProperty is not null)
            recordInfo.Properties.Remove(listProperty);
    }

    /// <summary>Returns the name of the field that the JSON property contains; null if it contains no field.</summary>
    static string? GetNameOfField(JsonPropertyInfo property) => (property.AttributeProvider as FieldInfo)?.Name;

    /// <summary>Returns the list of this record type whose entries are saved as separate database rows; null if there is no such list.</summary>
    public static SeparatelyStoredList? FindListOfRecord(Type recordType) => listsByRecordType.GetOrAdd(recordType, static recordType =>
    {
        foreach (var field in recordType.GetFields())
        {
            var attribute = field.GetCustomAttribute<StoredInSeparateRowsAttribute>();
            if (attribute is not null)
                return new SeparatelyStoredList(field, attribute.IdFieldName);
        }

        return null;
    });

    public Type EntryType { get; }

    public IList GetEntries(object record) => (IList)listField.GetValue(record)!;

    public string GetEntryId(object entry)
    {
        var value = entry;
        foreach (var field in idFields)
            value = field.GetValue(value)!;
        return (string)value;
    }

    public void AddEntry(object record, object entry) => GetEntries(record).Add(entry);
}
