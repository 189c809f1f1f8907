using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json.Serialization.Metadata;

namespace Vantor.Server;

/// <summary>The list of a record whose entries are saved as separate rows.</summary>
sealed class EntryRowList
{
    static readonly ConcurrentDictionary<Type, EntryRowList?> all = new();

    readonly FieldInfo field;
    readonly FieldInfo[] id;

    EntryRowList(FieldInfo field, string path)
    {
        this.field = field;
        EntryType = field.FieldType.GetGenericArguments()[0];
        var at = EntryType;
        id = [.. path.Split('.').Select(name =>
        {
            var member = at.GetField(name) ?? throw new InvalidOperationException($"{at} has no field {name}");
            at = member.FieldType;
            return member;
        })];
    }

    /// <summary>JSON options that leave out lists with separate rows. Use them only for the record's own row; elsewhere the list would be lost.</summary>
    public static JsonSerializerOptions OptionsWithoutLists { get; } = CreateOptions();

    static JsonSerializerOptions CreateOptions()
    {
        var options = GameJson.Create();
        options.TypeInfoResolver = options.TypeInfoResolver!.WithAddedModifier(LeaveOutList);
        return options;
    }

    static void LeaveOutList(JsonTypeInfo type)
    {
        if (Find(type.Type) is not { } list)
            return;
        for (var index = type.Properties.Count - 1; index >= 0; index--)
            if (type.Properties[index].AttributeProvider is FieldInfo field && field.Name == list.field.Name)
                type.Properties.RemoveAt(index);
    }

    public static EntryRowList? Find(Type type) => all.GetOrAdd(type, static type => type.GetFields()
        .Select(static field => field.GetCustomAttribute<SeparateRowsAttribute>() is { } own ? new EntryRowList(field, own.IdMember) : null)
        .FirstOrDefault(static list => list is not null));

    public Type EntryType { get; }

    public IList GetEntries(object record) => (IList)field.GetValue(record)!;

    public string GetId(object entry)
    {
        var at = entry;
        foreach (var member in id)
            at = member.GetValue(at)!;
        return (string)at;
    }

    public void Add(object record, object entry) => GetEntries(record).Add(entry);
}
